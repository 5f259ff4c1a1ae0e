/*
 * Checks how the pet's needs change with time and what wishes come of them. Tests set the scales
 * for food, energy and mood, move the clock or close the game, and read the scales, flags and
 * wishes afterwards. After the clock is moved they usually wait a little, so that the game can
 * notice the new time. Several of them also turn the clock back, since a remembered moment may
 * then lie in the future.
 */
#include "board/notify/game/game_signals.h"
#include "pet/model/character/character_present.h"
#include "pet/model/character/character_signals.h"
#include "pet/model/characterWishes/character_wishes.h"
#include "pet/model/characterWishes/generate_common_wish.h"
#include "pet/model/profile/feeding.h"
#include "pet/view/pomki/pomki_view.h"
#include "player/model/flags/flags.h"
#include "player/model/profile/profile_test.h"
#include "social/model/friends/friends.h"
#include "utils/errors.h"

namespace model::characterWishes {
namespace {

class NeedsTest : public profile::ProfileTest {
protected:
    static constexpr double DAY = 24 * 60 * MINUTE;

    // Writes the stored flag directly, so sleep can be tested without a pet that goes to bed.
    void setAsleep(bool asleep) const {
        injector().get<flags::IStorageFlag>("character_sleeping")->update(nullptr, asleep);
    }
    ICharacterWishes& wishes() const { return *injector().get<ICharacterWishes>(); }
};

TEST_F(NeedsTest, SleepCountsByWholeMinutesAlsoWhileTheGameIsClosed) {
    scale("energy").setValue(0);
    setAsleep(true);
    // Two seconds short of a minute earn nothing; the three seconds that follow complete it and
    // bring 20.
    moveClock(MINUTE - 2000);
    wait(1);
    EXPECT_EQ(scale("energy").value(), 0);
    moveClock(3000);
    wait(1);
    EXPECT_EQ(scale("energy").value(), 20);

    // Two minutes with the game closed add 40 to the 20 from before.
    comeBackAfter(2 * MINUTE);
    EXPECT_EQ(scale("energy").value(), 60);
    setAsleep(false);
    // Time awake adds nothing, and it must not be credited when the next sleep begins.
    moveClock(10 * MINUTE);
    wait(2);
    EXPECT_EQ(scale("energy").value(), 60);
    setAsleep(true);
    wait(2);
    EXPECT_EQ(scale("energy").value(), 60) << "this sleep has only begun";

    // The sleep now seems to begin 13 days ahead. Counting has to start afresh, so that one more
    // minute brings 60 to 80.
    moveClock(-13 * DAY);
    wait(2);
    moveClock(MINUTE);
    wait(2);
    EXPECT_EQ(scale("energy").value(), 80) << "it fell asleep while the clock was ahead";
}

TEST_F(NeedsTest, WeeksOfSleepAreCaughtUpInOneStep) {
    scale("energy").setValue(0);
    setAsleep(true);
    int changes = 0;
    scale("energy").propertyChangedSignal().add(nullptr, [&] { ++changes; });
    moveClock(21 * 24 * 60 * MINUTE);
    wait(2);
    EXPECT_EQ(scale("energy").value(), 100);
    // 21 days are 30240 minutes, and they must not be announced one by one.
    EXPECT_LE(changes, 2);
}

TEST_F(NeedsTest, AWearyPetThatWasLeftAloneHasSleptAndWakesAsThePlayerComes) {
    wait(10);
    scale("energy").setValue(0);
    comeBackAfter(9 * 60 * MINUTE);
    const auto present = injector().get<character::ICharacterPresent>();
    // The view comes some time after the return. Short steps, up to ten seconds in all, catch it
    // before the first animation is over.
    for (int i = 0; i < 500 && !present->view(); ++i) wait(0.02);
    ASSERT_TRUE(present->view());
    const auto& pet = dynamic_cast<view::pomki::PomkiView&>(*present->view());
    EXPECT_EQ(pet.currentAnimation()->animation(), "wakeup");
    EXPECT_EQ(scale("energy").value(), 100);
    EXPECT_FALSE(injector().get<flags::IFlag>("character_sleeping")->triggerValue());
}

TEST_F(NeedsTest, AHungryPetOnAVisitWantsToGoHomeAndNotToPlay) {
    wait(10);
    int levels = 0;
    injector().get<notify::NtfRequestGameScreen>()->add(nullptr, [&] { ++levels; });
    const auto play = [this] {
        injector().get<notify::NtfGameButtonClicked>()->call(nullptr, nullptr);
    };
    const auto friends = injector().get<friends::IFriends>();
    friends->setCurrentFriend(friends->getFriend("offline", "friend_baker"));
    scale("fed").setValue(0);
    // The first click only ends the visit. The second finds the pet just as hungry but at home,
    // and asks for the level.
    play();
    EXPECT_FALSE(friends->currentFriend());
    EXPECT_EQ(levels, 0);
    play();
    EXPECT_EQ(levels, 1);
}

TEST_F(NeedsTest, OneNeedRunsOutWhenThePlayerComesHomeAndThenHeHasPeace) {
    wait(10);
    // Returns how many needs the command emptied, and fills them all again so that the next call
    // counts from nothing.
    const auto comeHome = [this] {
        int empty = 0;
        wait(0.1);
        injector().create<GenerateCommonWish>()->execute();
        for (const char* need : {"fed", "energy", "mood"}) {
            if (scale(need).value() == 0) ++empty;
            scale(need).setValue(100);
        }
        return empty;
    };
    EXPECT_EQ(comeHome(), 1);
    moveClock(4 * MINUTE);
    // Four minutes after the last need it is too early for another; twelve minutes later one is
    // due again.
    EXPECT_EQ(comeHome(), 0);
    moveClock(12 * MINUTE);
    EXPECT_EQ(comeHome(), 1);
    // The remembered moment is now 13 days ahead, which must not give peace for that long.
    moveClock(-13 * DAY);
    EXPECT_EQ(comeHome(), 1) << "the clock was ahead";
}

TEST_F(NeedsTest, EachWishStandsUntilItIsGrantedAndCountsOnce) {
    int granted = 0, failed = 0;
    wishes().onWishCompleted.add(nullptr, [&] { ++granted; });
    wishes().onWishFaulted.add(nullptr, [&] { ++failed; });
    const auto standing = [this] { return wishes().wishesList().length(); };

    scale("fed").setValue(0);
    EXPECT_EQ(standing(), 1);
    const auto image = wishes().wishesList()[0]->image();
    // Asked twice, a standing wish shows the same image.
    EXPECT_EQ(wishes().wishesList()[0]->image(), image);
    scale("fed").setValue(100);
    EXPECT_EQ(granted, 1);

    scale("mood").setValue(0);
    scale("mood").setValue(60);
    EXPECT_EQ(standing(), 1) << "it wants to be quite happy";
    // A mood of 60 left the wish standing; two strokes grant it.
    for (int phase = 0; phase < 2; ++phase) injector().get<character::NtfStrokedPhase>()->call();
    EXPECT_EQ(granted, 2);

    // Opening sleep is enough to raise a wish for it, though the energy wasn't touched here.
    const auto feature = injector().get<profile::ISleepEnabledFeature>()->request(nullptr);
    EXPECT_EQ(standing(), 1);
    setAsleep(true);
    EXPECT_EQ(granted, 3);
    setAsleep(false);
    EXPECT_EQ(standing(), 0) << "it was in bed, that will do until it is weary anew";
    feature->release();
    const auto again = injector().get<profile::ISleepEnabledFeature>()->request(nullptr);
    EXPECT_EQ(standing(), 1);
    // Taking the feature away while its wish stands counts as a failure; the release before it,
    // with no wish standing, didn't.
    again->release();
    EXPECT_EQ(failed, 1);
    EXPECT_EQ(standing(), 0);
}

TEST_F(NeedsTest, KindsOfWishesComeBeforeTheStart) {
    // A new object that hasn't been started takes a kind once and refuses the same name twice. The
    // one in the running game takes none at all.
    const auto fresh = make<CharacterWishes>();
    fresh->register_("a", nullptr);
    EXPECT_THROW(fresh->register_("a", nullptr), DuplicateWishesError);
    EXPECT_THROW(wishes().register_("late", nullptr), IllegalOperationError);
}

}  // namespace
}  // namespace model::characterWishes
