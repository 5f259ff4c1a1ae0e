#pragma once

#include "platform/core/context.h"

namespace model::chests {

/// Sent when a chest has been opened, and its prizes wait for a free screen to be shown.
class NtfChestOpened final : public Notice<> {};

}  // namespace model::chests
