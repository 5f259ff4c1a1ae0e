/*
 * Moves the parts of a window out, swaps the content and moves them in again. The constructor lays
 * down two lists of moves, each binding a track to one property of one part. play() starts the
 * leaving list; when its time is up, advanceTime() calls `change` and starts the coming list. Each
 * tick computes values from the elapsed time alone, so parts carry no state of their own.
 */
#include "home/view/location/change_location_animation.h"

#include "screens/utils/tween/track.h"

namespace view {
namespace {

// As long as the longest leaving track, the footer text's, which waits 0.4 and fades for 0.4. A
// longer one would be cut off by the change.
constexpr double LEAVING_SECONDS = 0.8;

void setAlpha(DisplayObject& object, double value) {
    object.setAlpha(value);
}
void setX(DisplayObject& object, double value) {
    object.setX(value);
}
void setY(DisplayObject& object, double value) {
    object.setY(value);
}
void setRotation(DisplayObject& object, double value) {
    object.setRotation(value);
}

/// A part of the window waits off its place, and then comes to it.
Ref<const IAnimation> arrival(double delay, double from, double seconds) {
    return track(from, {{delay, from}, {seconds, 0, easing::easeOut}});
}
Ref<const IAnimation> departure(double delay, double to, double seconds) {
    return track(0, {{delay, 0}, {seconds, to, easing::easeOut}});
}

}  // namespace

ChangeLocationAnimation::ChangeLocationAnimation(ui::locked_location_window& clip) {
    const Track fadeIn = track(0, {{0.2, 1, easing::easeOut}});
    coming_ = {{clip.bgPlace(), setAlpha, fadeIn},
               {clip.footerTextWrapper(), setAlpha, fadeIn},
               {clip.buttons(), setAlpha, fadeIn},
               {clip.resourcesPanel(), setAlpha, fadeIn},
               {clip.visitedBgPlace(), setAlpha, track(1, {{1, 0, easing::easeOut}})},
               {clip.unlockTitleWrapper(), setY, arrival(0.3, -500, 0.4)},
               {clip.buttons(), setY, arrival(0.3, -1400, 0.5)},
               {clip.leftImagePlace(), setX, arrival(0.3, -1000, 0.4)},
               {clip.rightImagePlace(), setX, arrival(0.3, 1000, 0.4)},
               {clip.leftButton(), setX, arrival(0.7, -200, 0.4)},
               {clip.rightButton(), setX, arrival(0.7, 200, 0.4)}};
    leaving_ = {
        {clip.footerTextWrapper(), setAlpha, track(1, {{0.4, 1}, {0.4, 0, easing::easeOut}})},
        {clip.unlockTitleWrapper(), setY, departure(0.2, -500, 0.3)},
        {clip.buttons(), setY, departure(0.3, -1400, 0.3)},
        {clip.leftImagePlace(), setX, departure(0.2, -1000, 0.3)},
        {clip.rightImagePlace(), setX, departure(0.2, 1000, 0.3)},
        {clip.leftButton(), setX, departure(0, -200, 0.2)},
        {clip.rightButton(), setX, departure(0, 200, 0.2)}};

    // What the place asks for tumbles in, each part in its own manner.
    const Track rise = track(500, {{0.3, 500}, {0.6, 0, easing::easeOutBack}});
    const Track fall = track(0, {{0.3, 0}, {0.3, 500, easing::easeIn}});
    const auto swing = make<OneTimeAnimation>();
    swing->add(0.3, make<ConstValueAnimation>(0));
    swing->add(0.3, make<EasingAnimation>(0.2, -0.2));
    swing->add(0.3, make<EasingAnimation>(-0.2, 0));
    const struct {
        DisplayObject* object;
        double coming, height, turn, leaving;
    } parts[] = {
        {clip.ui_planet_icon_lvl(), 1.4, 1, 1, 1.6},    {clip.levelTextWrapper(), 1.3, 2, -2, 1.5},
        {clip.ui_planet_icon_energy(), 1.5, 5, 1, 1.4}, {clip.energyTextWrapper(), 1.6, 5, -1, 1.3},
        {clip.ui_planet_icon_coin(), 1.2, 4, -2, 1.2},  {clip.coinsTextWrapper(), 1.1, 1, 1, 1.1}};
    // Speed divides the times of a track and factor multiplies its values. The energy icon, with
    // 1.5 and 5, waits at 2500 for 0.2 seconds and arrives at 0.6. Its swing is equally long and
    // equally fast, so both end together. Leaving has no factor, so all six parts fall by 500.
    for (const auto& each : parts) {
        coming_.push_back({each.object, setY, rise, each.coming, each.height});
        coming_.push_back({each.object, setRotation, swing, each.coming, each.turn});
        leaving_.push_back({each.object, setY, fall, each.leaving});
    }
}

void ChangeLocationAnimation::play(std::function<void()> change) {
    change_ = std::move(change);
    left_ = 0;
}

void ChangeLocationAnimation::advanceTime(double seconds) {
    // `come_` never returns below 0, so after the first change the coming moves are applied on
    // every tick. The leaving ones must follow them to win for the parts that both lists move.
    if (come_ >= 0) apply(coming_, come_ += seconds);
    if (left_ < 0) return;
    apply(leaving_, left_ += seconds);
    if (left_ < LEAVING_SECONDS) return;
    // The times and the field are settled before the call, so a play() from inside `change` isn't
    // overwritten.
    left_ = -1;
    come_ = 0;
    std::exchange(change_, nullptr)();
    // Puts the parts at their starting points within the same tick, or the new content would show
    // in its final place first.
    apply(coming_, come_);
}

void ChangeLocationAnimation::apply(const Moves& moves, double seconds) {
    for (const Move& each : moves) {
        each.set(*each.object, each.track->getRatio(seconds * each.speed) * each.factor);
    }
}

}  // namespace view
