#pragma once

#include "board/components/game_component_view.h"

namespace view::games {

/// Where snails and caterpillars come in. Only the editor shows it.
class GeneratorPointView final : public GameComponentView {
public:
    using GameComponentView::GameComponentView;

private:
    void createImage(bool centred) override {
        if (!animationFactory()) GameComponentView::createImage(centred);
    }
};

/// Where snails and caterpillars leave: nothing but arrows.
class ExitPointView final : public SpecialCellGameComponentView {
public:
    explicit ExitPointView(const GameComponentViewParams& params)
        : SpecialCellGameComponentView(params, false, true) {}
};

}  // namespace view::games
