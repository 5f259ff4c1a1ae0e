/*
 * Drives the pet's states without a view and checks which animation they ask for. The fixture
 * hands an Actor to the state factory, and the Actor keeps the last act together with the handle
 * that reports its end. Tests change scales, send game signals or call finish(), then look at what
 * is played now. An animation ends here when finish() is called, so a test decides how far the pet
 * gets between two events.
 */
#include "pet/model/character/character_signals.h"
#include "pet/model/character/food_eaten.h"
#include "pet/model/characterState/forced_states.h"
#include "pet/model/characterState/state_assets.h"
#include "platform/core/random.h"
#include "player/model/flags/flags.h"
#include "player/model/profile/profile_test.h"
#include "services/model/events/game_events.h"

namespace model::characterState {
namespace {

/// A pet without a body: it does what it is told, as fast as a test wants.
class Actor final : public ICharacterStatesReciever {
public:
    // The handle of an act that is displaced is dropped without being released, so an interrupted
    // animation never reports an end.
    void playDirectionalAnimation(const CharacterAct& act, const Ref<ISuspended>& done) override {
        ++acts;
        act_ = act;
        done_ = done;
    }
    const std::string& plays() const { return act_.animation; }
    const CharacterAct& act() const { return act_; }
    /// The animation has come to its end.
    void finish() {
        // The handle is taken out before it is released, because the release can start the next
        // act at once and store a new one. Clearing it afterwards would lose that one. Without a
        // handle nothing happens.
        if (done_) std::exchange(done_, nullptr)->release();
    }
    /// Goes on until it plays this.
    bool getsTo(const std::string& animation) {
        // An animation that plays already counts and is not ended. The limit of 200 makes a pet
        // that never gets there fail the test instead of hanging it.
        for (int i = 0; i < 200 && plays() != animation; ++i) finish();
        return plays() == animation;
    }

    // Grows with each act, so a test can tell that a new one began even when the animation has the
    // same name.
    int acts = 0;

private:
    CharacterAct act_;
    Ref<ISuspended> done_;
};

class StatesTest : public profile::ProfileTest {
protected:
    void SetUp() override {
        ProfileTest::SetUp();
        wait(10);  // The one on the screen has come by now.
        live();
    }
    void TearDown() override {
        // The states end while the profile they work on still stands.
        life_->release();
        ProfileTest::TearDown();
    }
    // Forced states wrap the ordinary factory, which is how force() can take over the same pet
    // later. A life that still runs has to be released before this is called again, since the
    // assignment only replaces the handle.
    void live() {
        life_ = forces().factory(injector().get<ICharacterStatesFactory>())->apply(*pet_);
    }
    ICharacterForcedStates& forces() const { return *injector().get<ICharacterForcedStates>(); }
    bool flag(const std::string& name) const {
        return injector().get<flags::IFlag>("character_" + name)->triggerValue();
    }
    template <class... Arguments>
    void happens(const std::string& event, const Arguments&... arguments) const {
        // Each argument is passed as a string; with none the signal is called without any, as for
        // "SofaClicked" on the weary pet.
        injector().get<events::IGameEventSignal>(event)->call(std::string(arguments)...);
    }

    const Ref<Actor> pet_ = make<Actor>();
    Ref<ISuspended> life_;
};

TEST_F(StatesTest, ItCriesUntilItIsFed) {
    EXPECT_EQ(pet_->plays(), "idle");
    scale("fed").setValue(0);
    EXPECT_TRUE(pet_->getsTo("cry2"));
    // A hungry pet may vary its crying, but none of fifty animations in a row may be the hum of a
    // contented one.
    for (int i = 0; i < 50; ++i) {
        pet_->finish();
        EXPECT_NE(pet_->plays(), "hum");
    }
    EXPECT_TRUE(pet_->getsTo("cry2"));
    scale("fed").setValue(100);
    // The way out of crying is expected once the animation in hand has ended.
    pet_->finish();
    EXPECT_EQ(pet_->plays(), "cry2Exit");
    EXPECT_TRUE(pet_->getsTo("hum"));
}

TEST_F(StatesTest, ItAnswersWhatHappensUnlessItSleepsOrIsBusy) {
    // The meal stands last because its animation can't be interrupted and would swallow the
    // answers after it.
    const struct {
        const char* event;
        const char* argument;
        const char* answer;
    } CASES[] = {
        {"CharacterClicked", "earLeft", "earLeft"},  {"CharacterClicked", "earRight", "earRight"},
        {"CharacterClicked", "head", "pat"},         {"CharacterClicked", "center", "fun"},
        {"CharacterStrokeStarted", "", "purrEnter"}, {"FeedingDragStartedForced", "", "beg"},
        {"FeedingRejecting", "", "refuse"},          {"CharacterForceJump", "", "jump"},
        {"CharacterFaultTongue", "", "tongue"},      {"NewDecorAdded", "sneeze", "sneeze"},
        {"FeedingGiveToCharacter", "love", "eat3"},
    };
    // Nothing is finished in between, so each event also has to displace the answer to the one
    // before.
    for (const auto& each : CASES) {
        happens(each.event, each.argument);
        EXPECT_EQ(pet_->plays(), each.answer);
    }
    EXPECT_TRUE(pet_->act().unbreakable);
    happens("CharacterClicked", "head");
    EXPECT_EQ(pet_->plays(), "eat3") << "it is busy eating";

    // Eating has to end first, or the order to sleep would meet an unbreakable animation.
    pet_->finish();
    happens("CharacterForceSleep", "sofa");
    for (const auto& each : CASES) {
        // A click is the exception: a sleeping pet turns over, which is checked after the loop.
        if (std::string(each.event) == "CharacterClicked") continue;
        happens(each.event, each.argument);
        EXPECT_EQ(pet_->plays(), "sleep") << each.event;
    }
    happens("CharacterClicked", "head");
    EXPECT_EQ(pet_->plays(), "sleepTurn");
}

TEST_F(StatesTest, TheStrokeThatMakesItHappyIsFollowedByJoy) {
    const auto stroke = [this] { injector().get<character::NtfStrokedPhase>()->call(); };
    // From 70 the first stroke is not yet enough for joy, and the second one is.
    scale("mood").setValue(70);
    stroke();
    EXPECT_EQ(pet_->plays(), "purrEnter");
    stroke();
    EXPECT_EQ(pet_->plays(), "joy2");
}

TEST_F(StatesTest, AWearyPetSleepsOnItsSofaUntilItIsRested) {
    scale("energy").setValue(0);
    happens("SofaClicked");
    EXPECT_EQ(pet_->plays(), "hopUp");
    // It counts as sleeping only once it lies down, not while it hops up.
    EXPECT_FALSE(flag("sleeping"));
    pet_->finish();
    EXPECT_EQ(pet_->plays(), "fallAsleep");
    EXPECT_EQ(pet_->act().place, Point(0, 0));
    EXPECT_TRUE(flag("sleeping"));
    // Coming to the end of animations doesn't wake it; its energy has to be full.
    for (int i = 0; i < 20; ++i) pet_->finish();
    EXPECT_TRUE(pet_->plays().starts_with("sleep"));

    // Five whole minutes of sleep bring the energy from 0 to 100, and the extra second makes sure
    // that the fifth is complete.
    moveClock(5 * MINUTE + 1000);
    wait(2);
    EXPECT_EQ(scale("energy").value(), 100);
    EXPECT_TRUE(pet_->getsTo("wakeup"));
    EXPECT_FALSE(flag("sleeping"));
    pet_->finish();
    EXPECT_EQ(pet_->plays(), "hopDown");
    pet_->finish();
    EXPECT_EQ(pet_->plays(), "idle");
    // Back on the floor the place has the default offset again, where the sofa had (0, 0).
    EXPECT_EQ(pet_->act().place, Point(0, StateAsset::DEFAULT_OFFSET_Y));
}

TEST_F(StatesTest, TheLatestForceCountsAndThenItGoesOnByItself) {
    const auto cycle = [](std::vector<std::string> animations) {
        return make<CycledStateFactory>(Point{0, 460}, std::move(animations));
    };
    happens("FeedingGiveToCharacter", "neutral");
    const auto first = forces().force(cycle({"see", "yawn"}));
    EXPECT_EQ(pet_->plays(), "eat") << "what mustn't be disturbed comes to its end";
    pet_->finish();
    EXPECT_EQ(pet_->plays(), "see");
    pet_->finish();
    EXPECT_EQ(pet_->plays(), "yawn");

    // Unlike the meal, "yawn" may be interrupted, so the later force takes over without a
    // finish().
    const auto second = forces().force(cycle({"hum"}));
    EXPECT_EQ(pet_->plays(), "hum");
    EXPECT_FALSE(pet_->act().bubbleAllowed);
    // The first force is still held and comes back with "see", although "yawn" was playing when it
    // was displaced.
    second->release();
    EXPECT_EQ(pet_->plays(), "see") << "from its beginning";

    wait(5);
    // The flag must be down again shortly after each meal even under a force and without a
    // finish(); one left standing would show here.
    for (int meal = 0; meal < 2; ++meal) {
        happens("FeedingGiveToCharacter", "neutral");
        wait(0.1);
        EXPECT_FALSE(injector().get<flags::IFlag>("unbreakable_animation")->triggerValue())
            << "it can be fed again";
    }
    first->release();
    EXPECT_TRUE(pet_->act().bubbleAllowed) << "its own life goes on at once";
    const int before = pet_->acts;
    pet_->finish();
    EXPECT_GT(pet_->acts, before);
}

TEST_F(StatesTest, StatesThatLeadNowhereAreRefused) {
    // Reads a list with the single state "a" and puts the given elements into it.
    const auto read = [this](const std::string& state) {
        this->read<StateAssetsList>("<Character><State name='a'><animation>idle</animation>" +
                                    state + "</State></Character>");
    };
    // "a" may lead to itself because it is in the list; "b" is not, neither as a target nor as an
    // origin.
    EXPECT_NO_THROW(read("<jump>a</jump>"));
    EXPECT_THROW(read("<jump>b</jump>"), DataError);
    EXPECT_THROW(read("<from>b</from>"), DataError);
}

/// A day with a restless player: he taps, strokes, feeds, sends it to bed and closes the game at
/// random.
TEST_F(StatesTest, ItLivesThroughADay) {
    const char* const EVENTS[][2] = {{"CharacterClicked", "head"},
                                     {"CharacterClicked", "earLeft"},
                                     {"SofaClicked", ""},
                                     {"FeedingDragStarted", ""},
                                     {"FeedingDragCompleted", ""},
                                     {"FeedingGiveToCharacter", "neutral"},
                                     {"FeedingGiveToCharacter", "hate"},
                                     {"CharacterForceJump", ""},
                                     {"NewDecorAdded", "wonder"}};
    constexpr double ACT_MS = 2500;
    // The fixed seed repeats the same day on each run, so a failure can be reproduced.
    Random chance(7);
    const auto porridge = injector()
                              .get<inventory::InventoryItemAssetsList>()
                              ->getAssetAs<inventory::FoodInventoryItemAsset>("food_porridge");
    double left = 24 * 60 * MINUTE;
    for (int act = 0; left > 0; ++act) {
        if (chance.below(4) == 0) {
            const auto& event = EVENTS[chance.below(std::size(EVENTS))];
            happens(event[0], event[1]);
        }
        if (chance.below(60) == 0) injector().get<character::NtfFoodEaten>()->call(*porridge);
        if (chance.below(20) == 0) injector().get<character::NtfStrokedPhase>()->call();
        // Needs are emptied now and then, so that crying and weariness turn up often enough.
        if (chance.below(80) == 0) {
            const char* needs[] = {"fed", "energy", "mood"};
            scale(needs[chance.below(3)]).setValue(0);
        }
        moveClock(ACT_MS);
        left -= ACT_MS;
        // The game itself runs only at each fortieth act, after 100 seconds on the clock, which
        // keeps the test short.
        if (act % 40 == 0) wait(1);
        if (act % 9000 == 8999) {
            // The old life is released before the game is closed, and live() then starts a new one
            // on the same pet.
            life_->release();
            comeBackAfter(60 * MINUTE);
            left -= 60 * MINUTE;
            live();
        }

        const int before = pet_->acts;
        pet_->finish();
        // Each finish() must lead to another act; a state that forgets to go on leaves the count
        // as it was.
        ASSERT_GT(pet_->acts, before) << "it stands still after " << pet_->plays();
        for (const char* need : {"fed", "energy", "mood"}) {
            ASSERT_GE(scale(need).value(), 0);
            ASSERT_LE(scale(need).value(), 100);
        }
    }
}

}  // namespace
}  // namespace model::characterState
