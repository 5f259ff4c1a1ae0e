#pragma once

#include "platform/core/context.h"

namespace model::tutorial {

/// The tutorial, its say over the views on the stage, and its pointers.
class TutorialConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

/// All steps that the game teaches. They must be known before anybody asks for the tutorial.
class TutorialStepsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::tutorial
