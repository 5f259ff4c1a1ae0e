#pragma once

namespace utils {

/// An amount before and after a change.
struct ValueChange {
    int lastValue = 0;
    int currentValue = 0;
};

}  // namespace utils
