#pragma once

#include <cstdint>

namespace utils {

/// -1, 0 or 1; 0 for not-a-number.
inline int sign(double number) {
    return (number > 0) - (number < 0);
}

inline bool isDigit(char c) {
    return c >= '0' && c <= '9';
}

/// Scatters neighbouring numbers, always the same way: what sways or blinks needn't do it in step.
inline int32_t xorShiftHashCode(int32_t value) {
    const int32_t mixed = value ^ static_cast<int32_t>(static_cast<uint32_t>(value) << 11);
    constexpr int32_t seed = 675123;
    return seed ^ (seed >> 19) ^ mixed ^ (mixed >> 8);
}

}  // namespace utils
