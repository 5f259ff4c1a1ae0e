#pragma once

#include "platform/core/signal.h"

namespace config {

/// All configurations have taken effect. No view exists yet.
class NtfInit final : public Notice<> {};

/// The player left: the window was minimised, or the program ends. What must last is saved now.
class NtfDeactivate final : public Notice<> {};

}  // namespace config
