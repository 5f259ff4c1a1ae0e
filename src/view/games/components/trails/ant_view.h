/*
 * Lets the ant run while its object moves: the start of a move sets MOVE, its completion DEFAULT.
 * `displayObject` hands out the ant itself.
 */
#pragma once

#include "view/games/components/game_component_view.h"
#include "view/games/components/trails/ant_animation.h"

namespace view::games {

/// An ant under the item that it carries. It looks along its road.
class AntView final : public SpecialCellGameComponentView {
public:
    explicit AntView(const GameComponentViewParams& params)
        : SpecialCellGameComponentView(params, false, true) {}

    DisplayObject* displayObject() const override { return ant(); }
    bool hasOnMoveStartAction() const override { return true; }
    bool hasOnCompleteMoveAction() const override { return true; }
    void onMoveStartAction(Callback = {}) override { ant()->setState(AntState::MOVE); }
    void onMoveCompleteAction(Callback = {}) override { ant()->setState(AntState::DEFAULT); }

private:
    void createImage(bool centred) override;
    // The cast holds because the row for ANT in the table of view types makes an `AntAnimation`.
    AntAnimation* ant() const { return defaultAnimationAs<AntAnimation>(); }
};

using IAntView = AntView;

}  // namespace view::games
