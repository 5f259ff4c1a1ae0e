#include "events/model/weeklyEventsSideLevels/side_levels_event.h"
#include "level/model/gameStatistic/player_rank.h"
#include "rewards/rewards_test.h"

namespace model::weeklyEventsSideLevels {
namespace {

/// Runs the trips of a test, each for as long as it wants.
class Schedule final : public virtual Object {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "weekly_test";
    explicit Schedule(Inject in) : clock_(in), timers_(in), trips_(in.named("side_levels")) {}

    bool canStart() const { return trips_->canStart(); }
    Ref<SideLevelsEvent> start() const {
        return cast<SideLevelsEvent>(
            trips_->startEvent(1, nullptr, clock_, timers_->getTimer("trips")));
    }
    void timeIsUp() const { trips_->displayTimeoutDialog(1, nullptr); }

private:
    Ref<model::time::IServerTime> clock_;
    Ref<timers::IServerTimers> timers_;
    Ref<weeklyEvents::IWeeklyEventsProvider> trips_;
};

class TripsTest : public RewardsTest {
protected:
    void SetUp() override {
        RewardsTest::SetUp();
        wait(0.5);
    }
    Ref<Schedule> schedule() const { return injector().create<Schedule>(); }
    Ref<SideLevelsEvent> start() const { return schedule()->start(); }

    static gameLevels::ILevelEnterResource& triesOf(const Ref<SideLevelsEvent>& trip) {
        return *trip->sequence()->resource();
    }
    static int left(const Ref<SideLevelsEvent>& trip) { return triesOf(trip).amount().value(); }
    static void lose(const Ref<SideLevelsEvent>& trip, int levels = 1) {
        for (int i = 0; i < levels; ++i) trip->sequence()->takeResourceCredit()->apply();
    }
    profile::ICoins& crystals() const { return *profile().coins(profile::Currency::SPECIAL); }
};

TEST_F(TripsTest, EachTripComesOnceWhetherItWasWonOrNot) {
    Lines names;
    for (int i = 0; i < 3; ++i) {
        const Ref<SideLevelsEvent> trip = start();
        names.push_back(trip->asset()->name());
        comeBackAfter(MINUTE);
        wait(0.5);
        EXPECT_EQ(start()->asset()->name(), names.back()) << "it goes on";
        start()->release();
    }
    EXPECT_EQ(names, (Lines{"trip_1", "trip_2", "trip_3"}));
    const int all = injector().get<LevelsEventAssetsList>()->size();
    for (int i = 3; i < all; ++i) {
        ASSERT_TRUE(schedule()->canStart());
        start()->release();
    }
    EXPECT_FALSE(schedule()->canStart());

    // A trip that the game no longer has keeps the player neither from the others nor from home.
    const auto state = injector().get<variables::IVariables>("level_events");
    state->writeString("lastEventId", "trip_to_the_moon");
    state->deleteKey("trip_2_started");
    EXPECT_TRUE(schedule()->canStart());
    schedule()->timeIsUp();
    EXPECT_EQ(start()->asset()->name(), "trip_2");
}

TEST_F(TripsTest, LostLevelsCostTriesUntilTheRoadBeginsAgain) {
    const Ref<SideLevelsEvent> trip = start();
    trip->sequence()->updateIndex(4);
    EXPECT_EQ(left(trip), 5);
    trip->sequence()->takeResourceCredit()->release();
    EXPECT_EQ(left(trip), 5) << "a won level costs nothing";
    lose(trip, 4);
    EXPECT_EQ(left(trip), 1);
    EXPECT_EQ(trip->sequence()->currentIndex().value(), 4);
    lose(trip);
    EXPECT_EQ(left(trip), 0);
    EXPECT_EQ(trip->sequence()->currentIndex().value(), 1);
    EXPECT_FALSE(trip->sequence()->takeResourceCredit()->success());
    EXPECT_FALSE(triesOf(trip).canRestoreAll(true));
    EXPECT_TRUE(triesOf(trip).canRestoreAll(false));

    comeBackAfter(3.9 * 60 * MINUTE);
    wait(1.5);
    EXPECT_EQ(left(start()), 0);
    comeBackAfter(0.2 * 60 * MINUTE);
    wait(1.5);
    EXPECT_EQ(left(start()), 5);
}

TEST_F(TripsTest, NobodyIsWarnedOfATryThatHeDoesNotLose) {
    const Ref<SideLevelsEvent> trip = start();
    const Ref<gameLevels::ILevelsSequence> road = trip->sequence();
    const auto warned = [&] { return bool(road->getLeaveLevelPopupAlert(*road->currentLevel())); };
    EXPECT_FALSE(warned()) << "he hasn't moved yet";
    const Ref<profile::ICredit> first = road->takeResourceCredit();
    EXPECT_TRUE(warned());
    first->release();
    EXPECT_FALSE(warned());

    const Ref<profile::ICredit> second = road->takeResourceCredit();
    EXPECT_FALSE(road->over()->triggerValue());
    trip->release();
    EXPECT_TRUE(road->over()->triggerValue());
    EXPECT_FALSE(warned()) << "the time is up";
    second->apply();
}

TEST_F(TripsTest, AGameThatEndsInALevelCostsATryButNeverMoreThanThereAre) {
    Ref<SideLevelsEvent> trip = start();
    lose(trip, 3);
    trip->sequence()->takeResourceCredit();
    wait(2);
    crashAndStart();
    wait(0.5);
    trip = start();
    EXPECT_EQ(left(trip), 1);

    // Another device has used up the last one meanwhile.
    trip->sequence()->takeResourceCredit();
    profile().customCoins("trip_1_tries", 5)->setAmount(0, why_);
    wait(2);
    crashAndStart();
    wait(0.5);
    EXPECT_EQ(left(start()), 0);

    start()->release();
    EXPECT_EQ(left(start()), 5) << "the next trip begins with all";
}

TEST_F(TripsTest, TheWaitForTriesCanBeBought) {
    arriveHome();
    const Ref<SideLevelsEvent> trip = start();
    triesOf(trip).restoreAll(false);
    wait(1);
    EXPECT_EQ(textOf("#title"), "5 tries");
    tap("#button_confirm");

    lose(trip, 5);
    wait(0.5);
    const int before = crystals().amount();
    triesOf(trip).restoreAll(false);
    wait(1);
    EXPECT_EQ(textOf("#description"), "New tries in 3:59. Or get them right now!");
    tap("#button_close");
    EXPECT_EQ(left(trip), 0);

    triesOf(trip).restoreAll(false);
    wait(1);
    tap("#button_confirm_special");
    EXPECT_EQ(left(trip), 5);
    EXPECT_EQ(crystals().amount(), before - 10);

    // Nobody pays for a wait that is over before he has made up his mind.
    lose(trip, 5);
    triesOf(trip).restoreAll(false);
    wait(1);
    injector().get<model::time::IServerTime>()->appendMs(5 * 60 * MINUTE);
    wait(1.5);
    EXPECT_EQ(left(trip), 5);
    tap("#button_confirm_special");
    EXPECT_EQ(crystals().amount(), before - 10);
}

TEST_F(TripsTest, ThePresentIsPaidOnceHoweverLateThePlayerComesForIt) {
    const int before = crystals().amount();
    const Ref<SideLevelsEvent> trip = start();
    schedule()->timeIsUp();
    // He is still in the last level.
    trip->sequence()->updateIndex(8);
    for (int level = 1; level <= 7; ++level) {
        injector()
            .get<gameStatistic::GameLevelStatisticsStorage>()
            ->of(*trip->sequence()->levelFromIndex(level))
            ->completed = 1;
    }
    trip->release();
    comeBackAfter(MINUTE);
    arriveHome();
    // What he has won on the way comes first.
    for (int reward = 0; reward < 3; ++reward) {
        tapAt({300, 300});
        wait(4);
    }
    EXPECT_EQ(textOf("#description"), "What a trip! Here is your present.");
    EXPECT_EQ(crystals().amount(), before + 15);
    comeBackAfter(MINUTE);
    arriveHome();
    EXPECT_EQ(crystals().amount(), before + 15);
}

TEST_F(TripsTest, TheEndOfATripIsToldBeforeTheNextOneIsAnnounced) {
    constexpr double DAY = 24 * 60 * MINUTE;
    scale("level").setValue(30);
    comeBackAfter(DAY);  // a Friday
    arriveHome();
    const auto state = injector().get<variables::IVariables>("level_events");
    state->writeBool("trip_1.entered", true);
    state->writeInt("trip_1.seq.res.suspended", 5);  // he closes the game in a level
    comeBackAfter(7 * DAY);
    arriveHome();
    EXPECT_EQ(textOf("#description"), "The trip is over. There’ll be another one!");
    tap("#button_confirm");
    wait(1);
    EXPECT_TRUE(textOf("#description").starts_with("New levels"));
    tap("#button_confirm");
    wait(1);
    triesOf(start()).restoreAll(false);
    wait(1);
    EXPECT_EQ(textOf("#title"), "5 tries") << "nobody has to wait for them";
}

}  // namespace
}  // namespace model::weeklyEventsSideLevels
