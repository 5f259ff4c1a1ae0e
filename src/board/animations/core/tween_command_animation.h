#pragma once

#include "board/animations/core/animation.h"
#include "platform/display/tween.h"

namespace view::games {

/// Hands out tweens and takes them back: a board uses thousands of them. Tweens that were taken
/// have nothing to animate yet.
class ITweenPool : public virtual Object {
public:
    virtual Ref<Tween> getTween(Object* target, double seconds, Easing curve = easing::linear) = 0;
    virtual void releaseTween(Ref<Tween> tween) = 0;
};

/// One tween as an animation:
///
///     auto fade = make<TweenCommandAnimation>(light, 0.3, easing::linear, clock, pool);
///     fade->animate(Tween::Alpha, 0);
///     fade->start();
///
/// While it plays, its clock keeps it, and it keeps its target. `clock.removeTweens(target)`
/// doesn't reach it, so whoever waits for its end isn't forgotten.
class TweenCommandAnimation : public CommandAnimation, public IAnimatable {
public:
    /// A repeat count of 0 repeats until it is stopped; with `reverse` every second run goes
    /// backwards.
    TweenCommandAnimation(Ref<DisplayObject> target, double seconds, Easing curve, Ref<Clock> clock,
                          Ref<ITweenPool> pool, int repeatCount = 1, bool reverse = false);

    /// Aims it anew: what it shall animate must be said again. Needed before another start.
    void reset(Ref<DisplayObject> target, double seconds, Easing curve = easing::linear,
               int repeatCount = 1, bool reverse = false);
    TweenCommandAnimation& animate(Tween::Property property, double end);
    /// Called when it starts, before anything moves.
    TweenCommandAnimation& before(std::function<void()> action);

    void stop() override;
    void advanceTime(double seconds) override;

protected:
    void execute() override;
    /// The tween has run out and is back in its pool.
    virtual void onTweenComplete() { complete(); }
    DisplayObject& target() const { return *target_; }

private:
    void letGo();

    Ref<Clock> clock_;
    Ref<ITweenPool> pool_;
    Ref<DisplayObject> target_;
    Ref<Tween> tween_;
    std::function<void()> before_;
};

}  // namespace view::games
