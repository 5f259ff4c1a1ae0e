/*
 * Drives the caterpillar's films through falls and hits, and sends it off the board when it is
 * destroyed. `setState` keeps level and film in step; a move plays PRE_DROP, then AFTER_DROP, then
 * DEFAULT. `CaterpillarDestroyAnimation::play` first tells the view of the hit, then picks one of
 * three ways: a change of the cocoon, a flight to the goal after an exit, or a flight off the
 * screen. Both flights move the figure into another layer.
 */
#include "view/games/components/moving_down/caterpillar_view.h"

#include <numbers>

#include "utils/display/change_container.h"
#include "view/games/components/carry_away.h"

namespace view::games {
namespace {

class CaterpillarFlyToTaskAnimation final : public SerialAnimation {
public:
    CaterpillarFlyToTaskAnimation(CaterpillarView& view, IAnimationFactory& factory)
        : SerialAnimation(&factory.clock()) {
        // DEFAULT with level 0 also takes the cocoon off, so the bare caterpillar flies.
        view.setState(CaterpillarState::DEFAULT, 0);
        const Ref<DisplayObject> figure = view.displayObject();
        // The figure has other coordinates in the new layer, and the tween must start its
        // reckoning from these.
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

        // Slow at first: at half the time it has covered a quarter of the way up.
        const auto rise = [](double t) { return t * t; };
        // Swings that widen with time: a ninth of a cell to the right at t = 1/9, a third to the
        // left at t = 1/3, and a full cell to the right at the end, where sin(4.5 pi) is 1.
        const auto sway = [](double t) { return t * std::sin(4.5 * std::numbers::pi * t); };
        figure->setScale(0.6);
        addAnimation(&factory.getTweenAnimation(figure, seconds / 4, easing::easeOutBack)
                          ->animate(Tween::Scale, 1.4));
        addAnimation(
            &factory.getTweenAnimation(figure, seconds, sway)->animate(Tween::X, from.x + cell));
        // The target is the screen's upper edge in the layer's own coordinates, less two cells, so
        // the flight ends beyond the edge from wherever it began.
        addAnimation(&factory.getTweenAnimation(figure, seconds, rise)
                          ->animate(Tween::Y, sky.globalToLocal({}).y - 2 * cell));
    }
};

}  // namespace

void CaterpillarView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    addDefaultAnimation();
    setState(CaterpillarState::DEFAULT, currentLevel());
}

void CaterpillarView::setState(CaterpillarState state, int level, Callback onComplete) {
    setCurrentLevel(level);
    defaultAnimationAs<CaterpillarAnimation>()->setState(state, level, std::move(onComplete));
}

void CaterpillarView::onMoveStartAction(Callback onComplete) {
    setState(CaterpillarState::PRE_DROP, currentLevel(), std::move(onComplete));
}

void CaterpillarView::onMoveCompleteAction(Callback onComplete) {
    // A destroyed caterpillar is already in its last film, which a landing must not replace.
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
    view.onDestroyerApplied(node_.destroyerType, target_);
    if (!target_.targetComponentDestroyed()) {
        view.setState(CaterpillarState::COCOON, target_.targetComponentLevelAfterDestroy);
        report();
    } else if (node_.destroyerType == DestroyerType::MOVING_DOWN_COMPLETE) {
        playClip(make<CaterpillarFlyToTaskAnimation>(view, factory_));
        // Reported as the flight begins, so whatever waits for the report does not wait for the
        // arrival at the goal.
        report();
    } else {
        playClip(make<CaterpillarFlyAnimation>(view, factory_));
    }
}

}  // namespace view::games
