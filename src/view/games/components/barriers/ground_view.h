#pragma once

#include "view/games/components/game_component_view.h"

namespace view::games {

/// Grass of one or two layers. What it hides peeps through each of them.
class GroundView final : public MultilevelGameComponentView {
public:
    using MultilevelGameComponentView::MultilevelGameComponentView;

private:
    bool showsLowerLayers() const override { return true; }
};

}  // namespace view::games
