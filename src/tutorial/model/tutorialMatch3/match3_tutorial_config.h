#pragma once

#include "platform/core/context.h"

namespace model::tutorial {

/// The lessons on the boards of the main levels.
class Match3TutorialConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::tutorial
