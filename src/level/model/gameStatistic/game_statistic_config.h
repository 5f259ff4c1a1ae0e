/*
 * Declares the setup step that registers the player and level statistics.
 */
#pragma once

#include "platform/core/context.h"

namespace model::gameStatistic {

class GameStatisticConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gameStatistic
