/*
 * Turns a drag into one of the eight directions by rounding its angle to the nearest eighth of a
 * turn.
 */
#include "match3/core/direction_type.h"

#include <cmath>

namespace match3 {

DirectionType getDirectionByMoveOffset(double x, double y) {
    using enum DirectionType;
    constexpr DirectionType clockwise[] = {RIGHT, BOTTOM_RIGHT, BOTTOM, BOTTOM_LEFT,
                                           LEFT,  TOP_LEFT,     TOP,    TOP_RIGHT};
    const long eighths = std::lround(std::atan2(y, x) / (std::numbers::pi / 4));
    // The angle gives -4 to 4, and adding 8 keeps the remainder from being negative: straight up,
    // (0, -1), gives -2, then 6, which is TOP.
    return clockwise[(eighths + 8) % 8];
}

}  // namespace match3
