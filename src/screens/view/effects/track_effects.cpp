/*
 * Plays a track of values over time on a scale, an alpha or a place. Each step adds to `time_`,
 * lets `overrun()` deal with a time past the end and only then shows the value. A cycling effect
 * goes back to 0 there, while a reward zoom switches itself off and releases its `done`. The
 * target is held weakly: once it is gone, time runs on and nothing is shown.
 */
#include "screens/view/effects/track_effects.h"

#include "screens/utils/tween/track.h"

namespace view {
namespace {

// Rests for 1 second, is 20 higher at 1.5, stays there until 2.3 and is back at 2.8.
Ref<const ITrackAnimation> hop(double y) {
    constexpr double height = 20;
    return track(
        y,
        {{1, y}, {0.5, y - height, easing::easeOut}, {0.8, y - height}, {0.5, y, easing::easeOut}});
}

}  // namespace

void TrackEffect::dropToStart() {
    time_ = 0;
    showNow();
}

void TrackEffect::enableOnce() {
    dropToStart();
    setEnabled(true);
}

void TrackEffect::advanceTime(double seconds) {
    if (!enabled_) return;
    time_ += seconds;
    if (time_ > duration()) overrun();
    showNow();
}

void TrackEffect::showNow() {
    if (target_) show(*target_, track_->getRatio(time_));
}

AlphaBlinkingAnimation::AlphaBlinkingAnimation(DisplayObject* target)
    : CyclingEffect(target, track(1, {{0.7, 0.1}, {0.7, 1}})) {}

CycleZoomAnimation::CycleZoomAnimation(DisplayObject* target)
    : CyclingEffect(target, track(1, {{1.5, 0.92}, {1.5, 1.05}, {0.5, 1}})) {}

// The wobble swings from 1.1 to 2.1 seconds, so it ends before the hop begins to come down.
AlarmAnimation::AlarmAnimation(DisplayObject* target)
    : CyclingEffect(target, hop(target->y())),
      wobble_(track(0, {{1.1, 0},
                        {0.3, -0.2, easing::easeIn},
                        {0.2, 0.1, easing::easeIn},
                        {0.2, -0.2, easing::easeIn},
                        {0.3, 0, easing::easeIn}})) {}

void AlarmAnimation::show(DisplayObject& target, double value) {
    target.setY(value);
    target.setRotation(wobble_->getRatio(time_));
}

FlyAwayTargetDropAnimation::FlyAwayTargetDropAnimation(DisplayObject* target)
    : TrackEffect(target, track(1, {{0.2, 1.5, easing::easeOut}, {0.2, 1, easing::easeOut}})) {}

void RewardZoom::start(Ref<ISuspended> done) {
    // A `done` still waiting from an earlier start is released first, so that it isn't lost when
    // the new one replaces it.
    tellDone();
    done_ = std::move(done);
    released_ ? tellDone() : enableOnce();
}

void RewardZoom::release() {
    released_ = true;
    tellDone();
}

void RewardZoom::advanceTime(double seconds) {
    if (!released_) TrackEffect::advanceTime(seconds);
}

void RewardZoom::stop() {
    setEnabled(false);
    tellDone();
}

void RewardZoom::tellDone() {
    // `done_` is emptied before the call, so a `done` that starts or stops this zoom again isn't
    // released twice.
    if (const Ref<ISuspended> done = std::exchange(done_, nullptr)) done->release();
}

ZoomOffRewardAnimation::ZoomOffRewardAnimation(DisplayObject* target)
    : RewardZoom(target, track(1, {{0.1, 1}, {0.3, 0, easing::easeInBack}})) {}

// The last 0.4 seconds only hold the full size, which puts off `done`.
ZoomOnRewardAnimation::ZoomOnRewardAnimation(DisplayObject* target)
    : RewardZoom(target, track(0, {{0.3, 1.5}, {0.3, 1}, {0.4, 1}})) {}

}  // namespace view
