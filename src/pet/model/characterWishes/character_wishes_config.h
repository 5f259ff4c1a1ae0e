#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace model::characterWishes {

/// What the pet needs and wants.
class CharacterWishesConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::characterWishes
