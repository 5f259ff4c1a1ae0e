/*
 * Decorates frog food with glitter and a bubble, and on its destruction sends it flying to a frog
 * on the board. The decorations go first, so that the bare food flies. Until the flight is over, a
 * hold on the frog's destroy trigger is kept. With no frog about, the food's image gets an
 * ordinary destroy animation instead.
 */
#include "board/components/trails/frog_food_view.h"

#include "board/animations/animation_factory.h"
#include "board/animations/destroy/destroy_plan_animation.h"
#include "board/components/carry_away.h"
#include "board/field/game_field_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

// Returns the first frog in the order of the cell views, or null if there is none.
const GameComponentView* findFrog(const GameFieldView& board) {
    for (const Ref<GameCellView>& each : board.cellsViews()) {
        if (const auto* frog = each->getComponentViewByName(nameOf(GameComponentType::FROG))) {
            return frog;
        }
    }
    return nullptr;
}

}  // namespace

void FrogFoodView::createImage(bool centred) {
    TouchableGameComponentView::createImage(centred);
    if (!animationFactory()) return;
    glitter_ = animationFactory()->getAnimation("game_m3anim_frog_food_idle_", true, 10, true);
    addChild(glitter_);
    glitter_->start();
    bubble_ = resources().getComponentImage("frog_food_bubble");
    addChild(bubble_);
}

void FrogFoodView::showHelpImage() {
    if (!helpImage_) helpImage_ = resources().getHelpImage(*image());
    if (!helpImage_) return;
    helpImage_->setAlpha(0);
    // Right above the food's picture, and so below the glitter and the bubble, which were added
    // later.
    addChildAt(helpImage_, childIndex(image()) + 1);
}

void FrogFoodView::hideHelpImage() {
    if (helpImage_) helpImage_->removeFromParent();
}

void FrogFoodView::onDestroyAnimationAdded() {
    hideHelpImage();
    giveBack(glitter_);
    giveBack(bubble_);
}

// The glitter and the bubble may have been given back already, when the destroy animation was
// added.
void FrogFoodView::release() {
    giveBack(helpImage_);
    giveBack(glitter_);
    giveBack(bubble_);
    TouchableGameComponentView::release();
}

void FrogFoodDestroyAnimation::play() {
    componentView_->onDestroyAnimationAdded();
    const GameComponentView* frog = findFrog(factory_.board());
    const std::string colour(nameOf(component().params().itemType));
    // Food that turns into a thunderbolt counts when that goes off.
    if (!ignoreDestruction(node_.destroyerType) && factory_.goalWants(colour)) flyToGoal(colour);

    // Taken before the clip is played and let go by the clip's last step, so the trigger stays
    // suspended during the whole flight.
    const Ref<ISuspended> hungry = hold(
        factory_
            .getAnimationsSuspendedTrigger(FrogDestroyPlanAnimation::DESTROY_SUSPENDED_TRIGGER_KEY)
            ->suspend(this));
    playClip(factory_.getSerialAnimation(
        {frog ? getFlightTo(*frog) : factory_.getDestroyAnimation(componentView_->image(), 0.3),
         make<HandledCommand>([hungry] { hungry->release(); })}));
    // The report does not wait for the clip's last step; the hold above covers the time of the
    // flight.
    report();
}

Ref<IAnimation> FrogFoodDestroyAnimation::getFlightTo(const GameComponentView& frog) const {
    const Ref<DisplayObject> food = componentView_->displayObject();
    Container& layer = *factory_.layers().superTop;
    // The food moves to the top layer before the tweens are made, since they work in that layer's
    // coordinates.
    const Point from = changeContainer(food, layer);
    // The frog's place is converted to the same layer, or the distance below would mix two
    // coordinate systems.
    const Point to = layer.globalToLocal(globalPositionOf(*frog.displayObject()));
    // The flight takes 0.1 seconds per cell width: a frog five widths away is reached in 0.5
    // seconds, and shrinking adds another 0.1.
    const double cells = (to - from).length() / factory_.resourceManager().cellWidth();
    return factory_.getSerialAnimation({&factory_.getTweenAnimation(food, cells * 0.1)
                                             ->animate(Tween::X, to.x)
                                             .animate(Tween::Y, to.y),
                                        &factory_.getTweenAnimation(food, 0.1)
                                             ->animate(Tween::Scale, 0.3)
                                             .animate(Tween::Alpha, 0)});
}

}  // namespace view::games
