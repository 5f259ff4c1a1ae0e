/*
 * Checks values that change over time: tracks that join segments, an act that passes several
 * numbers to one callback in the ticks of a clock, and a value that glides between two ends. Time
 * is moved by hand, so the expected numbers are exact shares of the durations.
 */
#include "screens/utils/tween/animation.h"

#include <gtest/gtest.h>

#include "screens/utils/tween/act.h"
#include "screens/utils/tween/smooth_value.h"

namespace utils {
namespace {

struct Owner final : virtual Object {};

TEST(TrackAnimation, PlaysOneSegmentAfterAnother) {
    CycleAnimation cycle;
    OneTimeAnimation once, ratio(true);
    for (ITrackAnimation* track : std::initializer_list<ITrackAnimation*>{&cycle, &once, &ratio}) {
        track->add(0.3, make<ConstValueAnimation>(0))->add(0.3, make<EasingAnimation>(0.0, 1.1));
        EXPECT_DOUBLE_EQ(track->overallDuration(), 0.6);
    }
    // The tracks differ at -1, where the cycle gives its first value and the one-time track its
    // last. 0.45 s is half of the second segment, hence 0.55, and past the end both hold 1.1.
    const struct {
        double seconds, cycle, once;
    } cases[] = {{-1, 0, 1.1},       {0.2, 0, 0},     {0.3, 0, 0},
                 {0.45, 0.55, 0.55}, {0.6, 1.1, 1.1}, {5, 1.1, 1.1}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.seconds);
        EXPECT_NEAR(cycle.getRatio(each.seconds), each.cycle, 1e-9);
        EXPECT_NEAR(once.getRatio(each.seconds), each.once, 1e-9);
    }
    // Built with true, the track takes a share of its whole length: 0.75 of 0.6 s is 0.45 s.
    EXPECT_NEAR(ratio.getRatio(0.75), 0.55, 1e-9);
}

TEST(Act, AppliesItsNumbersInEachTickAndEndsOnce) {
    const auto clock = make<Clock>();
    const auto owner = make<Owner>();
    std::vector<double> applied;
    int completed = 0;
    const auto act = ActFactory()
                         .add(make<EasingAnimation>(0.0, 1.0))
                         .add(make<EasingAnimation>(10.0, 20.0))
                         .play(1.6, clock);
    act->onApply(owner.get(),
                 [&](double x, double y) {
                     EXPECT_DOUBLE_EQ(y, 10 + 10 * x);
                     applied.push_back(x);
                 })
        ->onComplete(owner.get(), [&] { ++completed; });
    for (int i = 0; i < 6; ++i) clock->advanceTime(0.5);
    // 0.5 of 1.6 s is 0.3125. The fourth tick passes the end and is cut to 1, and the last two
    // ticks apply nothing.
    EXPECT_EQ(applied, (std::vector<double>{0.3125, 0.625, 0.9375, 1}));
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(clock->contains(act.get()));
    // A handler added after the end is called at once.
    act->onComplete(owner.get(), [&] { ++completed; });
    EXPECT_EQ(completed, 2);

    int ticks = 0;
    ActFactory()
        .add(make<ConstValueAnimation>(7))
        .play(0, clock)
        ->onApply(nullptr, [&](double value) { ticks += static_cast<int>(value); });
    clock->advanceTime(0);
    clock->advanceTime(0.1);
    // The sum shows a single call, although the clock ticked twice: an act without duration still
    // delivers its value once.
    EXPECT_EQ(ticks, 7);
}

TEST(SmoothValue, GoesBackFromWhereItStands) {
    SmoothValue value(false, 0.3, 0, 100);
    value.setActive(true);
    EXPECT_TRUE(value.advanceTime(1));  // the first tick doesn't count
    EXPECT_EQ(value.position(), 0);
    EXPECT_TRUE(value.advanceTime(0.15));
    EXPECT_DOUBLE_EQ(value.position(), 50);
    EXPECT_EQ(value.state(), SmoothValueState::TRANSITION);
    // The way back starts at 50, and its first tick is left out as well, so the 0.1 s below moves
    // nothing. The next 0.15 s, half of the full time, covers the remaining half.
    value.setActive(false);
    EXPECT_TRUE(value.advanceTime(0.1));
    EXPECT_DOUBLE_EQ(value.position(), 50);
    EXPECT_TRUE(value.advanceTime(0.15));
    EXPECT_EQ(value.position(), 0);
    EXPECT_EQ(value.state(), SmoothValueState::NOT_ACTIVE);
    // The result is true up to the tick that arrives and false at rest; a jump arrives without any
    // tick.
    EXPECT_FALSE(value.advanceTime(0.1));
    value.jumpTo(true);
    EXPECT_EQ(value.position(), 100);
    EXPECT_FALSE(value.advanceTime(0.1));
}

}  // namespace
}  // namespace utils
