#pragma once

#include "view/games/components/game_component_view.h"

namespace view::games {

/// One cell of a pond, with a beach towards each dry neighbour.
class WaterView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// Where it shows water next to itself.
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

}  // namespace view::games
