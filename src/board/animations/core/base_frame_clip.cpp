/*
 * Plays a film on a clock: start() joins it, and advanceTime() leaves it and calls back when the
 * last frame is up. The periodic kind goes back on the clock after each run to time its rest.
 */
#include "board/animations/core/base_frame_clip.h"

namespace view::games {

BaseFrameClip::BaseFrameClip(Ref<Clock> clock, Frames textures, double fps)
    : FrameClip(std::move(textures), fps), clock_(std::move(clock)) {
    setLoop(false);
    setTouchable(false);
}

void BaseFrameClip::start(Completed onComplete) {
    onComplete_ = std::move(onComplete);
    play();
    clock_->add(this);
}

void BaseFrameClip::stop() {
    FrameClip::stop();
    clock_->remove(this);
}

void BaseFrameClip::release() {
    stop();
    onComplete_ = nullptr;
    removeFromParent();
    setScale(1);
    setAlpha(1);
    setVisible(true);
    setPosition(initialPosition_);
}

void BaseFrameClip::setInitialPosition(const Point& place) {
    initialPosition_ = place;
    setPosition(place);
}

void BaseFrameClip::advanceTime(double seconds) {
    const Ref<BaseFrameClip> self = this;  // the clock may be the last to hold it
    FrameClip::advanceTime(seconds);
    // Of 5 frames, number 4 ends the film. A looping one gets past this line only if it has no
    // frames.
    if ((loop() && numFrames() > 0) || currentFrame() < numFrames() - 1) return;
    clock_->remove(this);
    // Taken out before the call, so that the callback may start the film again with a new one.
    if (const Completed call = std::exchange(onComplete_, nullptr)) call(*this);
}

void PeriodicallyRepeatFrameClipAnimation::start(Completed onComplete) {
    if (!std::exchange(started_, true)) BaseFrameClip::start(std::move(onComplete));
}

void PeriodicallyRepeatFrameClipAnimation::stop() {
    started_ = false;
    sinceStart_ = 0;
    BaseFrameClip::stop();
}

void PeriodicallyRepeatFrameClipAnimation::advanceTime(double seconds) {
    BaseFrameClip::advanceTime(seconds);
    if (!started_) return;
    // The base class leaves the clock at the last frame; without this the rest would never end.
    clock().add(this);
    sinceStart_ += seconds;
    // A film that outlasts its period plays to its end before it starts over.
    if (sinceStart_ < playPeriod_ - SAME_MOMENT || playing()) return;
    sinceStart_ = 0;
    setCurrentFrame(0);
    preStartAction();
    play();
}

}  // namespace view::games
