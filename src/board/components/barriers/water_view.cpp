/*
 * Draws a shore on the sides and corners of a water cell that have no water beyond them, and keeps
 * neighbours in step when new water appears. One set of directions is the whole state, and
 * updateEdges() builds the shore from it. The set comes from the model when the image is made.
 * When the water is shown, WaterShowAnimation works it out again from the visible neighbours and
 * tells each of them to open its side too.
 */
#include "board/components/barriers/water_view.h"

#include "board/field/game_field_view.h"
#include "board/field/outline.h"
#include "board/screen/task_views.h"
#include "match3/components/barriers/water.h"
#include "match3/field/game_cell.h"

namespace view::games {
namespace {

using enum DirectionType;

/// Each piece lies within its own cell, so that no water that comes later can cover it. Corners lie
/// over sides.
constexpr GameCellBackEdgeType shorePieces[] = {
    {"edge_left", false, {}, {}, {LEFT}},
    {"edge_right", false, {}, {}, {RIGHT}},
    {"edge_up", false, {}, {}, {TOP}},
    {"edge_down", false, {}, {}, {BOTTOM}},
    {"edge_outer_corner_up_left", true, {}, {}, {TOP, LEFT}},
    {"edge_outer_corner_up_right", true, {}, {}, {TOP, RIGHT}},
    {"edge_outer_corner_down_left", true, {}, {}, {BOTTOM, LEFT}},
    {"edge_outer_corner_down_right", true, {}, {}, {BOTTOM, RIGHT}},
    {"edge_inner_corner_up_left", true, {}, {TOP, LEFT}, {TOP_LEFT}},
    {"edge_inner_corner_up_right", true, {}, {TOP, RIGHT}, {TOP_RIGHT}},
    {"edge_inner_corner_down_left", true, {}, {BOTTOM, LEFT}, {BOTTOM_LEFT}},
    {"edge_inner_corner_down_right", true, {}, {BOTTOM, RIGHT}, {BOTTOM_RIGHT}},
};

}  // namespace

void WaterView::createImage(bool centred) {
    TouchableGameComponentView::createImage(centred);
    updateEdges(static_cast<Water&>(component()).allWithWaterDirections());
}

void WaterView::updateEdges(DirectionTypes withWater) {
    directions_ = withWater;
    // The shore is rebuilt whole, since one more direction can both remove and add pieces: water
    // at TOP that joins water at LEFT takes away "edge_up", and brings "edge_inner_corner_up_left"
    // if TOP_LEFT is still dry.
    releaseShore();
    for (const GameCellBackEdgeType& each : shorePieces) {
        if (!each.shouldExist(withWater)) continue;
        shore_.push_back(resources().getComponentImage("water_" + std::string(each.id)));
        addChild(shore_.back());
    }
}

void WaterView::updateView(const GameCell& cell) {
    // The cell must be a neighbour of this one, as the direction is taken for granted.
    const DirectionType direction = *component().cell()->getNeighborCellDirection(cell);
    // A direction that is known already leaves the shore as it is.
    if (!directions_.has(direction)) updateEdges(directions_ | DirectionTypes{direction});
}

void WaterView::releaseShore() {
    for (const Ref<BoardImage>& each : std::exchange(shore_, {})) each->release();
}

void WaterView::release() {
    releaseShore();
    TouchableGameComponentView::release();
}

WaterShowAnimation::WaterShowAnimation(const GameComponentCreationParams& params,
                                       GameComponentView& view, IAnimationFactory& factory)
    : ShowCommand(factory, &view, 0.1),
      view_(static_cast<WaterView&>(view)),
      cell_(*params.cell),
      factory_(factory) {}

void WaterShowAnimation::execute() {
    const std::string kind(view_.component().name());
    DirectionTypes withWater;
    for (const auto& [direction, name] : Names<DirectionType>::all) {
        // Beyond the edge of the board there is no cell, which counts as dry.
        const GameCell* next = cell_.getNeighborCell(direction);
        GameComponentView* water =
            next ? factory_.board().getCellView(*next).getComponentViewByName(kind) : nullptr;
        // Hidden water comes later in the move, and joins this one then.
        if (!water || !water->visible()) continue;
        withWater = withWater | DirectionTypes{direction};
        // The joint has two sides: the neighbour drops its beach here, this cell drops its own
        // after the loop.
        static_cast<WaterView*>(water)->updateView(cell_);
    }
    // Replaces the set from createImage() before the fade begins, so the water appears with the
    // right shore.
    view_.updateEdges(withWater);
    factory_.updateGoal({.taskID = kind});
    ShowCommand::execute();
}

}  // namespace view::games
