/*
 * Shows a bush of one or more layers that may hide a rabbit, and plays the hits on it. A hit by
 * RABBIT_IN_BUSHES_MANAGER moves the rabbit: the bush it leaves suspends a trigger of the factory,
 * and the bush it enters waits on that trigger, so it is seen in one place at a time. Other hits
 * take off layers, and the one that destroys the bush sends a hidden rabbit to its goal. The view
 * shows either an image, the idle film or a hop, and takeOff() clears all three before the next is
 * put up.
 */
#include "board/components/creatures/rabbit_in_bushes_view.h"

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/components/carry_away.h"
#include "board/field/game_gui_resource_manager.h"
#include "utils/trigger/on_triggered.h"

namespace view::games {
namespace {

/// Names the factory's trigger that is true while no rabbit is leaving a bush.
const std::string SHOW_SUSPENDED_TRIGGER_KEY = "suspend_show_rabbit_key";

}  // namespace

RabbitInBushesDefaultAnimation::RabbitInBushesDefaultAnimation(const GameComponentParams&,
                                                               IAnimationFactory& factory,
                                                               bool centred)
    : PeriodicallyRepeatFrameClipAnimation(
          &factory.clock(),
          factory.resourceManager().getTextures("game_m3anim_rabbit_in_bushes_idle_")),
      factory_(factory) {
    // Gives 5 to 7.5 for random numbers between 0 and 1, so that bushes side by side fall out of
    // step: 0.4 gives 6.
    setPlayPeriod(5 + 2.5 * factory.random().next());
    // The film stands for the whole bush, and takes its touches.
    setTouchable(true);
    if (centred) alignPivot();
}

void RabbitInBushesDefaultAnimation::preStartAction() {
    factory_.eventDispatcher().dispatchEvent(GameEventType::DEFAUL_ANIMATION,
                                             GameEventTargetType::RABBIT_IN_BUSHES);
}

void RabbitInBushesView::createImage(bool) {
    hasHiddenRabbit_ = component().params().hasHiddenRabbit;
    showBush();
}

DisplayObject* RabbitInBushesView::displayObject() const {
    if (hop_) return hop_.get();
    if (image()) return image();
    return defaultAnimationAs<RabbitInBushesDefaultAnimation>();
}

void RabbitInBushesView::showBush() {
    takeOff();
    // Only the last layer is thin enough to show the rabbit; thicker bushes get a still image even
    // when they hide one.
    if (animationFactory() && hasHiddenRabbit_ && currentLevel() == 1) return addDefaultAnimation();
    GameComponentParams bush = component().params();
    bush.level = currentLevel();
    // Without a factory there is no idle film, so the image itself has to show the rabbit. The
    // change is made to a copy of the parameters.
    bush.hasHiddenRabbit = hasHiddenRabbit_ && !animationFactory();
    addImage(resources().getComponentImage(idOf(bush)));
}

void RabbitInBushesView::hop(bool in, Callback onComplete) {
    // Ends a hop that is still running in the regular way, so that its onComplete is called and
    // not lost.
    if (hop_) endHop();
    takeOff();
    // A film of its own, not one of the pool's, as it may run backwards.
    const std::string film = "game_m3anim_rabbit_in_bushes_find_";
    hop_ = make<BaseFrameClip>(&clock(), resources().getTextures(film));
    hop_->setName(film);
    if (!in) hop_->reverseFrames();
    // Set after the reversal, so the film starts at the first frame of the direction it plays in.
    hop_->setCurrentFrame(0);
    hop_->alignPivot();
    hop_->setPosition(cellCentre());
    addChild(hop_);
    onHopComplete_ = std::move(onComplete);
    hop_->start(whileThere([this] { endHop(); }));
}

void RabbitInBushesView::endHop() {
    showBush();
    // Emptied before the call, as the callback may start another hop and store its own.
    if (const Callback call = std::exchange(onHopComplete_, nullptr)) call();
}

std::vector<Ref<Object>> RabbitInBushesView::onDestroyerApplied(DestroyerType destroyer,
                                                                const DestroyTarget& target) {
    if (destroyer == DestroyerType::RABBIT_IN_BUSHES_MANAGER) {
        // The same hit serves both bushes: it clears the flag where the rabbit was and sets it
        // where it goes. Level and picture stay as they are; the hop ends in showBush(), which
        // reads the new flag.
        hasHiddenRabbit_ = !hasHiddenRabbit_;
        return {};
    }
    // A hop that is cut off by a hit still reports, before the level changes.
    if (hop_) endHop();
    setCurrentLevel(target.targetComponentLevelAfterDestroy);
    if (target.targetComponentDestroyed()) {
        takeOff();
    } else {
        showBush();
    }
    return {};
}

void RabbitInBushesView::takeOff() {
    if (hop_) std::exchange(hop_, nullptr)->release();
    releaseImage();
    releaseDefaultAnimation();
}

void RabbitInBushesView::release() {
    // A bush that is taken away drops the callback of an unfinished hop, and with it all that the
    // callback holds.
    onHopComplete_ = nullptr;
    takeOff();
    TouchableGameComponentView::release();
}

void RabbitInBushesDestroyAnimation::play() {
    auto& bush = viewAs<RabbitInBushesView>();
    if (node_.destroyerType != DestroyerType::RABBIT_IN_BUSHES_MANAGER) {
        // Settled before the base class plays the hit and the view changes.
        const bool caught = target_.targetComponentDestroyed() && bush.hasHiddenRabbit();
        MultilevelComponentDestroyAnimation::play();
        if (caught && factory_.goalWants(componentName())) catchRabbit();
        return;
    }
    // A thick bush hides all that goes on in it.
    if (bush.currentLevel() > 1) {
        // No hop is played, but the flag must still turn, or the bush would show the wrong picture
        // once it is down to level 1.
        bush.onDestroyerApplied(node_.destroyerType, target_);
        return report();
    }
    holdRelease();
    // The flag still has its old value here, so true means that the rabbit is about to leave.
    if (bush.hasHiddenRabbit()) return letOut();
    sound(GameEventType::DEACTIVATE, componentName());
    // There is something to wait for only if letOut() has run for the other bush by now. A rabbit
    // that left a thick bush suspended nothing.
    onTriggered(this, factory_.getAnimationsSuspendedTrigger(SHOW_SUSPENDED_TRIGGER_KEY),
                later([this] { letIn(); }));
}

void RabbitInBushesDestroyAnimation::letOut() {
    sound(GameEventType::ACTIVATE, componentName());
    const Ref<ISuspended> leaving =
        hold(factory_.getAnimationsSuspendedTrigger(SHOW_SUSPENDED_TRIGGER_KEY)->suspend(this));
    addObjectsToRelease();
    viewAs<RabbitInBushesView>().hideRabbit(later([this, leaving] {
        // From here on the rabbit may appear in the bush that waits in letIn().
        leaving->release();
        end();
    }));
}

void RabbitInBushesDestroyAnimation::letIn() {
    addObjectsToRelease();
    viewAs<RabbitInBushesView>().showRabbit(later([this] { end(); }));
}

void RabbitInBushesDestroyAnimation::end() {
    liftHold();
    report();
}

void RabbitInBushesDestroyAnimation::catchRabbit() {
    const GameGuiResourceManager& board = factory_.resourceManager();
    const Ref<BaseFrameClip> rabbit =
        factory_.getAnimation("game_m3anim_rabbit_in_bushes_task_rabbit_", false, 12, true);
    place(*rabbit, *componentView_, *factory_.layers().bottom);
    // Starts at the width of a cell: a film 120 wide on a cell of 80 begins at about 0.67, and the
    // first tween takes it to 1.
    rabbit->setScale(board.cellWidth() / rabbit->width());

    // The rabbit is on its way for longer than the leaves are.
    const Ref<ISuspended> underWay = factory_.animationQueue().suspendAnimationRelease(this);
    // One step after the other: the rabbit rises by a cell while its scale goes to 1, plays its
    // film once, and then flies to the goal.
    factory_
        .getSerialAnimation(
            {&factory_.getTweenAnimation(rabbit, 0.3)
                  ->animate(Tween::Scale, 1)
                  .animate(Tween::Y, rabbit->y() - board.cellHeight()),
             rabbit,
             make<FlyToTaskAnimation>(factory_, componentName(), rabbit, CurveType::CONVEX)})
        ->start([&factory = factory_, rabbit, underWay](ICommand&) {
            // The callback captures the factory, the clip and the suspension but not this, so it
            // doesn't depend on the animation of the hit, which may be over long before the
            // flight.
            factory.releaseAnimation(*rabbit);
            underWay->release();
        });
}

}  // namespace view::games
