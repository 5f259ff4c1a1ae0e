#include "events/model/weeklyEvents/weekly_events.h"
#include "player/model/profile/profile_test.h"

namespace model::weeklyEvents {
namespace {

class WeeklyEventsTest : public profile::ProfileTest {};

TEST_F(WeeklyEventsTest, ABadRecordIsReportedAndKeepsNobodyFromTheOthers) {
    const auto record = [](const std::string& name, const std::string& days,
                           const std::string& provider) {
        return "<WeeklyEvent name='" + name + "'><startDayOfWeek>5</startDayOfWeek><numDays>" +
               days + "</numDays><eventDuration>2 day</eventDuration><provider>" + provider +
               "</provider></WeeklyEvent>";
    };
    const auto list = read<WeeklyEventAssetsList>(
        "<data>" + record("too_long", "3", "crowns") + record("unknown", "2", "nobody") +
        "<WeeklyEvent name='empty'/>" + record("good", "2", "crowns") + "</data>");
    EXPECT_EQ(list->size(), 1);
    EXPECT_EQ(list->getAsset("good")->eventDuration, 2 * 24 * 60 * MINUTE);
    EXPECT_EQ(uncaught_.size(), 3u);
    uncaught_.clear();
}

}  // namespace
}  // namespace model::weeklyEvents
