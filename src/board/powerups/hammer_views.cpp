/*
 * Builds the motions of the two hammers, which the base manager plays on its shared clip_.
 * Choosing the tab asks for getSelectAnimation(), and putting the booster down for
 * getUnselectAnimation(). A strike asks for getFlyAnimation(), and once that has ended for
 * getReturnAnimation(), which must leave the tab ready for its usual icon. The super hammer
 * supplies only the last two.
 */
#include "board/powerups/hammer_views.h"

#include <cmath>
#include <numbers>

#include "board/animations/blast_effects.h"
#include "board/animations/show_animations.h"
#include "board/animations/with_line_animation.h"
#include "board/field/game_gui_resource_manager.h"
#include "board/powerups/powerup_view.h"
#include "match3/notify/match3_signals.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

/// Drifts from one place near its home to the next, until it is stopped.
class HammerSelectAnimation final : public CommandAnimation, public IAnimatable {
public:
    HammerSelectAnimation(IAnimationFactory& factory, Ref<DisplayObject> clip)
        : factory_(factory), clip_(std::move(clip)) {}

    // The current drift runs as an animation of its own, so it is stopped too; otherwise it would
    // go on pulling the clip against whatever moves it next. It is null if the stop comes before
    // the first drift.
    void stop() override {
        CommandAnimation::stop();
        if (wobble_) wobble_->stop();
        factory_.clock().remove(this);
    }

    // The first drift begins after 0.1 s, and each later one 0.75 to 0.85 s after the last. A
    // drift takes 0.7 s, so it is over before the next starts and two never move the clip at once.
    void advanceTime(double seconds) override {
        wait_ -= seconds;
        if (wait_ > SAME_MOMENT) return;
        wait_ = std::lerp(0.75, 0.85, factory_.random().next());
        wobble_ =
            factory_.getParallelAnimation({drift(Tween::X, clip_->pivotX(), easing::linear),
                                           drift(Tween::Y, clip_->pivotY(), easing::easeOutBack)});
        wobble_->start();
    }

private:
    static constexpr double REACH = 10;

    void execute() override { factory_.clock().add(this); }

    // The goal is measured from home and not from where the clip is now, so the random steps can't
    // add up and carry it away. With a home of 110, each drift ends between 100 and 120.
    Ref<ICommand> drift(Tween::Property axis, double home, Easing curve) const {
        return &factory_.getTweenAnimation(clip_, 0.7, std::move(curve))
                    ->animate(axis, home + std::lerp(-REACH, REACH, factory_.random().next()));
    }

    IAnimationFactory& factory_;
    Ref<DisplayObject> clip_;
    Ref<IAnimation> wobble_;
    double wait_ = 0.1;
};

/// Lightning along the row and the column, and a ring of light where they meet.
class SuperHammerActivateAnimation final : public ParallelAnimation {
public:
    SuperHammerActivateAnimation(IAnimationFactory& factory, Container& layer, const Point& place)
        : ParallelAnimation(&factory.clock()),
          lines_(make<WithLineAnimation>(factory, layer)),
          wave_(BlowWaveAnimation::getWave(factory)) {
        // The place is given in the layer's coordinates. The wave is a child of the layer and
        // takes it as it is, while the lines want it converted to global ones.
        lines_->addCross(layer.localToGlobal(place));
        wave_->setPosition(place);
        layer.addChild(wave_);
        addAnimation(lines_);
        addAnimation(make<BlowWaveAnimation>(wave_, 1, false, factory, 0.3, easing::easeOut));
    }

    void init() override {
        completeSignal.addOnce(this, [this] {
            lines_->release();
            wave_->release();
        });
    }

private:
    Ref<WithLineAnimation> lines_;
    Ref<BoardImage> wave_;
};

}  // namespace

// ---- The hammer.

Ref<IAnimation> HammerViewAnimationManager::glideTo(const Point& place, double seconds) {
    return &factory_.getTweenAnimation(clip_, seconds)
                ->animate(Tween::X, place.x)
                .animate(Tween::Y, place.y);
}

Ref<IAnimation> HammerViewAnimationManager::getSelectAnimation() {
    return make<HammerSelectAnimation>(factory_, clip_);
}

Ref<IAnimation> HammerViewAnimationManager::getUnselectAnimation() {
    return glideTo(figure_.pivot, 0.2);
}

// X starts slowly and Y starts fast, which bends the path into an arc. The clip arrives turned by
// 60 degrees, and getReturnAnimation() has to undo that.
Ref<IAnimation> HammerViewAnimationManager::getFlyAnimation(const Point& target, double seconds) {
    return factory_.getParallelAnimation(
        {&factory_.getTweenAnimation(clip_, seconds, easing::easeIn)->animate(Tween::X, target.x),
         &factory_.getTweenAnimation(clip_, seconds, easing::easeOut)
              ->animate(Tween::Y, target.y)
              .animate(Tween::Rotation, std::numbers::pi / 3)});
}

Ref<IAnimation> HammerViewAnimationManager::getReturnAnimation(const Point&) {
    clip_->setRotation(0);
    // Worked out in the tab's coordinates, then converted, because the clip still lies in the sky
    // layer. A clip 200 wide and 100 high starts at x = -100 and y = 45 + 200 = 245.
    const Point outside{-clip_->width() / 2, figure_.pivot.y + 2 * clip_->height()};
    clip_->setPosition(getTargetContainerPosition(sky(), outside, home()));
    const Ref<SerialAnimation> back = factory_.getSerialAnimation(
        {glideTo(getTargetContainerPosition(sky(), figure_.pivot, home()), 1.5)});
    // Does nothing but keep the series going for 0.3 s after the landing, so that the clip rests
    // in place before the base manager swaps it for the icon.
    back->addAnimation(make<HandledCommand>([] {}), 0.3);
    return back;
}

// ---- The super hammer.

Ref<IAnimation> SuperHammerViewAnimationManager::getFlyAnimation(const Point& target,
                                                                 double seconds) {
    // The scale tween takes half the time and runs twice, the second time backwards: in a flight
    // of 0.6 s the hammer grows for 0.3 s and shrinks back for 0.3 s.
    return factory_.getParallelAnimation(
        {&factory_.getTweenAnimation(clip_, seconds)->animate(Tween::X, target.x),
         &factory_.getTweenAnimation(clip_, seconds, easing::easeOut)->animate(Tween::Y, target.y),
         &factory_.getTweenAnimation(clip_, seconds / 2, easing::linear, 2, true)
              ->animate(Tween::Scale, 1.75)});
}

Ref<IAnimation> SuperHammerViewAnimationManager::getReturnAnimation(const Point& target) {
    clip_->release();
    const auto blow = make<SuperHammerActivateAnimation>(factory_, sky(), target);
    // Sent while the animation is being built. That is already the moment of impact, since the
    // base manager asks for the return only when the flight has ended.
    factory_.signals().get<NtfGameFieldBlowShakeRequest>().call(2);

    const Ref<BoardImage> icon =
        factory_.resourceManager().getImage(tab_.viewType().powerupIconKey, false);
    icon->setPivot(figure_.pivot.x, figure_.pivot.y);
    icon->setPosition(figure_.pivot);
    home().addChild(icon);
    return factory_.getSerialAnimation({blow,
                                        make<ShowWithExpandConstrictAnimation>(icon, factory_),
                                        make<HandledCommand>([icon] { icon->release(); })});
}

}  // namespace view::games
