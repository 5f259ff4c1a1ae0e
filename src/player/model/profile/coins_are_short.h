#pragma once

#include "platform/core/signal.h"

// The player wants more coins than he has. Whoever can help him to some answers.

namespace model::bank {

/// He wants more crystals.
class NtfRequestBankWindow final : public Notice<> {};

}  // namespace model::bank
namespace model::inventoryExchange {

/// He wants more nuts.
class NtfRequestNutsWindow final : public Notice<> {};

}  // namespace model::inventoryExchange
