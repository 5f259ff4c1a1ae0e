#pragma once

#include "platform/core/context.h"

namespace model::inventoryRecipes {

/// Lets the cauldron stand beside the first house, from the day on which the player has it.
class CauldronDecorConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::inventoryRecipes
