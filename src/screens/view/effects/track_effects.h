#pragma once

#include <utility>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"
#include "screens/utils/geom/rectangle_fit_from_ratio.h"
#include "screens/utils/tween/animation.h"
#include "utils/package.h"

namespace view {

/// A small motion that recurs all over the game. Its user puts it on a clock and switches it on:
///
///     blinking_ = make<AlphaBlinkingAnimation>(background);
///     hold(make<SuspendedAnimatable>(clock_, blinking_));
///     blinking_->setEnabled(true);
class TrackEffect : public IAnimatable {
public:
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }
    /// Shows its first moment at once.
    void dropToStart();
    /// Plays it from the start, also when it is under way.
    void enableOnce();
    double duration() const { return track_->overallDuration(); }

    void advanceTime(double seconds) override;

protected:
    TrackEffect(DisplayObject* target, Ref<const ITrackAnimation> track)
        : target_(target), track_(std::move(track)) {}

    /// Most of them change the size.
    virtual void show(DisplayObject& target, double value) { target.setScale(value); }
    /// The time is beyond the end of the track, and not shown yet.
    virtual void overrun() {}

    double time_ = 0;

private:
    void showNow();

    const Weak<DisplayObject> target_;
    const Ref<const ITrackAnimation> track_;
    bool enabled_ = false;
};

/// One that begins anew each time it is over.
class CyclingEffect : public TrackEffect {
protected:
    using TrackEffect::TrackEffect;
    void overrun() override { time_ = 0; }
};

/// Fades nearly away and comes back: the background of a sale.
class AlphaBlinkingAnimation final : public CyclingEffect {
public:
    explicit AlphaBlinkingAnimation(DisplayObject* target);

private:
    void show(DisplayObject& target, double value) override { target.setAlpha(value); }
};

/// Breathes slowly: a price, a powerup on offer.
class CycleZoomAnimation final : public CyclingEffect {
public:
    explicit CycleZoomAnimation(DisplayObject* target);
};

/// Hops up from where it stands now, wobbles and comes down again: an icon that has news.
class AlarmAnimation final : public CyclingEffect {
public:
    explicit AlarmAnimation(DisplayObject* target);

private:
    void show(DisplayObject& target, double value) override;

    const Ref<const ITrackAnimation> wobble_;
};

/// Swells for a moment: a counter on which something has landed.
class FlyAwayTargetDropAnimation final : public TrackEffect {
public:
    explicit FlyAwayTargetDropAnimation(DisplayObject* target);
};

/// One half of the change of a number. Once it is released it leaves its target alone.
class RewardZoom : public TrackEffect, public ISuspended {
public:
    /// `done` is released when it is over, or cut short.
    void start(Ref<ISuspended> done);
    /// Cuts it short. It can be started again, which it can't once it is released.
    void stop();
    void release() override;
    void advanceTime(double seconds) override;

protected:
    using TrackEffect::TrackEffect;

private:
    void overrun() override { stop(); }
    void tellDone();

    Ref<ISuspended> done_;
    bool released_ = false;
};

/// The old number shrinks away.
class ZoomOffRewardAnimation final : public RewardZoom {
public:
    explicit ZoomOffRewardAnimation(DisplayObject* target);
};

/// The new number pops up.
class ZoomOnRewardAnimation final : public RewardZoom {
public:
    explicit ZoomOnRewardAnimation(DisplayObject* target);
};

/// A window drops in from above, a little too far, and leaves the same way.
class StartLogoFadeEffect final : public IRectangleFitFromRatio {
public:
    Rectangle apply(double width, double height, double ratio, bool) const override {
        return {0, height * (easing::easeOutBack(ratio) - 1), width, height};
    }
};

}  // namespace view
