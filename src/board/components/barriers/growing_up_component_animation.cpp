/*
 * A film of growth plays in a layer of the board, and its end callback does the rest: it returns
 * the film, corrects the goal, shows the view and completes the command. Subclasses choose the
 * film, the layer and what happens to the view once it has grown.
 */
#include "board/components/barriers/growing_up_component_animation.h"

#include "board/animations/creation_animations.h"
#include "board/screen/task_views.h"
#include "screens/utils/display/change_container.h"

namespace view::games {

GrowingUpComponentAnimation::GrowingUpComponentAnimation(const GameComponentCreationParams& params,
                                                         GameComponentView& view,
                                                         IAnimationFactory& factory)
    : params_(params), view_(&view), factory_(factory) {
    // The direction leads from the parent's cell to the new one. Without such a cell, or if the
    // two are not neighbours, it stays BOTTOM.
    if (const GameCell* from = params.procreator ? params.procreator->cell() : nullptr) {
        direction_ = from->getNeighborCellDirection(*params.cell).value_or(direction_);
    }
}

Ref<BaseFrameClip> GrowingUpComponentAnimation::getClip() const {
    return factory_.getGrowingUpComponentAnimation(params_.componentType, direction_);
}

void GrowingUpComponentAnimation::execute() {
    checkViewIndexForCreatingComponent(*view_);
    const Ref<BaseFrameClip> clip = getClip();
    Container& layer = animationContainer();
    // The clip's own position counts as an offset from the view and is converted, since the layer
    // has other coordinates.
    clip->setPosition(getTargetContainerPosition(layer, {clip->x(), clip->y()}, *view_));
    layer.addChild(clip);

    const std::string kind(view_->component().name());
    factory_.eventDispatcher().dispatchEvent(GameEventType::GROW, find<GameEventTargetType>(kind));
    // The callback holds the command weakly and does nothing if it is gone. The film is a plain
    // pointer, as a Ref kept in its own callback would make it hold itself.
    clip->start([self = Weak(this), kind, film = clip.get()](ICommand&) {
        if (!self) return;
        self->factory_.releaseAnimation(*film);
        // Has to be worked out before onGrown(), which can raise the view to this level. Ivy that
        // thickens from 1 to 2 is still at 1 here, so it is not new and changes the goal only if
        // layers count.
        const bool isNew = self->view_->currentLevel() == self->params_.level;
        if (isNew || self->factory_.goalCountsLayers(kind)) {
            self->factory_.updateGoal({.taskID = kind, .count = -1});
        }
        self->view_->setVisible(true);
        self->onGrown();
        self->complete();
    });
}

Ref<BaseFrameClip> IvyGrowingUpComponentAnimation::getClip() const {
    return factory_.getAnimation("game_m3anim_grow_" + idOf(params_), false, 12, true);
}

Container& IvyGrowingUpComponentAnimation::animationContainer() const {
    return factory_.board().bottomComponentsContainer();
}

void IvyGrowingUpComponentAnimation::onGrown() {
    // New ivy has its full level already; only a thinner one is raised.
    if (view_->currentLevel() >= params_.level) return;
    static_cast<MultilevelGameComponentView&>(*view_).increaseLevelTo(params_.level);
}

}  // namespace view::games
