/*
 * Checks effects that change a display object along a fixed course of time. A table reads one
 * property of a fresh icon after so many seconds. The other test follows the reward zoom's
 * callback through a normal end, a restart, a stop and a release.
 */
#include "screens/view/effects/track_effects.h"

#include <gtest/gtest.h>

#include "utils/workflow/suspended.h"

namespace view {
namespace {

// Gives the constructors one signature, so that the table below can hold different classes as
// plain function pointers.
template <class Effect>
Ref<TrackEffect> effectOn(DisplayObject* target) {
    return make<Effect>(target);
}

TEST(TrackEffect, ShowsItsValueAtEachMoment) {
    using T = DisplayObject;
    const struct {
        Ref<TrackEffect> (*create)(DisplayObject*);
        double seconds;
        double (T::*read)() const;
        double value;
    } cases[] = {
        {effectOn<AlphaBlinkingAnimation>, 0.7, &T::alpha, 0.1},
        {effectOn<AlphaBlinkingAnimation>, 1.5, &T::alpha, 1},
        {effectOn<CycleZoomAnimation>, 1.5, &T::scale, 0.92},
        {effectOn<CycleZoomAnimation>, 3, &T::scale, 1.05},
        {effectOn<AlarmAnimation>, 2, &T::y, 80},
        {effectOn<AlarmAnimation>, 1.4, &T::rotation, -0.2},
        {effectOn<AlarmAnimation>, 2.2, &T::rotation, 0},
        {effectOn<FlyAwayTargetDropAnimation>, 0.2, &T::scale, 1.5},
        {effectOn<FlyAwayTargetDropAnimation>, 0.6, &T::scale, 1},
        {effectOn<ZoomOffRewardAnimation>, 0.5, &T::scale, 0},
        {effectOn<ZoomOnRewardAnimation>, 0.15, &T::scale, 0.75},
    };
    for (const auto& each : cases) {
        const auto icon = make<Container>();
        icon->setY(100);
        const Ref<TrackEffect> effect = each.create(icon.get());
        // Time that passes while the effect is off must not count: otherwise the first case would
        // be read at 1 second instead of 0.7.
        effect->advanceTime(0.3);  // it is off
        effect->setEnabled(true);
        effect->advanceTime(each.seconds);
        EXPECT_NEAR((*icon.*each.read)(), each.value, 1e-9) << "case " << &each - cases;
    }
}

TEST(RewardZoom, TellsOnceThatItIsOverOrCutShort) {
    int told = 0;
    // Each call makes a new callback on the same counter, so the count says how many starts have
    // been answered.
    const auto done = [&] { return make<SuspendedWithCallback>([&] { ++told; }); };
    const auto number = make<Container>();
    const auto zoom = make<ZoomOnRewardAnimation>(number.get());
    zoom->start(done());
    EXPECT_EQ(number->scale(), 0);
    zoom->advanceTime(1);
    EXPECT_EQ(told, 0);
    zoom->advanceTime(0.01);
    EXPECT_EQ(told, 1);

    zoom->start(done());
    // The second start cuts the first one short, which is told at once; its own callback is still
    // due until stop().
    zoom->start(done());
    EXPECT_EQ(told, 2);
    zoom->stop();
    EXPECT_EQ(told, 3);
    zoom->start(done());
    zoom->advanceTime(0.1);
    EXPECT_GT(number->scale(), 0) << "it can come back";
    zoom->release();
    EXPECT_EQ(told, 4);
    number->setScale(7);
    // After release() a start is still answered, so nobody waits for ever, but the scale is left
    // alone.
    zoom->start(done());
    zoom->advanceTime(0.1);
    EXPECT_EQ(told, 5);
    EXPECT_EQ(number->scale(), 7);
}

}  // namespace
}  // namespace view
