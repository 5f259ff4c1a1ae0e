/*
 * Recolours a component by fading its old image into a new one, and plays the hits on it. A hit
 * that leaves it standing changes its colour to that of the matched items; one that destroys it
 * sends it to its goal or fades it out. The two meet in the view's trigger: a change of colour
 * suspends it until the fade is over, and the destroying hit waits on it, so what leaves the board
 * already shows its last colour.
 */
#include "board/components/barriers/transforming_by_game_item_component_view.h"

#include "board/animations/show_animations.h"
#include "board/field/game_cell_view.h"
#include "board/screen/task_views.h"
#include "utils/trigger/on_triggered.h"

namespace view::games {

void TransformingByGameItemComponentView::createImage(bool) {
    showColour(component().params().itemType);
}

void TransformingByGameItemComponentView::showColour(GameItemType colour) {
    std::string id(component().name());
    // A type that is no real item gets the image of the bare name, without a suffix.
    if (isRealItem(colour)) id.append("_").append(nameOf(colour));
    addImage(resources().getComponentImage(id));
}

std::vector<Ref<Object>> TransformingByGameItemComponentView::changeColor(GameItemType colour,
                                                                          Callback onComplete) {
    // Kept before showColour() puts another image in its place, as the fade still needs the old
    // one.
    const Ref<BoardImage> before = image();
    showColour(colour);
    // The suspension is taken while the callback is built, before the fade starts, and ends after
    // onComplete has run.
    crossFade(*before, *image(), [onComplete, hold = changes_->suspend(this)] {
        if (onComplete) onComplete();
        hold->release();
    });
    return {before};
}

void TransformingByGameItemComponentView::crossFade(DisplayObject& from, DisplayObject& to,
                                                    Callback onComplete) {
    constexpr double seconds = 0.3;
    IAnimationFactory& factory = *animationFactory();
    factory
        .getParallelAnimation({make<FitterDestroyCommand>(factory, &from, seconds, false),
                               factory.getShowAnimation(&to, seconds)})
        ->start(whileThere(std::move(onComplete)));
}

void TransformingByGameItemComponentDestroyAnimation::play() {
    // Both ways finish in a later callback, so the hold has to be there before either begins.
    holdRelease();
    auto& view = viewAs<TransformingByGameItemComponentView>();
    if (target_.targetComponentDestroyed()) {
        onTriggered(this, view.getAnimationsSuspendedTrigger(), later([this] { leave(); }));
        return;
    }
    // The old image is still fading when changeColor() returns, so it is handed to the cell for
    // release and not released here.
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
    // The hold lasts until the goal calls back, but report() below doesn't wait for the flight.
    factory_.updateGoal({.taskID = componentName(),
                         .flyObject = true,
                         .flyGlobalStartPosition = globalPosition(),
                         .objectToFly = coloured,
                         .scaleObject = true,
                         .onComplete = later([this] { liftHold(); })});
    report();
}

void TransformingByGameItemComponentDestroyAnimation::end() {
    liftHold();
    report();
}

}  // namespace view::games
