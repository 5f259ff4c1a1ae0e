/*
 * Each constructor lists the properties to change and, save for the fading away, puts the object
 * in its starting look at once, so the screen changes before the animation starts. The overrides
 * of execute() do what has to wait for the start and then hand over to the base class. A bounce
 * after an arrival is played through the factory, apart from the command that asked for it.
 */
#include "board/animations/show_animations.h"

namespace view::games {
namespace {

// Growth begins and shrinking ends at a tenth of full size.
constexpr double TINY = 0.1;

}  // namespace

ShowCommand::ShowCommand(IAnimationFactory& factory, Ref<DisplayObject> object, double seconds,
                         bool scale, bool fade)
    : TweenCommandAnimation(std::move(object), seconds, easing::linear, &factory.clock(),
                            &factory) {
    // The two flags are independent. With neither, no property is tweened and the start merely
    // makes the object visible.
    if (fade) {
        target().setAlpha(0);
        animate(Tween::Alpha, 1);
    }
    if (scale) {
        target().setScale(TINY);
        animate(Tween::Scale, 1);
    }
}

void ShowCommand::execute() {
    target().setVisible(true);
    TweenCommandAnimation::execute();
}

// With the default values the scale goes from 0.1 to 1.4 in 0.4 seconds and back to 1 in 0.1. The
// object's visible flag is left alone, so a hidden object has to be shown by the caller, for
// instance in `preStart`.
ShowWithExpandConstrictAnimation::ShowWithExpandConstrictAnimation(
    const Ref<DisplayObject>& object, IAnimationFactory& factory, double peakScale,
    double expandSeconds, double constrictSeconds, std::function<void()> preStart)
    : SerialAnimation(&factory.clock()) {
    object->setAlpha(0);
    object->setScale(TINY);
    addAnimation(&factory.getTweenAnimation(object, expandSeconds)
                      ->animate(Tween::Alpha, 1)
                      .animate(Tween::Scale, peakScale)
                      .before(std::move(preStart)));
    addAnimation(&factory.getTweenAnimation(object, constrictSeconds)->animate(Tween::Scale, 1));
}

MoveAndShowCommand::MoveAndShowCommand(IAnimationFactory& factory, Ref<DisplayObject> object,
                                       const Point& to, double seconds, bool bounce)
    : TweenCommandAnimation(std::move(object), seconds, easing::linear, &factory.clock(), &factory),
      factory_(factory),
      to_(to),
      bounce_(bounce) {
    target().setAlpha(0);
    target().setVisible(true);
    animate(Tween::X, to.x).animate(Tween::Y, to.y).animate(Tween::Alpha, 1);
}

void MoveAndShowCommand::execute() {
    // Read at the start, as the object may have been moved since this was made, and before the
    // base class sets it in motion. The bounce needs it.
    from_ = {target().x(), target().y()};
    TweenCommandAnimation::execute();
}

void MoveAndShowCommand::onTweenComplete() {
    if (bounce_) {
        const auto move = [this](const Point& to, double seconds, Easing curve) {
            const auto tween = factory_.getTweenAnimation(&target(), seconds, std::move(curve));
            tween->animate(Tween::X, to.x).animate(Tween::Y, to.y);
            return tween;
        };
        // Jumps back a fifth of the way, then drops into place. Coming from x = 0 to x = 100, it
        // goes to 80 in 0.01 seconds and bounces back to 100 in half a second. As the effect
        // belongs to the factory, complete() follows at once.
        factory_.playEffect(target(), factory_.getSerialAnimation(
                                          {move(to_ + (from_ - to_) * 0.2, 0.01, easing::easeOut),
                                           move(to_, 0.5, easing::easeOutBounce)}));
    }
    complete();
}

FitterDestroyCommand::FitterDestroyCommand(IAnimationFactory& factory, Ref<DisplayObject> object,
                                           double seconds, bool shrink)
    : TweenCommandAnimation(std::move(object), seconds, easing::linear, &factory.clock(), &factory),
      factory_(factory) {
    animate(Tween::Alpha, 0);
    if (shrink) animate(Tween::Scale, TINY);
}

void FitterDestroyCommand::execute() {
    // An effect that still plays on the object, such as the bounce of MoveAndShowCommand, would
    // compete with the tweens that start here.
    factory_.stopEffect(target());
    TweenCommandAnimation::execute();
}

}  // namespace view::games
