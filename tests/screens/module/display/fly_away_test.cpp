/*
 * Plays flights of items to their targets on a simulated clock and compares the logged callbacks
 * and the ticks of the sounds with exact values. A test places purses and coins, launches with
 * fly(), lets time run with pass() and reads told(), which hands over the lines logged since its
 * last call. addCoin() registers the coin at once, but its fields can still be set until fly()
 * launches what has been registered.
 */
#include "screens/module/display/flyaway/fly_away.h"

#include "fixture.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away_config.h"
#include "screens/module/display/flyaway/fly_away_path.h"

namespace module::display::flyaway {
namespace {

struct Purse final : Square, IFlyAwayTarget {
    using Square::Square;
    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override { return this; }
    void flyAwayItemReceived(const std::string& group) override { tell("gets " + group); }
};

struct Coin final : Square, IFlyAwayItem {
    using Square::Square;
    // Null means there is nothing to fly: such an item is passed over and never lands.
    DisplayObject* flyAwayDisplayObject() override { return shows ? this : nullptr; }
    Container* flyAwayDisplayObjectParent() override { return air; }
    std::string flyAwayDropTargetGroup() override { return "coins"; }
    FlyAwayPathProc* flyAwayPathProc() override { return path; }
    void flyAwayStarted(IFlyAwayTarget&) override { setVisible(false); }
    void flyAwayDropComplete(IFlyAwayTarget& target) override {
        // Logged before the purse is told, hence "lands" stands before "gets" in the expected
        // logs.
        tell("lands");
        target.flyAwayItemReceived("coins");
    }

    bool shows = true;
    Container* air = nullptr;
    FlyAwayPathProc* path = nullptr;
};

/// Knows at which tick of the clock each sound was played.
struct Ear final : model::sound::ISoundSystem {
    explicit Ear(Clock& main) : clock(main) {}
    void play(const std::string& trigger, const std::string& path) override {
        // Seconds become sixtieths, the ticks the tests count in. Rounding removes the error of
        // summing them, so 1.7 s gives 102.
        heard[trigger + " " + path].push_back(std::lround(clock.elapsedTime() * 60));
    }
    Ref<ISuspended> playDirection(const std::string&, const std::string&) override {
        return nullptr;
    }

    Clock& clock;
    std::map<std::string, std::vector<long>> heard;
};

class FlyAwayTest : public ScreenTest {
protected:
    using Ticks = std::vector<long>;

    FlyAwayTest() {
        // The mapping comes first, so that the flight service fetched below plays its sounds to
        // this ear.
        injector().map<model::sound::ISoundSystem>().toValue(ear_);
        context_->configure<FlyAwayConfig>();
        flight_ = injector().get<IFlyAway>();
    }

    Purse* addPurse(const std::string& name, const Point& place) {
        Purse* purse = add<Purse>(name, place);
        injector().get<NtfRequestFlyAwayTarget>()->add(
            purse, [purse](IFlyAwayTargetRequest& request) { request.register_(purse); });
        return purse;
    }
    Coin* addCoin(const std::string& name = "coin") {
        Coin* coin = add<Coin>(name, {100, 700});
        flight_->register_(coin);
        return coin;
    }
    void fly(double spread = 2) {
        // With nothing to wait for, the handler runs inside this call, so "all" can be logged
        // before any time passes.
        flight_->apply(spread)->addCompleteHandler(nullptr, [this] { log_.push_back("all"); });
    }

    const Ref<Ear> ear_ = make<Ear>(stage_->clock());
    Ref<IFlyAway> flight_;
};

TEST_F(FlyAwayTest, FourCoinsLeaveOneAfterAnotherAndTargetsTakeTurns) {
    addPurse("left", {0, 0});
    addPurse("right", {800, 0});
    for (const char* name : {"a", "b", "c", "d"}) addCoin(name);
    fly();
    // Stops one tick short of 2.45 s, or 147 ticks: the last coin takes off after 0.75 s (45
    // ticks) and flies for 102. The coin registered last leaves first, so "d" leads.
    pass(2.45 - 1. / 60);
    EXPECT_EQ(told(), (Log{"d lands", "left gets coins", "c lands", "right gets coins", "b lands",
                           "left gets coins"}));
    pass(1. / 60);
    EXPECT_EQ(told(), (Log{"a lands", "right gets coins", "all"}));
    // Each moves in the first tick after 0, 0.25, 0.5 and 0.75 s.
    EXPECT_EQ(ear_->heard["fly_away_start coins"], (Ticks{1, 16, 31, 46}));
    EXPECT_EQ(ear_->heard["fly_away_drop coins"], (Ticks{102, 117, 132, 147}));
    pass(3);
    EXPECT_EQ(told(), Log{});
    EXPECT_EQ(stage_->numChildren(), 1);
}

TEST_F(FlyAwayTest, ManyShareTheLongestSpread) {
    Coin* coin = addCoin();
    for (int i = 0; i < 4; ++i) flight_->register_(coin);
    // Five registrations share 0.5 s, which makes gaps of 0.1 s or 6 ticks. Above, 2 s among four
    // coins would allow 0.5 s, yet the gap there is 0.25 s.
    fly(0.5);
    pass(3);
    EXPECT_EQ(ear_->heard["fly_away_start coins"], (Ticks{1, 7, 13, 19, 25}));
}

TEST_F(FlyAwayTest, EachPathBeginsOverTheThingAndEndsInItsTime) {
    screen_->setScale(0.5);
    addPurse("purse", {800, 200});
    // Durations are in ticks, and sizes are shares of 100 units. The coin's scale of 2 and the
    // screen's 0.5 cancel out, so a view begins 100 wide and "standard" ends at 50, the purse's
    // width on the stage.
    const struct {
        const char* path;
        long ticks;
        double size;
        double alpha;
        bool sounds;
    } cases[] = {{"standard", 102, 0.5, 1, true},
                 {"fast", 51, 0.5, 1, true},
                 {"common_from_trash", 90, 1.1, 1, true},
                 {"from_foodboard_to_foodbasket", 72, 1.1, 0, true},
                 {"from_scene_to_trash", 48, 1, 0, false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.path);
        ear_->heard.clear();
        Coin* coin = addCoin();
        coin->path = FlyAwayPathProc::parse(each.path);
        // Moves the picture off the coin's origin, so the view matches below only if it is laid
        // over what is drawn.
        coin->childAt(0)->setPosition(-30, -70);
        coin->setScale(2);
        const long began = std::lround(stage_->clock().elapsedTime() * 60);
        fly();
        // Held by a reference, since the view is examined after its flight has ended.
        const Ref<DisplayObject> view = stage_->childAt(1);
        EXPECT_EQ(view->parentBounds(), coin->bounds(stage_.get()));
        pass(3);

        const Ticks starts = ear_->heard["fly_away_start coins"];
        ASSERT_EQ(starts.size(), each.sounds ? 1u : 0u);
        // The start sounds in the first tick of motion, one after the flight begins, hence the
        // subtraction. The silent path leaves no such mark and is counted from the launch.
        const long start = each.sounds ? starts[0] - 1 : began;
        EXPECT_LE(start - began, 30);
        EXPECT_EQ(ear_->heard["fly_away_drop coins"], Ticks{start + each.ticks});
        EXPECT_NEAR(view->width(), 100 * each.size, 1e-6);
        EXPECT_NEAR(view->alpha(), each.alpha, 1e-6);
        // The purse's middle on the stage: (800, 200) halved is (400, 100), plus 25 for half of
        // its 50 units.
        EXPECT_LT((view->parentBounds().centre() - Point{425, 125}).length(), 3);
    }
}

TEST_F(FlyAwayTest, WhatCannotFlyKeepsNobodyWaiting) {
    fly();
    EXPECT_EQ(told(), Log{"all"});

    addCoin("unseen")->shows = false;
    addCoin("homeless");
    fly();
    pass(2);
    EXPECT_EQ(told(), (Log{"homeless lands", "all"}));

    // It waits for its container, which ends without ever being shown.
    auto air = make<Container>();
    addCoin()->air = air.get();
    fly();
    EXPECT_EQ(told(), Log{});
    air = nullptr;
    EXPECT_EQ(told(), Log{"all"});
}

TEST_F(FlyAwayTest, AScreenThatClosesEndsItsFlightsOnceAndSilently) {
    addPurse("purse", {800, 0});
    addCoin("above");
    // This view lies inside the screen and ends with it at once, while the other lies on the stage
    // and ends in the next tick. Both land, but the purse gets nothing.
    addCoin("inside")->air = screen_.get();
    fly();
    pass(1);
    closeScreen();
    EXPECT_EQ(told(), Log{"inside lands"});
    pass(1. / 60);
    EXPECT_EQ(told(), (Log{"above lands", "all"}));
    EXPECT_EQ(stage_->numChildren(), 0);
    pass(3);
    EXPECT_EQ(told(), Log{});
    EXPECT_FALSE(ear_->heard.contains("fly_away_drop coins"));
}

TEST_F(FlyAwayTest, ATargetThatHasGoneGetsNothing) {
    // The reference keeps the purse in memory after its disposal, so a late delivery would show up
    // in the log.
    const Ref<Purse> purse = addPurse("purse", {800, 0});
    addCoin();
    fly();
    purse->removeFromParent(true);
    pass(2);
    EXPECT_EQ(told(), (Log{"coin lands", "all"}));
}

}  // namespace
}  // namespace module::display::flyaway
