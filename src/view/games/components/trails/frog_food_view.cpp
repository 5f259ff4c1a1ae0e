/*
 * Stacks the dragonfly's picture, its glitter and its bubble, and gives back the last two when a
 * destroy animation is added, while the picture stays.
 */
#include "view/games/components/trails/frog_food_view.h"

#include "view/games/animations/animation_factory.h"

namespace view::games {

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
    // Fetched once and kept; hiding only takes it off the view.
    if (!helpImage_) helpImage_ = resources().getHelpImage(*image());
    if (!helpImage_) return;
    helpImage_->setAlpha(0);
    // Just above the picture and so still below glitter and bubble, which were added after it.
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

void FrogFoodView::release() {
    giveBack(helpImage_);
    giveBack(glitter_);
    giveBack(bubble_);
    TouchableGameComponentView::release();
}

}  // namespace view::games
