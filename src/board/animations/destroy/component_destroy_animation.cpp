#include "board/animations/destroy/component_destroy_animation.h"

#include "board/field/game_cell_view.h"
#include "board/screen/task_views.h"
#include "match3/notify/match3_signals.h"
#include "utils/trigger/on_triggered.h"

namespace view::games {

ComponentDestroyAnimation::ComponentDestroyAnimation(const DestroyNode& node,
                                                     const DestroyTarget& target,
                                                     GameCellView& cellView,
                                                     IAnimationFactory& factory)
    : DestroyAnimation(node, target, cellView, factory),
      componentView_(cellView.getComponentViewByName(target.targetComponent->name())),
      earlierHitShown_(componentView_->lastHitShown) {
    if (target.targetComponentDestroyed()) return;
    // The next hit waits for this trigger. Held, it also turns true when this animation is dropped
    // without a start.
    shown_ = hold(make<ReleasebleTrigger>(false));
    componentView_->lastHitShown = shown_;
}

void ComponentDestroyAnimation::start(Completed onComplete) {
    onTriggered(this, earlierHitShown_, [this, onComplete = std::move(onComplete)] {
        DestroyAnimation::start(onComplete);
        if (shown_) shown_->release();
    });
}

void ComponentDestroyAnimation::play() {
    holdRelease();
    const Ref<IAnimation> clip = createDestroyAnimation();
    beforeStart();
    if (const Ref<DisplayObject> picture = cast<DisplayObject>(clip)) {
        place(*picture, *componentView_, animationContainer());
    }
    addObjectsToRelease();
    dispatchEvent();
    playClip(clip);
}

Ref<IAnimation> ComponentDestroyAnimation::createDestroyAnimation() {
    return factory_.getComponentDestroyFrameClipAnimation(component().type());
}

Ref<BaseFrameClip> ComponentDestroyAnimation::getLevelClip() const {
    return factory_.getComponentDestroyFrameClipAnimation(component().type(),
                                                          target_.targetComponentLevel);
}

void ComponentDestroyAnimation::addObjectsToRelease() {
    componentView_->onDestroyAnimationAdded();
    applyHit();
}

void ComponentDestroyAnimation::applyHit() {
    for (const Ref<Object>& each :
         componentView_->onDestroyerApplied(node_.destroyerType, target_)) {
        cellView_->addObjectToRelease(each);
    }
}

void ComponentDestroyAnimation::countForGoal(const std::string& id) const {
    factory_.updateGoal({.taskID = id});
}

void ComponentDestroyAnimation::flyToGoal(const std::string& id) const {
    factory_.updateGoal(
        {.taskID = id, .flyObject = true, .flyGlobalStartPosition = globalPosition()});
}

void ComponentDestroyAnimation::throwRewardCoin() const {
    if (node_.destroyerType != DestroyerType::FINAL_ANIMATION_WITH_COINS_REWARD) return;
    factory_.injector().get<NtfGameCompleteCoinsRewardUpdateRequest>()->call({globalPosition()});
}

void ComponentDestroyAnimation::shakeBoard(int power) const {
    factory_.signals().get<NtfGameFieldBlowShakeRequest>().call(power);
}

Point ComponentDestroyAnimation::globalPosition() const {
    const GameGuiResourceManager& board = factory_.resourceManager();
    return componentView_->localToGlobal({board.cellWidth() / 2, board.cellHeight() / 2});
}

Ref<IAnimation> ComponentDestroyWithTaskFlyUpdateAnimation::createDestroyAnimation() {
    if (!factory_.goalWants(componentName())) {
        return ComponentDestroyAnimation::createDestroyAnimation();
    }
    flyToGoal(componentName());
    return nullptr;
}

}  // namespace view::games
