#pragma once

#include "platform/core/context.h"

namespace model::tutorial {

/// What the player learns about his things.
class TutorialCharacterConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::tutorial
