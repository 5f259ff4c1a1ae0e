/*
 * Plays the caterpillar's films and lays a cocoon over them that grows or shrinks by stages. The
 * cocoon is two pictures: the lower one holds the settled stage, the upper one serves for the fade
 * between two stages. Levels count down while stages count up, so `updateFromComponentParams` must
 * have set the number of stages before a COCOON state can be turned into a stage.
 */
#include "view/games/components/moving_down/caterpillar_animation.h"

#include <algorithm>

#include "view/games/animations/animation_factory.h"
#include "view/games/field/game_gui_resource_manager.h"

namespace view::games {
namespace {

constexpr double COCOON_STEP_TIME = 1.0 / 3;

}  // namespace

CaterpillarCocoonStateAnimation::CaterpillarCocoonStateAnimation(IAnimationFactory& factory,
                                                                 bool centred)
    : factory_(factory),
      stages_(factory.resourceManager().getTextures("game_m3anim_caterpillar_cocoon_")),
      centred_(centred) {
    addChild(under_);
    addChild(over_);
}

// Stage 0 is no cocoon, and stage n takes texture n - 1. Stages out of range are clamped: with 4
// textures, stage 6 shows the last one and stage -1 shows nothing.
void CaterpillarCocoonStateAnimation::show(Image& picture, int stage) const {
    const size_t turns = std::min(static_cast<size_t>(std::max(stage, 0)), stages_->size());
    picture.setVisible(turns > 0);
    if (turns == 0) return;
    picture.setTexture((*stages_)[turns - 1]);
    picture.readjustSize();
    if (centred_) picture.alignPivot();
}

void CaterpillarCocoonStateAnimation::setStage(int stage) {
    // A fade still running would end by putting its own stage back.
    factory_.stopEffect(*over_);
    stage_ = stage;
    show(*under_, stage);
    over_->setVisible(false);
}

void CaterpillarCocoonStateAnimation::stepTo(int stage) {
    const int before = std::exchange(stage_, stage);
    if (stage == before) return;
    const bool grows = stage > before;
    // The smaller stage lies below and the larger fades above it: from 1 to 2 the picture of 2
    // comes in over 1, from 2 to 1 it goes out and uncovers 1.
    show(*under_, std::min(stage, before));
    show(*over_, std::max(stage, before));
    over_->setAlpha(grows ? 0 : 1);
    const auto fade = factory_.getTweenAnimation(over_, COCOON_STEP_TIME);
    fade->animate(Tween::Alpha, grows ? 1 : 0);
    // Only a weak reference is kept, as the cocoon may be gone when the fade ends.
    const auto settle = make<HandledCommand>([self = Weak(this), stage] {
        if (!self) return;
        self->show(*self->under_, stage);
        self->over_->setVisible(false);
    });
    factory_.playEffect(*over_, factory_.getSerialAnimation({fade, settle}));
}

CaterpillarAnimation::CaterpillarAnimation(const GameComponentParams& params,
                                           IAnimationFactory& factory, bool centred)
    : ComponentStatesAnimation(params.componentType, FILMS, factory, centred),
      cocoon_(make<CaterpillarCocoonStateAnimation>(factory, centred)) {
    addChild(cocoon_);
}

void CaterpillarAnimation::updateFromComponentParams(const GameComponentParams& params) {
    stagesCount_ = params.destroyStagesCount;
    cocoon_->setStage(stagesCount_ - params.destroyStageInitialValue);
}

void CaterpillarAnimation::setState(CaterpillarState state, int level,
                                    std::function<void()> onComplete) {
    using enum CaterpillarState;
    if (state == DESTROY || (state == DEFAULT && level == 0)) cocoon_->setStage(0);
    if (state != COCOON) {
        showFilm(static_cast<size_t>(state), std::move(onComplete));
        return;
    }
    showFilm(static_cast<size_t>(DEFAULT), {});
    // With 5 stages, level 3 means stage 2. The fade is not waited for: `onComplete` runs at once.
    cocoon_->stepTo(stagesCount_ - level);
    if (onComplete) onComplete();
}

void CaterpillarAnimation::release() {
    cocoon_->release();
    ComponentStatesAnimation::release();
}

}  // namespace view::games
