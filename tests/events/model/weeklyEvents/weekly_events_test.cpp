/*
 * Checks how weekly events cope with records they can't use, both in the lists that are read and
 * in the state that a player has saved. The first test reads lists in which good and bad records
 * are mixed, and the second changes the saved state of a running trip and comes back to the game.
 */
#include "events/model/weeklyEvents/weekly_events.h"

#include "events/model/weeklyEventsSideLevels/side_levels_event.h"
#include "player/model/profile/profile_test.h"

namespace model::weeklyEvents {
namespace {

class WeeklyEventsTest : public profile::ProfileTest {};

TEST_F(WeeklyEventsTest, ABadRecordIsReportedAndKeepsNobodyFromTheOthers) {
    // Events start from day 5 and last two days; the number of starting days and the provider
    // vary.
    const auto record = [](const std::string& name, const std::string& days,
                           const std::string& provider) {
        return "<WeeklyEvent name='" + name + "'><startDayOfWeek>5</startDayOfWeek><numDays>" +
               days + "</numDays><eventDuration>2 day</eventDuration><provider>" + provider +
               "</provider></WeeklyEvent>";
    };
    // Two starting days are accepted and three are not. An unknown provider and a record without
    // any fields are refused too, which leaves "good".
    const auto list = read<WeeklyEventAssetsList>(
        "<data>" + record("too_long", "3", "crowns") + record("unknown", "2", "nobody") +
        "<WeeklyEvent name='empty'/>" + record("good", "2", "crowns") + "</data>");
    EXPECT_EQ(list->size(), 1);
    EXPECT_EQ(list->getAsset("good")->eventDuration, 2 * 24 * 60 * MINUTE);
    const auto trip = [](const std::string& road) {
        return "<LevelsEvent name='" + road + "'><sequence>" + road +
               "</sequence><bannerImage>a.png</bannerImage><notifyIcon>b.png</notifyIcon>"
               "</LevelsEvent>";
    };
    const auto trips = read<weeklyEventsSideLevels::LevelsEventAssetsList>(
        "<data>" + trip("to_the_moon") + trip("trip_1") + "</data>");
    EXPECT_EQ(trips->size(), 1);
    // Three bad weekly records and one bad trip make four reports. They were expected, so they are
    // cleared.
    EXPECT_EQ(uncaught_.size(), 4u);
    uncaught_.clear();
}

TEST_F(WeeklyEventsTest, AnEventThatTheGameNoLongerHasIsOver) {
    scale("level").setValue(30);
    comeBackAfter(24 * 60 * MINUTE);  // a Friday
    wait(1.1);
    const auto running = [this] {
        return injector().get<IWeeklyEventsFacade>()->activeEventsList().length();
    };
    EXPECT_EQ(running(), 1);
    const auto state = [this] { return injector().get<variables::IVariables>("level_events"); };
    // Makes the running trip one that the game doesn't know.
    state()->writeString("lastEventId", "trip_to_the_moon");
    // With the known trips marked as started, none of them can begin in its place, so the count
    // below must drop to 0.
    for (const auto& each : injector().get<weeklyEventsSideLevels::LevelsEventAssetsList>()->list())
        state()->writeBool(each->name() + "_started", true);
    comeBackAfter(MINUTE);
    wait(1.1);
    EXPECT_EQ(running(), 0);
    EXPECT_FALSE(state()->readBoolDef("isStarted", false));
}

}  // namespace
}  // namespace model::weeklyEvents
