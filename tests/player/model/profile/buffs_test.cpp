/*
 * Checks how long a buff lasts, using the price to enter a game as the witness: 0 while unlimited
 * health is on, 1 otherwise. Buffs come either from a script command with a time or from a hold
 * that lasts until it is released. Time passes by moving the clock, with the game running or
 * closed.
 */
#include "player/model/buffs/buffs.h"

#include "player/model/profile/game_results.h"
#include "player/model/profile/profile_test.h"

namespace model::profile {
namespace {

class BuffsTest : public ProfileTest {
protected:
    buffs::IBuffsList& list() const { return *injector().get<buffs::IBuffsList>(); }
    Ref<buffs::BuffAsset> unlimited() const {
        return injector().get<buffs::BuffAssetsList>()->getAsset("unlimit_health");
    }
    double enterPrice() const { return injector().get<IStatGameEnterPrice>()->value(); }
    double minutesLeft() const {
        return list().getBuffTimer(unlimited())->timeLeft(time_->utcMs()) / MINUTE;
    }
};

TEST_F(BuffsTest, GivenTwiceItLastsTwiceAsLongAndRunsOnWhileTheGameIsClosed) {
    int added = 0, removed = 0;
    injector().get<buffs::NtfBuffAdded>()->add(nullptr, [&] { ++added; });
    run("giveBuff", {"1", "hour", "unlimit_health"});
    run("giveBuff", {"1", "hour", "unlimit_health"});
    // The second hour extends the buff that is there: it is told once and listed once, but ends
    // after 120 minutes.
    EXPECT_EQ(added, 1);
    EXPECT_EQ(list().buffs().length(), 1);
    EXPECT_EQ(enterPrice(), 0);

    // 119 of the 120 minutes pass while the game is closed, which leaves about 1.
    comeBackAfter(119 * MINUTE);
    injector().get<buffs::NtfBuffRemoved>()->add(nullptr, [&] { ++removed; });
    EXPECT_NEAR(minutesLeft(), 1, 0.2);
    EXPECT_EQ(enterPrice(), 0);
    moveClock(MINUTE);
    // Gives the running game time to notice that the last minute is over.
    wait(1.1);
    EXPECT_EQ(removed, 1);
    EXPECT_FALSE(list().hasBuff(unlimited()));
    EXPECT_EQ(enterPrice(), 1);

    run("giveBuff", {"5", "min", "unlimit_health"});
    EXPECT_EQ(enterPrice(), 0);
    comeBackAfter(6 * MINUTE);
    EXPECT_EQ(enterPrice(), 1);
}

TEST_F(BuffsTest, ItLastsUntilAllHaveLetGo) {
    const auto held = list().givePermomentBuff(nullptr, unlimited());
    list().giveLimitedBuff(unlimited(), 1, IntervalUnits::SEC);
    // The limited buff of 1 second is over by now, so only the hold keeps the price at 0.
    wait(2.1);
    EXPECT_EQ(enterPrice(), 0);
    held->release();
    EXPECT_EQ(enterPrice(), 1);
}

TEST_F(BuffsTest, ABadCallGrantsNothing) {
    // In turn: a time that is no number, an unknown unit, an unknown buff and a missing name. The
    // last has just two arguments, so the message prints no more than two.
    for (const Lines& arguments :
         {Lines{"long", "hour", "unlimit_health"}, Lines{"1", "week", "unlimit_health"},
          Lines{"1", "hour", "flying"}, Lines{"1", "hour"}}) {
        EXPECT_THROW(run("giveBuff", arguments), Error) << arguments[0] << arguments[1];
    }
    EXPECT_FALSE(list().hasBuff(unlimited()));
}

}  // namespace
}  // namespace model::profile
