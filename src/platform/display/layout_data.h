#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

enum class HorizontalAlign : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Center, Bottom };

/// Where a layout shall put an object within its parent. What isn't a number is left free.
struct LayoutData {
    static constexpr double FREE = std::numeric_limits<double>::quiet_NaN();

    /// Distances from the parent's edges; two opposite ones stretch the object.
    double left = FREE;
    double right = FREE;
    double top = FREE;
    double bottom = FREE;
    /// How far the object's centre lies from the parent's.
    double centerX = FREE;
    double centerY = FREE;
    /// The share of the parent's size; in a row, of what the others leave of it.
    double percentWidth = FREE;
    double percentHeight = FREE;
    /// An object that is left out keeps its place, and nobody counts or makes room for it.
    bool included = true;
};

/// Whether a distance or a size was given, rather than left free.
inline bool isSet(double number) {
    return !std::isnan(number);
}
