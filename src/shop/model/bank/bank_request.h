#pragma once

#include "platform/core/signal.h"

namespace model::bank {

/// The player wants more crystals.
class NtfRequestBankWindow final : public Notice<> {};

}  // namespace model::bank
