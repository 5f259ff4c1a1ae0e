/*
 * Writes the current shares as text, the width's before the height's.
 */
#include "screens/utils/geom/point_in_rect.h"

#include "platform/core/value.h"

namespace utils {

std::string PointByRatio::toString() const {
    return "PointByRatio(" + numberToText(ratio_.x) + ", " + numberToText(ratio_.y) + ")";
}

}  // namespace utils
