#pragma once

#include "board/package.h"
#include "match3/core/direction_type.h"
#include "platform/display/geometry.h"

namespace view::games {

using DirectionTypes = SetOf<DirectionType>;

/// A piece of the line around an area of cells. Each cell of the area draws its share of it, by the
/// neighbours that belong to the area, too. The board has such a line, and so has water.
struct GameCellBackEdgeType {
    /// The end of its pictures' names.
    std::string_view id;
    bool isCorner;
    /// Where its middle lies, as a share of the cell.
    Point anchor;
    DirectionTypes mustExist;
    DirectionTypes mustNotExist;

    constexpr bool shouldExist(DirectionTypes neighbours) const {
        const DirectionTypes others = DirectionTypes::allBut(mustNotExist);
        return (neighbours | mustExist) == neighbours && (neighbours | others) == others;
    }
};

namespace outline {
using enum DirectionType;

/// In the order in which they are drawn.
inline constexpr GameCellBackEdgeType pieces[] = {
    {"edge_left", false, {0, 0.5}, {}, {LEFT}},
    {"edge_inner_corner_up_right", true, {0, 0}, {TOP_LEFT}, {LEFT}},
    {"edge_inner_corner_down_right", true, {0, 1}, {BOTTOM_LEFT}, {LEFT}},
    {"edge_outer_corner_up_left", true, {0, 0}, {}, {LEFT, TOP, TOP_LEFT}},
    {"edge_outer_corner_down_left", true, {0, 1}, {}, {LEFT, BOTTOM, BOTTOM_LEFT}},
    {"edge_right", false, {1, 0.5}, {}, {RIGHT}},
    {"edge_inner_corner_down_left", true, {1, 1}, {BOTTOM_RIGHT}, {RIGHT}},
    {"edge_inner_corner_up_left", true, {1, 0}, {TOP_RIGHT}, {RIGHT}},
    {"edge_outer_corner_up_right", true, {1, 0}, {}, {RIGHT, TOP, TOP_RIGHT}},
    {"edge_outer_corner_down_right", true, {1, 1}, {}, {RIGHT, BOTTOM, BOTTOM_RIGHT}},
    {"edge_up", false, {0.5, 0}, {}, {TOP}},
    {"edge_down", false, {0.5, 1}, {}, {BOTTOM}},
};

/// Where four cells of the board meet.
inline constexpr GameCellBackEdgeType innerCornerEdge = {
    "inner_corner_edge", true, {1, 1}, {RIGHT, BOTTOM, BOTTOM_RIGHT}, {}};
}  // namespace outline

}  // namespace view::games
