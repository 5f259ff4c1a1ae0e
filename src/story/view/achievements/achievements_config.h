#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace view::achievements {

/// The achievements' button and window, and the picture that drops when a step of one is done.
class AchievementsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view::achievements
