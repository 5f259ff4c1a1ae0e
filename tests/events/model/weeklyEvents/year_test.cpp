/*
 * Lives through a year in random steps and compares the weekly events, trips and holiday quests
 * with a simple model of when they are due. comeAfter() moves time, runningEvents() lets due
 * events begin, and the loop then checks the crown event, the trip and the holiday quest in turn.
 * The expected dates are reckoned in the player's local time, and the tests run the same year in
 * two distant time zones. The totals at the end make sure that the year really contained the
 * events.
 */
#include <algorithm>
#include <chrono>
#include <cmath>

#include "events/model/questsHolidays/holidays.h"
#include "events/model/weeklyEvents/weekly_events.h"
#include "events/model/weeklyEventsSideLevels/side_levels_event.h"
#include "platform/core/random.h"
#include "player/model/profile/profile_test.h"
#include "services/model/variables/variables.h"

namespace model::weeklyEvents {
namespace {

constexpr double HOUR = 3'600'000;
constexpr double DAY = 24 * HOUR;

/// A player who comes at all hours for a year. Now and then the game was closed meanwhile; mostly
/// it was only left alone.
class YearTest : public profile::ProfileTest {
protected:
    double now() const { return serverTime().ms(); }
    time::IServerTime& serverTime() const { return *injector().get<time::IServerTime>(); }

    // The calendar day on the player's wall, not in UTC. With an offset of -480 minutes, 05:00 UTC
    // on 1 June is 21:00 on 31 May, so the day is 31 May.
    std::chrono::sys_days day() const {
        const double wall = now() + time_->zoneOffsetMinutes(now()) * MINUTE;
        return std::chrono::floor<std::chrono::days>(
            std::chrono::sys_time<std::chrono::milliseconds>(
                std::chrono::milliseconds(int64_t(wall))));
    }
    bool isBetween(std::chrono::month_day first, std::chrono::month_day last) const {
        const std::chrono::year_month_day date = day();
        const std::chrono::month_day today{date.month(), date.day()};
        // Both ends belong to the span. If the first day comes later in the year than the last,
        // the span crosses New Year: for 20 December to 10 January, 5 January passes by the second
        // half of the test, and 15 November fails both.
        return first <= last ? today >= first && today <= last : today >= first || today <= last;
    }

    void comeAfter(double ms, bool closed) {
        if (closed) {
            comeBackAfter(ms);
        } else {
            moveClock(ms);
            serverTime().appendMs(ms);
        }
        while (!serverTime().readyStatus()->triggerValue()) wait(0.02);
        // Timers look at the clock once a second. Nobody needs to see the home screen meanwhile.
        time_->advance(1100);
        Timers::run();
    }
    /// What the home screen does.
    int runningEvents() const {
        // Asking for the list is also what lets a due event begin, so this has to come before the
        // saved state is compared.
        return injector().get<IWeeklyEventsFacade>()->activeEventsList().length();
    }
    settings::ISettingsIO& crowns() const {
        return *injector().get<variables::IVariables>("crown_event");
    }
    /// The trip that runs, or null.
    Ref<weeklyEventsSideLevels::SideLevelsEvent> trip() const {
        const auto running = injector().get<IWeeklyEventsFacade>()->activeEventsList().items();
        for (const Ref<IWeeklyEventHandle>& each : running) {
            if (const auto trip = cast<weeklyEventsSideLevels::SideLevelsEvent>(each)) return trip;
        }
        return nullptr;
    }
    Ref<quests::IQuest> holidayQuest() const {
        const auto quests = injector().get<quests::IQuestsList>()->questsByCategory(
            quests::QuestCategoryType::HOLIDAYS);
        EXPECT_LE(quests.length(), 1);
        return quests.length() > 0 ? Ref(quests[0]) : nullptr;
    }

    void liveThroughAYear(int zoneMinutes);
};

void YearTest::liveThroughAYear(int zoneMinutes) {
    using namespace std::chrono;
    time_->setZoneOffsetMinutes(zoneMinutes);
    comeBackAfter(150 * DAY);  // the last of May
    scale("level").setValue(45);
    // The seed depends on the zone alone, so a failure can be repeated. Adding 1000 keeps it
    // positive: -480 gives 520.
    const auto chance = make<Random>(uint64_t(zoneMinutes + 1000));

    int crownsCame = 0;
    double crownsBegan = -1;
    Lines trips;
    double tripBegan = -1;
    int handedIn = 0;
    int earned = 0;
    int winterDays = 0;
    for (const double end = now() + 365 * DAY; now() < end;) {
        comeAfter((2 + chance->below(60)) * HOUR + chance->below(3600) * 1000,
                  chance->below(16) == 0);

        // A weekly event begins with the first visit on one of its days.
        const bool goesOn = crownsBegan >= 0 && now() < crownsBegan + 3 * DAY;
        const unsigned weekday = std::chrono::weekday(day()).c_encoding();
        // 1 January 1970 was a Thursday, so these blocks of seven days change at midnight UTC
        // before a Thursday, and Monday to Wednesday share one. West of Greenwich the last hours
        // of Wednesday fall into the next block, but an event begun that week still goes on then.
        // The initial -1 falls into block -1 and matches no week of the test.
        const bool thisWeek = std::floor(crownsBegan / (7 * DAY)) == std::floor(now() / (7 * DAY));
        const bool due = !goesOn && !thisWeek && weekday >= 1 && weekday <= 3;
        const int running = runningEvents();
        EXPECT_EQ(crowns().readBoolDef("isStarted", false), goesOn || due) << now();
        // A trip may run beside the crowns, so this is a lower bound.
        EXPECT_GE(running, goesOn || due ? 1 : 0);
        if (due) {
            ++crownsCame;
            crownsBegan = now();
        }
        EXPECT_EQ(crowns().readIntDef("eventIndex", 0), crownsCame);

        // Each trip comes once, on a Friday or a Saturday.
        if (const auto way = trip()) {
            const std::string& name = way->asset()->name();
            if (std::ranges::count(trips, name) == 0) {
                EXPECT_GE(weekday, 5u);
                trips.push_back(name);
                tripBegan = now();
            }
            EXPECT_EQ(name, trips.back());
            EXPECT_LT(now(), tripBegan + 3 * DAY);
            // Winning the second trip early must not bring it again or skip another: the list at
            // the end still has to be trip_1 to trip_12 in order.
            if (trips.size() == 2) {  // won before its time
                arriveHome();
                way->complete();
            }
        }

        // A holiday lasts from its first day to its last.
        const bool winter = isBetween(December / 20, January / 10);
        const bool summer = isBetween(June / 15, July / 5);
        const Ref<quests::IQuest> quest = holidayQuest();
        if (winter) ++winterDays;
        if (!quest) {
            // Within a holiday the quest may be missing only once its three are handed in. The
            // year starts on 31 May, so summer brings the count to 3 and winter to 6.
            EXPECT_TRUE((!winter && !summer) || handedIn % 3 == 0) << now();
            continue;
        }
        EXPECT_EQ(quest->chapter()->id(), winter ? "winter" : summer ? "summer" : "none") << now();
        // About one visit in four hands a quest in, so a quest usually has to last over several
        // visits.
        if (chance->below(4) > 0) continue;
        const int before = nuts().amount();
        quest->close(true);
        // The second close must pay nothing, as the difference in nuts is compared with one
        // reward.
        quest->close(true);
        ++handedIn;
        earned += quest->commonCoinsReward();
        EXPECT_EQ(nuts().amount() - before, quest->commonCoinsReward());
    }
    EXPECT_GT(crownsCame, 40);
    Lines all;
    for (int i = 1; i <= 12; ++i) all.push_back("trip_" + std::to_string(i));
    EXPECT_EQ(trips, all);
    // Counts visits during the winter, not days, to show that the holiday was looked at often
    // enough.
    EXPECT_GT(winterDays, 12);
    EXPECT_EQ(handedIn, 6);
    EXPECT_EQ(earned, 2 * (60 + 60 + 100));
}

TEST_F(YearTest, EventsComeAndGoOnTheirDaysWestOfGreenwich) {
    liveThroughAYear(-8 * 60);
}

TEST_F(YearTest, EventsComeAndGoOnTheirDaysFarInTheEast) {
    liveThroughAYear(9 * 60 + 30);
}

}  // namespace
}  // namespace model::weeklyEvents
