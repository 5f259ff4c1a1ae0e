/*
 * Takes a ladybug from sleep through waking to flight, with a film for each state, and makes the
 * destroyed ones leave together. Waking up suspends a trigger of the factory, shared under one
 * key, and a destroying hit waits on that trigger, so no bug takes off while another is still
 * waking. The flight then moves the bug into the top layer and tweens it off the screen.
 */
#include "board/components/creatures/ladybug_view.h"

#include "board/animations/animation_factory.h"
#include "screens/utils/display/change_container.h"
#include "utils/trigger/on_triggered.h"

namespace view::games {
namespace {

constexpr double FLIGHT_TIME = 1.3;
constexpr double FLIGHT_SCALE = 1.7;
/// How far it strays to one side, at the most, in cells.
constexpr double STRAY = 3;

/// Towards the player, and then out over the top of the screen, faster and faster.
class LadybugFlyAnimation final : public ParallelAnimation {
public:
    // Building the animation already changes the view's state and moves the bug to another layer,
    // so it must not be built before the bug is to leave.
    LadybugFlyAnimation(LadybugView& view, IAnimationFactory& factory)
        : ParallelAnimation(&factory.clock()) {
        view.setState(LadybugState::DESTROYED);
        const Ref<DisplayObject> bug = view.displayObject();
        Container& sky = *factory.layers().screenTop;
        const Point from = changeContainer(bug, sky);

        const double cell = factory.resourceManager().cellWidth();
        // Turns a random number between 0 and 1 into -3 to 3 cells: 0.75 gives 0.5 * 3 = 1.5
        // cells.
        const double stray = (2 * factory.random().next() - 1) * STRAY * cell;
        // Lies 1.7 cells above the top of the stage, which leaves room for the bug at its full
        // scale.
        const double top = sky.globalToLocal({}).y - FLIGHT_SCALE * cell;
        const auto add = [&](Tween::Property property, double end, double share, Easing curve) {
            addAnimation(&factory.getTweenAnimation(bug, share * FLIGHT_TIME, std::move(curve))
                              ->animate(property, end));
        };
        add(Tween::Scale, FLIGHT_SCALE, 0.4, easing::easeOutBack);
        // The angle from straight up to the point where it leaves: no stray gives 0, a stray as
        // long as the climb gives a quarter of pi. Scale and turn take 0.4 * 1.3 = 0.52 seconds,
        // the path all 1.3.
        add(Tween::Rotation, std::atan2(stray, from.y - top), 0.4, easing::easeOut);
        add(Tween::X, from.x + stray, 1, [](double t) { return t * t; });
        add(Tween::Y, top, 1, easing::easeIn);
    }
};

}  // namespace

void LadybugView::createImage(bool centred) {
    // Added before the bug, so that it lies underneath.
    stand_ = resources().getComponentImage("ladybug_stand", centred);
    addChild(stand_);
    TouchableGameComponentView::createImage(centred);
    if (!animationFactory()) return;
    bug_ = addCentredContainer();
    putInto(*bug_, image());
    // A bug at level 0 is awake from the start. Its state is set directly, as setState() would
    // play the waking film and suspend the trigger.
    if (component().level() > 0) return;
    state_ = LadybugState::ACTIVATED;
    sit();
}

void LadybugView::setState(LadybugState state) {
    if (std::exchange(state_, state) == state) return;
    if (state == LadybugState::ACTIVATED) wakeUp();
    if (state == LadybugState::DESTROYED) takeOff();
}

void LadybugView::wakeUp() {
    wakingUp_ = animationFactory()
                    ->getAnimationsSuspendedTrigger(DESTROY_SUSPENDED_TRIGGER_KEY)
                    ->suspend(this);
    playSound(GameEventType::ACTIVATE);
    play("game_m3anim_ladybug_activate_", false, [this] {
        // Sits down before the hold ends: the release may set off the flight, and the idle film
        // must not replace the flying one.
        sit();
        endWakingUp();
    });
}

void LadybugView::endWakingUp() {
    // The member is emptied first, so a second call finds nothing to release.
    if (const Ref<ISuspended> hold = std::exchange(wakingUp_, nullptr)) hold->release();
}

void LadybugView::sit() {
    play("game_m3anim_ladybug_idle_", false);
}

void LadybugView::takeOff() {
    playSound(GameEventType::FLY);
    play("game_m3anim_ladybug_fly_", true);
    animationFactory()->getDestroyAnimation(stand_, 0.5)->start();
    // Ends a waking that play() has just cut short, or the trigger would stay suspended for all
    // the bugs.
    endWakingUp();
}

void LadybugView::play(const std::string& film, bool loop, Callback onComplete) {
    image()->setVisible(false);
    giveBack(clip_);
    clip_ = animationFactory()->getAnimation(film, loop, 12, true);
    putInto(*bug_, clip_);
    clip_->start(whileThere(std::move(onComplete)));
}

void LadybugView::release() {
    giveBack(clip_);
    giveBack(stand_);
    if (bug_) bug_->removeFromParent();
    TouchableGameComponentView::release();
}

void LadybugDestroyAnimation::play() {
    auto& view = viewAs<LadybugView>();
    const bool leaves = target_.targetComponentDestroyed();
    // Waking counts for the goal, taking off doesn't. A destroying hit on an awake bug skips this
    // block; one on a sleeping bug wakes it here and then waits below.
    if (!leaves || view.currentState() != LadybugState::ACTIVATED) {
        sound(GameEventType::ACTIVATE, componentName());
        countForGoal(componentName());
        view.setState(LadybugState::ACTIVATED);
    }
    if (!leaves) return report();
    holdRelease();
    // Comes after setState(), so a bug woken by this very hit waits for its own film as well.
    onTriggered(this,
                factory_.getAnimationsSuspendedTrigger(LadybugView::DESTROY_SUSPENDED_TRIGGER_KEY),
                later([this] { takeOff(); }));
}

void LadybugDestroyAnimation::takeOff() {
    playClip(make<LadybugFlyAnimation>(viewAs<LadybugView>(), factory_));
    report();
}

}  // namespace view::games
