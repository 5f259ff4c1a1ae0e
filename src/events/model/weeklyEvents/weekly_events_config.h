#pragma once

#include "platform/core/context.h"

namespace model::weeklyEvents {

/// The weekly events: their schedule, their icons on the home screen, and all kinds of them.
class WeeklyEventsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::weeklyEvents
