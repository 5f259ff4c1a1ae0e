/*
 * Shows a component as a picture of its present colour and cross-fades to another on demand.
 * changeColor() puts the new picture in as image() and hands the old one back to the caller, who
 * has to see to its release.
 */
#include "view/games/components/barriers/transforming_by_game_item_component_view.h"

#include "view/games/animations/show_animations.h"

namespace view::games {

void TransformingByGameItemComponentView::createImage(bool) {
    showColour(component().params().itemType);
}

void TransformingByGameItemComponentView::showColour(GameItemType colour) {
    std::string id(component().name());
    // A colour that is no real item leaves the bare component name as the id.
    if (isRealItem(colour)) id.append("_").append(nameOf(colour));
    addImage(resources().getComponentImage(id));
}

std::vector<Ref<Object>> TransformingByGameItemComponentView::changeColor(GameItemType colour,
                                                                          Callback onComplete) {
    const Ref<BoardImage> before = image();
    showColour(colour);
    // The hold is taken while the callback is being built, before the fade starts, and released
    // after onComplete, so whoever waits on changes_ comes after the whole change.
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

}  // namespace view::games
