#pragma once

#include <array>
#include <numbers>

#include "match3/core/named.h"

namespace match3 {

/// The eight directions of the board. Rows grow downwards.
enum class DirectionType : uint8_t {
    LEFT,
    RIGHT,
    TOP,
    BOTTOM,
    TOP_LEFT,
    TOP_RIGHT,
    BOTTOM_LEFT,
    BOTTOM_RIGHT,
};

template <>
struct Names<DirectionType> {
    using enum DirectionType;
    static constexpr std::string_view title = "DirectionType";
    static constexpr Named<DirectionType> all[] = {
        {LEFT, "left"},
        {RIGHT, "right"},
        {TOP, "top"},
        {BOTTOM, "bottom"},
        {TOP_LEFT, "top_left"},
        {TOP_RIGHT, "top_right"},
        {BOTTOM_LEFT, "bottom_left"},
        {BOTTOM_RIGHT, "bottom_right"},
    };
};

struct MoveVector {
    int columns;
    int rows;
};

constexpr MoveVector moveVector(DirectionType direction) {
    constexpr MoveVector vectors[] = {{-1, 0},  {1, 0},  {0, -1}, {0, 1},
                                      {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
    return vectors[indexOf(direction)];
}

/// The angle at which something that looks that way is drawn: radians, 0 to the right, clockwise.
constexpr double rotation(DirectionType direction) {
    constexpr double eighths[] = {-4, 0, -2, 2, -3, -1, 3, 1};
    return eighths[indexOf(direction)] * std::numbers::pi / 4;
}

constexpr DirectionType oppositeDirection(DirectionType direction) {
    using enum DirectionType;
    constexpr DirectionType opposites[] = {RIGHT,        LEFT,        BOTTOM,    TOP,
                                           BOTTOM_RIGHT, BOTTOM_LEFT, TOP_RIGHT, TOP_LEFT};
    return opposites[indexOf(direction)];
}

/// The directions in which neighbours are swapped, matched and hit, in the order in which the whole
/// model looks at them.
inline constexpr std::array swapDirections = {DirectionType::LEFT, DirectionType::RIGHT,
                                              DirectionType::TOP, DirectionType::BOTTOM};

constexpr bool isSwapDirection(DirectionType direction) {
    return direction <= DirectionType::BOTTOM;
}

/// The direction nearest to a drag; a drag of no length goes to the right.
DirectionType getDirectionByMoveOffset(double x, double y);

/// How an object lies that spans several cells.
enum class LayoutType : uint8_t { HORIZONTAL, VERTICAL };

template <>
struct Names<LayoutType> {
    using enum LayoutType;
    static constexpr std::string_view title = "LayoutType";
    static constexpr Named<LayoutType> all[] = {{HORIZONTAL, "h"}, {VERTICAL, "v"}};
};

}  // namespace match3
