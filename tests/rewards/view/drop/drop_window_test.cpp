/*
 * Checks the window that shows won things one by one and lets them fly to their places. Rewards
 * are given to the drop service, taps move the window on, and the tests compare what was seen with
 * what was paid. What the tests guard throughout is that a reward is paid once, whether the window
 * runs to its end, is taken away, or the game stops halfway. Counted rewards, which only raise a
 * number, stand in where the kind of reward doesn't matter.
 */
#include "platform/system/application.h"
#include "rewards/model/drop/drop_events.h"
#include "rewards/rewards_test.h"
#include "rewards/view/drop/drop_effect_view.h"
#include "screens/model/displayImage/image_container.h"
#include "screens/model/displayImage/no_image.h"
#include "screens/view/windows/settings/settings.h"
#include "services/model/variables/variables.h"

namespace view::drop {
namespace {

using namespace model::drop;
using model::displayImage::NoImage;

class DropWindowTest : public RewardsTest {
protected:
    void SetUp() override {
        RewardsTest::SetUp();
        wait(3);
        // Names are written down as each reward is viewed, which may be well before it is paid.
        injector().get<NtfDropItemViewed>()->add(why_.get(), [this](IDropViewedResult& viewed) {
            seen_.push_back(viewed.dropInfo()->dropName());
        });
    }
    void touch() {
        const Point place = Point{stage().width(), stage().height()} * 0.4;
        // The finger moves a little between touch and release, and this must still count as a tap.
        stage().touchBegan(1, place);
        stage().touchEnded(1, place + Point{3, 2});
    }
    void next(double seconds = 0.6) {
        touch();
        wait(seconds);
    }
    bool open() const { return !windows().selectWindows<DropEffectView>().empty(); }
    // Such a reward does nothing but raise the counter when it is paid, so a missing or a double
    // payment shows at once.
    Info counted(const std::string& name, int priority = 0, Ref<IImage> image = NoImage::INSTANCE) {
        return make<DropSourceInfo>(
            image, name, true, "nowhere", [this](const EventContext&) { ++paid_; }, priority);
    }

    Lines seen_;
    int paid_ = 0;
};

TEST_F(DropWindowTest, EachRewardIsPaidAsItLandsAndNothingStaysBehind) {
    const auto feast = [&] {
        const int before = nuts().amount();
        const auto handle = drops().displayDropWindow(why_, {nutsReward(1), nutsReward(10)});
        Value landed;
        handle->dropEffectComplete()->handle(
            why_.get(), [&](auto&&, auto&&) { landed = nuts().amount() - before; });
        wait(1);
        // Closing only moves on to the second reward, so the window must still be open afterwards.
        windows().topWindow()->close();
        EXPECT_TRUE(open());
        next();
        press(Key::Back);
        wait(3);
        EXPECT_EQ(landed, Value(11));
        EXPECT_FALSE(windows().hasWindows()->triggerValue());
    };
    feast();
    // The first feast comes before the count, so that things created once and kept don't look like
    // a leak.
    const auto living = Object::living();
    feast();
    EXPECT_EQ(Object::living(), living);

    drops().displayDropWindow(why_, {nutsReward(1), nutsReward(10)});
    wait(1);
    next();
    touch();
    std::vector<int> amounts;
    // The two feasts brought 11 each to the first 100, so 122 is the starting point here.
    for (int tick = 0; tick < 180; ++tick, wait(1.0 / 60)) amounts.push_back(nuts().amount() - 122);
    amounts.erase(std::unique(amounts.begin(), amounts.end()), amounts.end());
    // The 10 lands before the 1, though it was given second, and each is added only on landing.
    EXPECT_EQ(amounts, (std::vector{0, 10, 11}));
}

TEST_F(DropWindowTest, WheneverTheGameEndsTheRewardIsThereOnce) {
    // The steps build on each other: a case runs all of them up to its own and then ends the game,
    // so each case stops it one moment later.
    const std::function<void()> steps[] = {
        [] {},               // just won
        [&] { wait(1); },    // the first is shown
        [&] { next(); },     // the second
        [&] { next(0.2); },  // both fly
        [&] {                // one has landed
            const int before = nuts().amount();
            for (int i = 0; i < 200 && nuts().amount() == before; ++i) wait(1.0 / 60);
        },
        [&] { wait(2); },
    };
    int wins = 0;
    for (const bool crash : {true, false}) {
        for (size_t last = 0; last < std::size(steps); ++last) {
            SCOPED_TRACE(std::to_string(last) + (crash ? " killed" : " closed"));
            drops().displayDrop(nullptr, {itemReward("powerup_bomb"), nutsReward(30)});
            for (size_t step = 0; step <= last; ++step) steps[step]();
            // The bomb is there before the end only when all steps have run. At the step before,
            // just the nuts have landed. The counter goes up inside this line, so the checks below
            // already expect the new win.
            EXPECT_EQ(amountOf("powerup_bomb") - wins++, last == 5);
            crash ? crashAndStart() : comeBackAfter(0);
            wait(3);
            EXPECT_EQ(amountOf("powerup_bomb"), wins);
            EXPECT_EQ(nuts().amount(), 100 + 30 * wins);
            EXPECT_FALSE(open());
        }
    }
}

TEST_F(DropWindowTest, WhatCannotBeWrittenDownIsPaidWhenThePlayerLooksAway) {
    drops().displayDrop(nullptr, {counted("a")});
    wait(1);
    EXPECT_EQ(paid_, 0);
    // A counted reward has only a function to pay it, which can't be saved for the next start, so
    // it is paid as soon as the application goes to the background. Coming back and finishing the
    // window must not pay it again.
    application_->setActive(false);
    EXPECT_EQ(paid_, 1);
    application_->setActive(true);
    next(3);
    EXPECT_FALSE(open());
    EXPECT_EQ(paid_, 1);
}

TEST_F(DropWindowTest, AClaimThatNobodyKnowsDoesNotKeepTheOthersBack) {
    // Claims of an unknown item or kind, and one that isn't an object at all, surround a valid one
    // for 5 coins.
    injector()
        .get<model::variables::IVariables>("drop_owed")
        ->writeString("claims", R"([{"kind":"item","name":"gone","amount":1}, 7, {"kind":"what"},
                      {"kind":"coins","name":"common","amount":5,"context":"quest"}])");
    comeBackAfter(0);
    // The second restart shows that the claim was removed once it had been paid.
    comeBackAfter(0);
    EXPECT_EQ(nuts().amount(), 105);
}

TEST_F(DropWindowTest, DropsWaitForAFreeHomeAndShareOneWindow) {
    const auto settings = injector().get<ISettingsWindow>()->display();
    drops().displayDrop(nullptr, {counted("page", 10), counted("a")});
    drops().displayDrop(nullptr, {counted("b")});
    wait(1);
    EXPECT_FALSE(open());
    settings->release();
    wait(2);
    // This comes while the window is open, so it is shown last in spite of its lower priority.
    // Those that waited together are sorted: 0 before 10, and equal ones in the order they came.
    drops().displayDrop(nullptr, {counted("late", -1)});
    for (int i = 0; i < 3; ++i) next();
    EXPECT_EQ(seen_, (Lines{"a", "b", "page", "late"}));
    next(0.1);
    drops().displayDrop(nullptr, {counted("next")});
    wait(4);
    // The first four have been paid. The fifth came while they were flying and has been seen, but
    // nobody has tapped it away yet.
    EXPECT_EQ(paid_, 4);
    EXPECT_EQ(seen_.back(), "next");
}

TEST_F(DropWindowTest, TheStoryCanKeepTheWindowOnAReward) {
    Ref<ISubscriptional> hold;
    const auto event = injector().get<model::events::IGameEventSignal>("DropViewed");
    event->add(why_.get(), [&](const model::events::EventArguments& arguments) {
        // Only the first reward is held; the second must pass without a new hold.
        if (arguments[0] != Value("a")) return;
        hold = injector().get<ISubscriptional>();
        hold->subscribe({});
    });
    drops().displayDrop(nullptr, {counted("a"), counted("b")});
    wait(1);
    next();
    press(Key::Back);
    EXPECT_EQ(seen_, Lines{"a"});
    // The tap and the key pressed during the hold aren't lost: letting go is enough to bring the
    // second reward.
    hold->unsubscribe({});
    EXPECT_EQ(seen_, (Lines{"a", "b"}));
}

TEST_F(DropWindowTest, APictureThatNeverLoadsDoesNotHoldIt) {
    using namespace model::displayImage;
    // This handle never reports that its picture is there.
    struct Loading final : ImageHandle {
        explicit Loading(Container* place) : ImageHandle(place) {}
    };
    struct Endless final : TransientImage {
        Ref<IImageHandle> display(Container* place) override { return make<Loading>(place); }
    };
    drops().displayDropWindow(why_, {counted("slow", 0, make<Endless>())});
    wait(1);
    next();
    // The first tap comes too early to count as seen. After a little more time the window goes on
    // without the picture, and the reward is still paid.
    EXPECT_EQ(seen_, Lines{});
    wait(1);
    next(3);
    EXPECT_FALSE(open());
    EXPECT_EQ(paid_, 1);
}

TEST_F(DropWindowTest, AWindowThatIsTakenAwayPaysAllTheSame) {
    drops().displayDropWindow(why_, {counted("a"), counted("b")});
    wait(1);
    // The window is removed from outside, without a tap and with the second reward not yet shown.
    // Both must be paid.
    windows().drop(*windows().topWindow());
    wait(1);
    EXPECT_EQ(paid_, 2);
}

}  // namespace
}  // namespace view::drop
