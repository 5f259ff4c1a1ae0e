#include "board/animations/move_animations.h"

#include "board/field/game_field_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {

MoveCommand::MoveCommand(IAnimationFactory& factory, GameObjectView& view, const Point& to,
                         double seconds, Container* layer, bool actionBefore, bool actionAfter)
    : TweenCommandAnimation(&view, seconds, easing::linear, &factory.clock(), &factory),
      factory_(factory),
      view_(view),
      to_(to),
      layer_(layer),
      actionBefore_(actionBefore),
      actionAfter_(actionAfter) {}

void MoveCommand::execute() {
    if (actionBefore_) view_.onMoveStartAction();
    factory_.clock().removeTweens(&view_);
    for (const DisplayObject* each : view_.elasticDisplayObjects()) factory_.stopEffect(*each);
    Point to = to_;
    if (layer_ && view_.parent()) {
        home_ = view_.parent();
        to = getTargetContainerPosition(*layer_, to_, *home_);
        changeContainer(&view_, *layer_);
    }
    animate(Tween::X, to.x).animate(Tween::Y, to.y);
    TweenCommandAnimation::execute();
}

void MoveCommand::onTweenComplete() {
    if (home_) std::exchange(home_, nullptr)->addChild(&view_);
    view_.setPosition(to_);
    complete();
    if (actionAfter_) view_.onMoveCompleteAction();
}

SwapCommand::SwapCommand(IAnimationFactory& factory, const SwapingViews& views1,
                         const Point& place1, const SwapingViews& views2, const Point& place2,
                         double seconds, GameEventType event)
    : ParallelAnimation(&factory.clock()) {
    addAnimation(make<HandledCommand>(
        [&factory, event] { factory.eventDispatcher().dispatchEvent(event); }));
    addSide(factory, views1, place2, seconds, 0.8);
    addSide(factory, views2, place1, seconds, 1.2);
}

void SwapCommand::addSide(IAnimationFactory& factory, const SwapingViews& views, const Point& to,
                          double seconds, double scale) {
    const Ref<SerialAnimation> pulses = factory.getSerialAnimation();
    for (const Ref<GameObjectView>& each : views) {
        if (!each) continue;
        addAnimation(factory.getMoveAnimation(*each, to, seconds, factory.layers().top));
        if (!each->displayObject()) continue;
        for (const double end : {scale, 1.0}) {
            pulses->addAnimation(&factory.getTweenAnimation(each->displayObject(), seconds / 2)
                                      ->animate(Tween::Scale, end));
        }
    }
    addAnimation(pulses);
}

std::vector<ViewMove> handViewsOn(const CycledSwapPlan& plan, GameFieldView& board) {
    const std::span<const CellSwapPlan> cells = plan.cellsSwapPlans();
    std::vector<ViewMove> moves;
    if (cells.empty()) return moves;
    const auto leaving = [&](const CellSwapPlan& from) {
        return board.getCellView(*from.cell).getSwapingViews(from);
    };
    const auto hand = [&](const SwapingViews& views, const CellSwapPlan& to) {
        GameCellView& cell = board.getCellView(*to.cell);
        cell.setSwapingViews(views, &to);
        for (const Ref<GameObjectView>& each : views) {
            if (each) moves.push_back({each, cell.cellPos()});
        }
    };
    // From the last cell to the first, so that each has handed its views on before it takes others.
    const SwapingViews last = leaving(cells.back());
    for (size_t i = cells.size() - 1; i > 0; --i) hand(leaving(cells[i - 1]), cells[i]);
    hand(last, cells.front());
    return moves;
}

}  // namespace view::games
