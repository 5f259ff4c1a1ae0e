/*
 * Draws a chest whose bar shrinks and whose picture opens as its level falls. Each hit goes
 * through showLevel, which resizes the bar and tells whether a new picture was reached; if so, an
 * event and a burst of light follow. The picture moves forward only.
 */
#include "board/components/multicell/chest_view.h"

#include "board/animations/animation_factory.h"
#include "board/field/game_gui_resource_manager.h"

namespace view::games {
namespace {

/// In the space of the chest's picture.
constexpr Point BAR_CORNER = {64, 401};
constexpr double BAR_WIDTH = 315;

}  // namespace

ChestAnimation::ChestAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                               bool centred)
    : factory_(factory),
      stagesCount_(params.destroyStagesCount),
      states_(factory.resourceManager().getTextures("game_match3_chest_state_")),
      picture_(make<Image>(states_->empty() ? nullptr : states_->front())),
      bar_(factory.resourceManager().getComponentImage("chest_bar", false)) {
    if (centred) picture_->alignPivot();
    addChild(picture_);
    // The corner is measured in the unshifted picture, so the pivot is taken off: a pivot of (200,
    // 250) puts the bar at (-136, 151). The pivot must be set before this.
    bar_->setPosition(BAR_CORNER - Point{picture_->pivotX(), picture_->pivotY()});
    bar_->setWidth(BAR_WIDTH);
    addChild(bar_);
    glint_ = addLight("game_match3_chest_blik_", true, 12);
    glint_->start();
    blast_ = addLight("game_match3_chest_blast_", false, 15);
    blast_->setVisible(false);
}

Ref<BaseFrameClip> ChestAnimation::addLight(const std::string& film, bool loop, double fps) {
    const Ref<BaseFrameClip> light = factory_.getAnimation(film, loop, fps, true);
    light->setPosition(0, 0);
    light->setBlendMode(BlendMode::Additive);
    addChild(light);
    return light;
}

bool ChestAnimation::showLevel(int level) {
    // The scale is relative to the bar's own width: level 3 of 4 makes it 236.25 wide.
    bar_->setScaleX(BAR_WIDTH * level / stagesCount_ / bar_->ownBounds().width);

    // The chest is open with the last hit, and no sooner.
    const int open = static_cast<int>(states_->size()) - 1;
    // Integer division rounds down. With 5 pictures and 6 stages, level 5 gives 4 * 1 / 6 = 0,
    // level 4 gives 1, and level 0 gives 4, the open chest.
    const int state = open * (stagesCount_ - level) / stagesCount_;
    if (state <= state_) return false;
    state_ = state;
    picture_->setTexture((*states_)[static_cast<size_t>(state)]);
    return true;
}

void ChestAnimation::updateStateAfterDestroy(DestroyerType, const DestroyTarget& target,
                                             const std::function<void()>& onComplete) {
    if (showLevel(target.targetComponentLevelAfterDestroy)) {
        factory_.eventDispatcher().dispatchEvent(
            target.targetComponentDestroyed() ? GameEventType::OPEN : GameEventType::DESTROY,
            GameEventTargetType::CHEST);
        // A burst still playing from the hit before is stopped, so that this one starts afresh.
        blast_->stop();
        blast_->setVisible(true);
        blast_->start([blast = blast_.get()](ICommand&) { blast->setVisible(false); });
    }
    if (onComplete) onComplete();
}

void ChestAnimation::release() {
    removeFromParent();
    // An empty bar_ marks a chest already released, so a second call gives nothing back twice.
    if (!bar_) return;
    std::exchange(bar_, nullptr)->release();
    factory_.releaseAnimation(*std::exchange(glint_, nullptr));
    factory_.releaseAnimation(*std::exchange(blast_, nullptr));
}

}  // namespace view::games
