/*
 * Shows the bush across its block of cells, either as a still picture of its stage or as the film
 * that grows into that stage. Each change begins with `takeOff`, which gives back whichever is
 * there. When the film ends, `showStage` puts the still picture in its place.
 */
#include "view/games/components/multicell/barbaris_view.h"

#include "view/games/animations/animation_factory.h"

namespace view::games {

void BarbarisView::createImage(bool centred) {
    if (animationFactory()) return showStage();
    TouchableGameComponentView::createImage(centred);
    spanBlock(*image());
}

DisplayObject* BarbarisView::displayObject() const {
    if (growth_) return growth_.get();
    return image();
}

void BarbarisView::updateStateAfterDestroy(DestroyerType, const DestroyTarget& target,
                                           const Callback& onComplete) {
    if (const int stage = target.targetComponentLevelAfterDestroy; stage != currentLevel()) {
        setCurrentLevel(stage);
        // Stage 1 is a fresh start and is shown without a film; from 1 to 2 the film that grows to
        // 2 plays first.
        if (stage == 1) {
            showStage();
        } else {
            grow();
        }
    }
    // Called at once, while the growth may still be running.
    if (onComplete) onComplete();
}

void BarbarisView::showStage() {
    takeOff();
    addImage(resources().getImage(format("game_m3anim_barbaris_%s", currentLevel())));
    spanBlock(*image());
}

void BarbarisView::grow() {
    takeOff();
    growth_ = animationFactory()->getAnimation(
        format("game_m3anim_barbaris_to_%s_grow_", currentLevel()), false, 12, true);
    spanBlock(*growth_);
    addChild(growth_);
    growth_->start(whileThere([this] { showStage(); }));
}

void BarbarisView::takeOff() {
    giveBack(growth_);
    releaseImage();
}

void BarbarisView::release() {
    giveBack(growth_);
    TouchableGameComponentView::release();
}

}  // namespace view::games
