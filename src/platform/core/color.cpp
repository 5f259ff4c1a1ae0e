#include "platform/core/color.h"

#include <algorithm>
#include <cmath>

int colorMix(int from, int to, double ratio) {
    // Curves that overshoot stay at the last colour.
    ratio = std::clamp(ratio, 0.0, 1.0);
    int result = 0;
    for (const int shift : {16, 8, 0}) {
        const double a = from >> shift & 0xFF;
        const double b = to >> shift & 0xFF;
        result |= static_cast<int>(std::sqrt(a * a + (b * b - a * a) * ratio)) << shift;
    }
    return result;
}
