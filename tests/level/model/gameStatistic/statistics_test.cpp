/*
 * Checks the records kept about a player: his class by what he paid, the rows of his levels, the
 * journal of starts and boosters, and the count of days in a row. Most tests wait for the profile
 * only and work on the services without opening a level. The daily counter is tested alone, with a
 * clock that the test sets by hand.
 */
#include "board/level_test.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameStatistic/journal_statistics.h"
#include "level/model/gameStatistic/player_class.h"
#include "level/model/gameStatistic/player_rank.h"
#include "player/model/inventory/inventory.h"
#include "rewards/model/daily/daily_counter.h"
#include "services/model/variables/variables.h"

namespace model::gameStatistic {
namespace {

class StatisticsTest : public view::games::LevelTest {
protected:
    void SetUp() override { player.waitForProfile(); }
    Ref<ILevelId> level(int index) {
        return get<gameLevels::IGameLevels>().mainSequence()->levelFromIndex(index);
    }
};

TEST_F(StatisticsTest, TheClassFollowsWhatWasBought) {
    const Ref<ILevelId> hard = level(14);
    const std::tuple<int, double, const char*, int> cases[] = {
        {0, 0, "AA", 3},    {1, 599.9, "AA", 3}, {1, 600, "SM", 3},
        {1, 2500, "SX", 1}, {2, 7000, "XX", 0},  {0, 10000, "AA", 3}};
    // The sum counts only together with an order: 10000 with no orders is still AA. The border is
    // exact, as 599.9 gives AA and 600 gives SM, and the bonus of the level falls from 3 to 0 in
    // the higher classes.
    for (const auto& [orders, paid, name, bonus] : cases) {
        get<billing::IBillingStatistic>().ordersAmount().setValue(orders);
        get<billing::IBillingStatistic>().totalPaid().setValue(paid);
        EXPECT_EQ(get<IPlayerClass>().className().value(), name);
        EXPECT_EQ(hard->levelInfo().powerupRankBonus(), bonus) << name;
    }
}

TEST_F(StatisticsTest, ARowBeginsWithWhatAnEarlierVersionKept) {
    // The old texts are written before the rows are first asked for, since a row takes them over
    // when it is made.
    const auto old = player.injector().get<variables::IVariables>("levelStatistics");
    old->writeString("level_level_0007", R"({"rank":2,"e":5,"a1":3})");
    // This is broken JSON; the row must then begin with a rank of -1 instead of failing.
    old->writeString("level_level_0008", "[1");
    const auto row = get<IGameLevelStatisticsStorage>().of(*level(7));
    EXPECT_EQ(row->rank, 2);
    EXPECT_EQ(row->enter_attempts, 5);
    EXPECT_EQ(row->enter_attempts1, 3);
    EXPECT_EQ(row->enter_attempts2, 0);
    EXPECT_EQ(get<IGameLevelStatisticsStorage>().of(*level(8))->rank, -1);
}

TEST_F(StatisticsTest, TheJournalCountsStartsAndBoosters) {
    const double installed = get<IJournalStatistics>().installDate();
    // The item is looked up anew on each call, because after the restart the one found before
    // belongs to the earlier session.
    const auto findHammer = [this] {
        return get<inventory::IInventory>().getItem(
            *get<inventory::InventoryItemAssetsList>().getAsset("powerup_hammer"));
    };
    const auto hammer = findHammer();
    const auto buying = [](const char* item) {
        return make<journal::IEventContext>("buy_inventory_item",
                                            std::vector<ValueRecord::Field>{{"item", item}});
    };
    // Three hammers come with another purchase and one is bought itself, so the indirect total is
    // 3 and the whole total 4. The two of the gift are in neither, only in the amount.
    hammer->give(3, buying("some_pack"));
    hammer->give(1, buying("powerup_hammer"));
    hammer->give(2, make<journal::IEventContext>("gift"));

    startOnDevice(scenario, "first");
    player.waitForProfile();
    const auto& journal = get<IJournalStatistics>();
    EXPECT_EQ(journal.sessionNumber(), 2);
    EXPECT_EQ(journal.installDate(), installed);
    EXPECT_EQ(journal.itemsData()->get("powerup_hammer").toInt(), findHammer()->amount());
    EXPECT_EQ(journal.itemsData()->get("total_indirect_powerup_hammer").toInt(), 3);
    EXPECT_EQ(journal.itemsData()->get("total_powerup_hammer").toInt(), 4);
}

TEST(DailyCounterTest, CountsDaysInARowByTheWallClock) {
    struct Wall final : time::ITime {
        // The day is set in local time, and the universal time is found by taking off the hours of
        // the zone.
        double ms() override { return localMs() - zone * IntervalUnits::HOUR->ms; }
        double localMs() override { return day * IntervalUnits::DAY->ms; }
        double day = 0;
        double zone = 0;
    };
    const auto wall = make<Wall>();
    const auto kept = make<settings::SettingsFromObject>();
    // Summer time begins on the way.
    const std::tuple<double, double, int, int> visits[] = {{100.9, 1, 1, 0},  {100.99, 1, 1, 0},
                                                           {101.01, 1, 2, 1}, {102.5, 2, 3, 0},
                                                           {104.1, 2, 1, 0},  {103.5, 2, 1, 0}};
    // Day 100 is visited twice and counts once; 101 and 102 make the streak 2 and 3. Day 103 is
    // left out, so 104 begins again at 1, and so does a clock set back to 103. With two bonus days
    // the index goes round: streaks 1, 2 and 3 give 0, 1 and 0.
    for (const auto& [day, zone, streak, index] : visits) {
        wall->day = day;
        wall->zone = zone;
        // Each visit makes a new counter, so the streak can come only from the settings in kept.
        const auto counter = make<daily::DailyCounter>(kept, *wall, IntervalUnits::DAY, 2);
        counter->applyBonus();
        EXPECT_EQ(counter->continuousVisitCount(), streak) << day;
        EXPECT_EQ(counter->currentBonusIndex(), index) << day;
    }
    wall->day = 104.5;
    // With no bonus days there is nothing to go round in, and the index must still be 0.
    constexpr int noDays = 0;
    EXPECT_EQ(
        make<daily::DailyCounter>(kept, *wall, IntervalUnits::DAY, noDays)->currentBonusIndex(), 0);
}

}  // namespace
}  // namespace model::gameStatistic
