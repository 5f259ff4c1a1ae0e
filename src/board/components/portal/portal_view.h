#pragma once

#include "board/components/game_component_view.h"

namespace view::games {

/// One end of a portal, over its glow.
class PortalView final : public SpecialCellGameComponentView {
public:
    explicit PortalView(const GameComponentViewParams& params)
        : SpecialCellGameComponentView(params, true, true) {}
};

}  // namespace view::games
