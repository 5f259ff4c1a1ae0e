/*
 * Shows a caterpillar as two layers, a film of its body and the silk around it, and plays what a
 * hit does to them. The destroy animation picks the outcome and tells the view, which stores the
 * level and passes state and level on to CaterpillarAnimation. That one turns the level into turns
 * of silk, stagesCount_ minus level, so updateFromComponentParams has to set the count before a
 * cocoon step. Once leaving_ is set, the view no longer starts landing films.
 */
#include "board/components/moving_down/caterpillar_view.h"

#include <algorithm>
#include <numbers>

#include "board/animations/animation_factory.h"
#include "board/components/carry_away.h"
#include "board/field/game_gui_resource_manager.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

constexpr double COCOON_STEP_TIME = 1.0 / 3;

class CaterpillarFlyToTaskAnimation final : public SerialAnimation {
public:
    CaterpillarFlyToTaskAnimation(CaterpillarView& view, IAnimationFactory& factory)
        : SerialAnimation(&factory.clock()) {
        // DEFAULT with level 0 takes the silk off at once, so the bare caterpillar leaps.
        view.setState(CaterpillarState::DEFAULT, 0);
        const Ref<DisplayObject> figure = view.displayObject();
        // The figure changes its container first, because the leap's target y is reckoned from its
        // position in the new one.
        const Point from = changeContainer(figure, *factory.layers().superTop);
        addAnimation(&factory.getTweenAnimation(figure, 0.4, easing::easeOutBack)
                          ->animate(Tween::Scale, 1.5)
                          .animate(Tween::Y, from.y - factory.resourceManager().cellHeight() / 2));
        addAnimation(
            make<FlyToTaskAnimation>(factory, std::string(view.component().name()), figure));
    }
};

class CaterpillarFlyAnimation final : public ParallelAnimation {
public:
    CaterpillarFlyAnimation(CaterpillarView& view, IAnimationFactory& factory)
        : ParallelAnimation(&factory.clock()) {
        constexpr double seconds = 1.6;
        view.setState(CaterpillarState::DESTROY, 0);
        const Ref<DisplayObject> figure = view.displayObject();
        Container& sky = *factory.layers().screenTop;
        const Point from = changeContainer(figure, sky);
        const double cell = factory.resourceManager().cellWidth();

        const auto rise = [](double t) { return t * t; };
        // The swings widen with t: a ninth of the way through, x is 1/9 cell to the right, at a
        // third it is 1/3 cell to the left. At t = 1 the sine of 4.5 pi is 1, so the flight ends
        // exactly at from.x + cell.
        const auto sway = [](double t) { return t * std::sin(4.5 * std::numbers::pi * t); };
        figure->setScale(0.6);
        addAnimation(&factory.getTweenAnimation(figure, seconds / 4, easing::easeOutBack)
                          ->animate(Tween::Scale, 1.4));
        addAnimation(
            &factory.getTweenAnimation(figure, seconds, sway)->animate(Tween::X, from.x + cell));
        // The global origin is converted into the sky's own space, and two cells more take the
        // butterfly past it. With t * t it has risen a quarter of the way at half time.
        addAnimation(&factory.getTweenAnimation(figure, seconds, rise)
                          ->animate(Tween::Y, sky.globalToLocal({}).y - 2 * cell));
    }
};

}  // namespace

CaterpillarCocoonStateAnimation::CaterpillarCocoonStateAnimation(IAnimationFactory& factory,
                                                                 bool centred)
    : factory_(factory),
      stages_(factory.resourceManager().getTextures("game_m3anim_caterpillar_cocoon_")),
      centred_(centred) {
    // The order of the children matters: over_ is drawn above under_.
    addChild(under_);
    addChild(over_);
}

void CaterpillarCocoonStateAnimation::show(Image& picture, int stage) const {
    // Negative stages become 0 before the cast, which would otherwise make them huge. Stages
    // beyond the last picture use the last one: with 5 pictures, stage 7 shows index 4. Without
    // pictures the result is 0 and the image is hidden.
    const size_t turns = std::min(static_cast<size_t>(std::max(stage, 0)), stages_->size());
    picture.setVisible(turns > 0);
    if (turns == 0) return;
    picture.setTexture((*stages_)[turns - 1]);
    // Pictures may differ in size, so the size is taken anew before the pivot is centred on it.
    picture.readjustSize();
    if (centred_) picture.alignPivot();
}

void CaterpillarCocoonStateAnimation::setStage(int stage) {
    // A step that is still fading is stopped first, or its end would bring back the stage it was
    // heading for.
    factory_.stopEffect(*over_);
    stage_ = stage;
    show(*under_, stage);
    over_->setVisible(false);
}

void CaterpillarCocoonStateAnimation::stepTo(int stage) {
    const int before = std::exchange(stage_, stage);
    if (stage == before) return;
    const bool grows = stage > before;
    // From 2 to 3, stage 2 stays solid below while 3 fades in above it. From 3 to 2, stage 2
    // already lies below while 3 fades away. The silk common to both stages never turns
    // transparent.
    show(*under_, std::min(stage, before));
    show(*over_, std::max(stage, before));
    over_->setAlpha(grows ? 0 : 1);
    const auto fade = factory_.getTweenAnimation(over_, COCOON_STEP_TIME);
    fade->animate(Tween::Alpha, grows ? 1 : 0);
    // After growth under_ still holds the smaller stage, so it takes over the new one before over_
    // is hidden. The weak reference lets the cocoon go away before the fade is done.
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
    // The level counts down while the silk grows: with 5 stages and 3 still to wrap, 2 turns are
    // shown.
    cocoon_->setStage(stagesCount_ - params.destroyStageInitialValue);
}

void CaterpillarAnimation::setState(CaterpillarState state, int level,
                                    std::function<void()> onComplete) {
    using enum CaterpillarState;
    if (state == DESTROY || (state == DEFAULT && level == 0)) cocoon_->setStage(0);
    if (state != COCOON) {
        // The state's number is the index into FILMS, so both must keep the same order.
        showFilm(static_cast<size_t>(state), std::move(onComplete));
        return;
    }
    // COCOON has no entry in FILMS. The body goes on with its default film while the silk alone
    // changes.
    showFilm(static_cast<size_t>(DEFAULT), {});
    cocoon_->stepTo(stagesCount_ - level);
    if (onComplete) onComplete();
}

void CaterpillarAnimation::release() {
    // This also stops a running fade and hides the silk.
    cocoon_->release();
    ComponentStatesAnimation::release();
}

void CaterpillarView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    addDefaultAnimation();
    // The animation must have been added by now, as setState reaches straight into it.
    setState(CaterpillarState::DEFAULT, currentLevel());
}

void CaterpillarView::setState(CaterpillarState state, int level, Callback onComplete) {
    // The stored level is what the move films pass on later, so a fall leaves the cocoon's stage
    // alone.
    setCurrentLevel(level);
    defaultAnimationAs<CaterpillarAnimation>()->setState(state, level, std::move(onComplete));
}

void CaterpillarView::onMoveStartAction(Callback onComplete) {
    setState(CaterpillarState::PRE_DROP, currentLevel(), std::move(onComplete));
}

void CaterpillarView::onMoveCompleteAction(Callback onComplete) {
    // A landing film must not replace the one that the destroy animation has chosen.
    if (leaving_) return;
    setState(CaterpillarState::AFTER_DROP, currentLevel(), [this, onComplete] {
        setState(CaterpillarState::DEFAULT, currentLevel(), onComplete);
    });
}

std::vector<Ref<Object>> CaterpillarView::onDestroyerApplied(DestroyerType,
                                                             const DestroyTarget& target) {
    leaving_ = target.targetComponentDestroyed();
    return {};
}

void CaterpillarDestroyAnimation::play() {
    auto& view = viewAs<CaterpillarView>();
    // The view is told before any film starts, so that leaving_ is already set if a move completes
    // in the meantime.
    view.onDestroyerApplied(node_.destroyerType, target_);
    if (!target_.targetComponentDestroyed()) {
        view.setState(CaterpillarState::COCOON, target_.targetComponentLevelAfterDestroy);
        report();
    } else if (node_.destroyerType == DestroyerType::MOVING_DOWN_COMPLETE) {
        playClip(make<CaterpillarFlyToTaskAnimation>(view, factory_));
        // The report does not wait for the flight to the goal.
        report();
    } else {
        playClip(make<CaterpillarFlyAnimation>(view, factory_));
    }
}

}  // namespace view::games
