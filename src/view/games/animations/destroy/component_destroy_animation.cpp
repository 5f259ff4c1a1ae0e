/*
 * Plays the destruction of one board object. play() takes the hold on the release, makes the clip,
 * puts it where the object's view stands, hands over what is to be released and only then starts
 * the clip. The base class deals with the clip's end through playClip().
 */
#include "view/games/animations/destroy/component_destroy_animation.h"

#include "view/games/field/game_cell_view.h"

namespace view::games {

// The target must have a component, as its name finds the view in the cell.
ComponentDestroyAnimation::ComponentDestroyAnimation(const DestroyNode& node,
                                                     const DestroyTarget& target,
                                                     GameCellView& cellView,
                                                     IAnimationFactory& factory)
    : DestroyAnimation(node, target, cellView, factory),
      componentView_(cellView.getComponentViewByName(target.targetComponent->name())) {}

void ComponentDestroyAnimation::play() {
    holdRelease();
    const Ref<IAnimation> clip = createDestroyAnimation();
    beforeStart();
    // A clip that is no display object is played without being placed.
    if (const Ref<DisplayObject> picture = cast<DisplayObject>(clip)) {
        place(*picture, *componentView_, animationContainer());
    }
    addObjectsToRelease();
    dispatchEvent();
    // Comes last, as a null clip ends the animation within this call.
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
    for (const Ref<Object>& each :
         componentView_->onDestroyerApplied(node_.destroyerType, target_)) {
        cellView_->addObjectToRelease(each);
    }
}

}  // namespace view::games
