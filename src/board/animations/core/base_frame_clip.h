#pragma once

#include "board/animations/core/animation.h"
#include "platform/display/frame_clip.h"

namespace view::games {

/// A film on the board: a burst, a sparkle, a flying coin. It is over as soon as its last frame
/// comes up, and stays there until somebody hides, stops or releases it. A film without pictures is
/// over with the next tick.
class BaseFrameClip : public FrameClip, public virtual IAnimation {
public:
    BaseFrameClip(Ref<Clock> clock, Frames textures, double fps = 12);

    void start(Completed onComplete = {}) override;
    /// Back to the first frame.
    void stop() override;
    bool executing() const override { return playing(); }

    /// Takes the film off the screen and sets it back to how it was at first.
    void release() override;
    /// Where it stands whenever it comes out of its pool.
    void setInitialPosition(const Point& place);

    void advanceTime(double seconds) override;

protected:
    Clock& clock() const { return *clock_; }

private:
    Ref<Clock> clock_;
    Completed onComplete_;
    Point initialPosition_;
};

/// Plays from time to time: once at its start, then after each period, and rests on its last frame
/// in between.
class PeriodicallyRepeatFrameClipAnimation : public BaseFrameClip {
public:
    PeriodicallyRepeatFrameClipAnimation(Ref<Clock> clock, Frames textures, double fps = 12)
        : BaseFrameClip(std::move(clock), std::move(textures), fps) {}

    void start(Completed onComplete = {}) override;
    void stop() override;
    /// True also while it rests.
    bool executing() const override { return started_; }
    void advanceTime(double seconds) override;

protected:
    /// The time from one start to the next.
    void setPlayPeriod(double seconds) { playPeriod_ = seconds; }
    /// Called when it is about to play once more.
    virtual void preStartAction() {}

private:
    double playPeriod_ = 5;
    double sinceStart_ = 0;
    bool started_ = false;
};

}  // namespace view::games
