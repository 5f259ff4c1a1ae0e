#pragma once

#include "board/components/game_component_view.h"

namespace view::games {

/// A piece of the ants' or the frog's road. Straight ones differ a little from each other.
class RoadPartView final : public SpecialCellGameComponentView {
public:
    using SpecialCellGameComponentView::SpecialCellGameComponentView;

private:
    void createImage(bool centred) override;
};

/// Where the ants' road goes on somewhere else.
class AntPortalView final : public SpecialCellGameComponentView {
public:
    using SpecialCellGameComponentView::SpecialCellGameComponentView;
};

}  // namespace view::games
