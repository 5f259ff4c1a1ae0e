#pragma once

#include "platform/core/context.h"

namespace model::tutorial {

/// A new player's first hour at home.
class StoryTutorialConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::tutorial
