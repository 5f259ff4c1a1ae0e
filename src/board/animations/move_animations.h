#pragma once

#include "board/animations/animation_factory.h"

namespace view::games {

/// A view goes straight to a place in its own layer. With a layer to travel through it passes above
/// the rest of the board.
class MoveCommand final : public TweenCommandAnimation {
public:
    MoveCommand(IAnimationFactory& factory, GameObjectView& view, const Point& to, double seconds,
                Container* layer, bool actionBefore, bool actionAfter);

private:
    void execute() override;
    void onTweenComplete() override;

    IAnimationFactory& factory_;
    GameObjectView& view_;
    Point to_;
    Container* layer_;
    Ref<Container> home_;
    bool actionBefore_;
    bool actionAfter_;
};

/// The contents of two cells change places: the first ones duck, the second ones swell and pass
/// above them.
class SwapCommand final : public ParallelAnimation {
public:
    SwapCommand(IAnimationFactory& factory, const SwapingViews& views1, const Point& place1,
                const SwapingViews& views2, const Point& place2, double seconds,
                GameEventType event);

private:
    void addSide(IAnimationFactory& factory, const SwapingViews& views, const Point& to,
                 double seconds, double scale);
};

/// A view, and the place of the cell to which it belongs now.
struct ViewMove {
    Ref<GameObjectView> view;
    Point to;
};

/// Hands the views of each cell of a cycle to the next cell, and tells who has to go where. On the
/// screen they stay where they are.
std::vector<ViewMove> handViewsOn(const CycledSwapPlan& plan, GameFieldView& board);

}  // namespace view::games
