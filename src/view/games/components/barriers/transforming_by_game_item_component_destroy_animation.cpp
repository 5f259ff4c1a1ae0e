/*
 * Plays a hit on a component that takes on a colour. A hit that leaves it there cross-fades to the
 * new colour and reports in end(); one that destroys it goes to leave(). play() first takes a hold
 * on the release, which end() lifts after the fade and the goal's callback after the flight.
 */
#include "view/games/components/barriers/transforming_by_game_item_component_destroy_animation.h"

#include "utils/on_triggered.h"
#include "view/games/components/barriers/transforming_by_game_item_component_view.h"
#include "view/games/field/game_cell_view.h"
#include "view/games/screen/task_views.h"

namespace view::games {

void TransformingByGameItemComponentDestroyAnimation::play() {
    holdRelease();
    auto& view = viewAs<TransformingByGameItemComponentView>();
    if (target_.targetComponentDestroyed()) {
        // A change of colour may still be running from an earlier hit, so leaving waits for the
        // view's trigger.
        onTriggered(this, view.getAnimationsSuspendedTrigger(), later([this] { leave(); }));
        return;
    }
    for (const Ref<Object>& each :
         view.changeColor(node_.fitCellsItemType, later([this] { end(); }))) {
        cellView_->addObjectToRelease(each);
    }
}

void TransformingByGameItemComponentDestroyAnimation::leave() {
    const Ref<DisplayObject> coloured =
        viewAs<TransformingByGameItemComponentView>().coloredDisplayObject();
    addObjectsToRelease();
    if (!factory_.goalWants(componentName())) {
        playClip(factory_.getDestroyAnimation(coloured));
        return;
    }
    factory_.updateGoal({.taskID = componentName(),
                         .flyObject = true,
                         .flyGlobalStartPosition = globalPosition(),
                         .objectToFly = coloured,
                         .scaleObject = true,
                         .onComplete = later([this] { liftHold(); })});
    // The report doesn't wait for the flight; lifting the hold does.
    report();
}

void TransformingByGameItemComponentDestroyAnimation::end() {
    liftHold();
    report();
}

}  // namespace view::games
