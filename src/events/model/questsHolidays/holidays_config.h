#pragma once

#include "platform/core/context.h"

namespace model::questsHolidays {

/// The holidays: their quests, their banners, and their icons on the home screen.
class QuestsHolidaysConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::questsHolidays
