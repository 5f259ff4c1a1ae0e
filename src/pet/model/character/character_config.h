#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace model::character {

/// The player's pet.
class CharacterConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::character
