#pragma once

#include "platform/core/context.h"

namespace model::chests {

/// Timed and golden chests, and their keys.
class ChestsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::chests
