#pragma once

#include "board/animations/show_animations.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// One cell of a pond, with a beach towards each dry neighbour.
class WaterView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// The sides on which it shows water instead of a beach.
    DirectionTypes directions() const { return directions_; }
    void updateEdges(DirectionTypes withWater);
    /// Water has come into that neighbour.
    void updateView(const GameCell& cell);

    void release() override;

private:
    void createImage(bool centred) override;
    void releaseShore();

    DirectionTypes directions_;
    std::vector<Ref<BoardImage>> shore_;
};

using IWaterView = WaterView;

/// Water fades into a cell and joins the water around it. It counts for the goal at once.
class WaterShowAnimation final : public ShowCommand {
public:
    WaterShowAnimation(const GameComponentCreationParams& params, GameComponentView& view,
                       IAnimationFactory& factory);

private:
    void execute() override;

    WaterView& view_;
    const GameCell& cell_;
    IAnimationFactory& factory_;
};

}  // namespace view::games
