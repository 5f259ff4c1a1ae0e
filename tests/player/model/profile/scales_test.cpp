/*
 * Checks values that rise or fall with time, such as lives, and the credits and flags that go with
 * them. Time is moved by the clock, either under a running game or between two starts, and the
 * scale must come to the same result both ways. The tests also feed it clocks that jump and rows
 * that make no sense, and read the scale and its saved row afterwards.
 */
#include <cmath>

#include "player/model/profile/profile_test.h"
#include "player/model/profile/property_scales.h"
#include "utils/text/format.h"

namespace model::profile {
namespace {

class ScalesTest : public ProfileTest {
protected:
    static constexpr double YEAR = 365 * 24 * 60 * MINUTE;

    IProfilePropertyScale& lives() const { return scale("health"); }
    /// After which another life is there.
    double lifeTime() const { return MINUTE / lives().restPerUnit(); }
    /// The game runs while the clock moves on.
    void playFor(double ms) {
        // The clock jumps at once; the 3.1 seconds after it let the running game notice and take
        // its step.
        moveClock(ms);
        wait(3.1);
    }
    /// Falls by 1 a minute, and rises by 10 while the pet sleeps.
    Ref<ProfilePropertyScale> makeStrength() const {
        // The test owns this scale and must destroy it before the game is closed or another one of
        // the same name is made.
        return injector().create<ProfilePropertyScale>(read<ProfilePropertyScaleAsset>(
            "<propertyScale name='strength'><max>100</max><default>50</default>"
            "<spendPerUnit>1</spendPerUnit><restPerUnit>10</restPerUnit>"
            "<modeOppositeFlag>character_sleeping</modeOppositeFlag></propertyScale>"));
    }
    flags::IStorageFlag& sleeping() const {
        return *injector().get<flags::IStorageFlag>("character_sleeping");
    }
};

TEST_F(ScalesTest, LivesComeBackWhileTheGameRunsAndWhileItIsClosed) {
    EXPECT_EQ(lives().value(), 5);
    // A value that is already reached, or one that the scale moves away from, gives an endless
    // time.
    EXPECT_EQ(lives().timeToReachValue(5)->timeLeft(), INFINITY);
    lives().setValue(0);
    // 48 seconds and the 3.1 of playFor() are still less than a minute, so no step is due yet.
    playFor(0.8 * MINUTE);
    EXPECT_EQ(lives().value(), 0) << "steps are a minute apart";
    playFor(lifeTime() / 2 - 0.8 * MINUTE);
    // The value moves in steps of a minute, so it may be off by what one step brings, with a tenth
    // to spare.
    const double step = 1.1 * lives().restPerUnit();
    EXPECT_NEAR(lives().value(), 0.5, step);
    EXPECT_NEAR(lives().timeToReachValue(1)->timeLeft(), lifeTime() / 2, 1.1 * MINUTE);
    EXPECT_EQ(lives().timeToReachValue(0)->timeLeft(), INFINITY);

    comeBackAfter(2 * lifeTime());
    EXPECT_NEAR(lives().value(), 2.5, step);
    run("appendHealth");
    EXPECT_NEAR(lives().value(), 3.5, step);
    // Five more lives on top of about 3.5 would be 8.5, but the scale stops at its maximum of 5.
    comeBackAfter(5 * lifeTime());
    EXPECT_EQ(lives().value(), 5);
}

TEST_F(ScalesTest, AClockThatWasAheadTakesBackOnlyWhatItGave) {
    constexpr double AHEAD = 120 * MINUTE;
    struct Case {
        double lives;
        /// Between two starts, by a clock that is right.
        double away;
        double after;
    };
    // AHEAD is long enough to fill all lives, which the first check after the start confirms. Once
    // the clock is right again, only the time really spent away counts: with 2 lives and 20
    // minutes away, 3 remain. In the last case 600 minutes fill the scale by themselves, so all 5
    // stay.
    for (const Case& each : {Case{5, 0, 5}, {0, 0, 0}, {2, 20 * MINUTE, 3}, {0, 600 * MINUTE, 5}}) {
        for (const bool whilePlaying : {false, true}) {
            comeBackAfter(0);
            lives().setValue(each.lives);
            comeBackAfter(each.away + AHEAD);
            EXPECT_EQ(lives().value(), 5);
            // The clock is put right either under the running game or while it is closed, with the
            // same result expected.
            whilePlaying ? playFor(-AHEAD) : comeBackAfter(-AHEAD);
            EXPECT_NEAR(lives().value(), each.after, 0.1) << each.lives << " " << whilePlaying;

            lives().setValue(1);
            // The extra minute makes sure that the step which completes the life has been taken.
            playFor(lifeTime() + MINUTE);
            EXPECT_NEAR(lives().value(), 2, 0.1) << "lives come back by the right clock";
        }
    }
}

TEST_F(ScalesTest, NoClockAndNoRowBringsAScaleOutOfItsLimits) {
    const auto expectWithinLimits = [this](const std::string& when) {
        // Writes pending changes out first, because the rows are compared with the live values.
        tables().flush();
        for (const auto& row : tables().list<dataStorage::UserScaleRecord>().items()) {
            const IProfilePropertyScale& each = scale(row->scale);
            // A NaN fails these comparisons too, so it can't slip through as a value within the
            // limits.
            EXPECT_TRUE(each.value() >= each.min() && each.value() <= each.max() &&
                        row->value == each.value() && std::isfinite(row->lastTimeout.get()))
                << row->toString() << " " << when;
        }
    };
    for (const double jump : {YEAR, -YEAR}) {
        // 2 lies inside the limits, so a jump could push it out on either side.
        lives().setValue(2);
        playFor(jump);
        expectWithinLimits("while the game runs");
        lives().setValue(2);
        comeBackAfter(jump);
        expectWithinLimits("at the start");
    }
    // The last jump went a year back. If the scale still waited for the old time, no life would
    // come for a year.
    playFor(lifeTime() + MINUTE);
    EXPECT_GE(lives().value(), 1) << "lives come back by the new clock";

    for (const double bad : {double(NAN), double(INFINITY), -7.0}) {
        // Spoils the rows of all scales, then passes the same bad value through setValue(), so
        // both ways in are tried.
        for (const auto& row : tables().list<dataStorage::UserScaleRecord>().items()) {
            row->value = bad;
            row->lastTimeout = bad;
        }
        lives().setValue(bad);
        playFor(2 * MINUTE);
        expectWithinLimits("after a bad row");
    }
}

TEST_F(ScalesTest, AFlagTurnsAScaleRoundAlsoForTheTimeAway) {
    Ref<ProfilePropertyScale> strength = makeStrength();
    moveClock(5 * MINUTE);
    wait(0.1);
    // The 5 minutes before the switch count as awake: 50 - 5 = 45. Counted at the new rate they
    // would have raised the value instead.
    sleeping().update(nullptr, true);
    EXPECT_NEAR(strength->value(), 45, 0.1);
    strength->destroy();

    comeBackAfter(3 * MINUTE);
    EXPECT_TRUE(sleeping().triggerValue());
    strength = makeStrength();
    // Asleep for 3 minutes while the game was closed: 45 + 3 * 10 = 75. The flag must be restored
    // for this, or the value would have fallen to 42.
    EXPECT_NEAR(strength->value(), 75, 1);
    sleeping().update(nullptr, false);
    EXPECT_EQ(strength->mode(), PropertyScaleMode::SPEND);
    strength->destroy();
}

TEST_F(ScalesTest, ACreditIsSettledOnceAndAnOpenOneAtTheNextStart) {
    // Open credits leave the value at 5. Applying one twice costs 1 life, and one that was
    // released costs nothing even if applied later, so 4 remain.
    const Ref<ICredit> lost = lives().takeCredit(1), won = lives().takeCredit(1);
    lives().takeCredit(2);
    EXPECT_EQ(lives().value(), 5);
    lost->apply();
    lost->apply();
    won->release();
    won->apply();
    EXPECT_EQ(lives().value(), 4);
    // The credit of 2 was never settled, so the first start takes it: 4 - 2 = 2. The second start
    // shows that it isn't taken again.
    for (int start = 0; start < 2; ++start) {
        comeBackAfter(0);
        EXPECT_NEAR(lives().value(), 2, 0.05);
    }
}

TEST_F(ScalesTest, FlagsFollowTheirRulesAndTheirHolders) {
    const auto hungry = injector().get<flags::IFlag>("character_hungry");
    EXPECT_FALSE(hungry->triggerValue());
    scale("fed").setValue(0);
    EXPECT_TRUE(hungry->triggerValue());

    const auto board = injector().get<flags::IDirectionalFlag>("food_board_active");
    const auto first = board->activate(nullptr), second = board->activate(nullptr);
    // The second release of the same hold must not count, or it would end the hold of the other
    // one.
    first->release();
    first->release();
    EXPECT_TRUE(injector().get<flags::IFlag>("food_board_active")->triggerValue());
    second->release();
    EXPECT_FALSE(board->triggerValue());
    // This flag lives by its holders and can't be had as a stored one.
    EXPECT_THROW(injector().get<flags::IStorageFlag>("food_board_active"), Error);
}

TEST_F(ScalesTest, AScaleWithoutSenseIsRefused) {
    // In turn: no maximum, a maximum that is no number, and a minimum above the maximum.
    for (const char* inside : {"", "<max>lots</max>", "<min>2</min><max>1</max>"}) {
        EXPECT_THROW(read<ProfilePropertyScaleAsset>(
                         format("<propertyScale name='x'>%s</propertyScale>", inside)),
                     DataError)
            << inside;
    }
}

}  // namespace
}  // namespace model::profile
