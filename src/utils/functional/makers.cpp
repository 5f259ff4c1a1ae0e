/*
 * Deals out a total by rounding its running sum and returning the differences, so rounding errors
 * don't pile up.
 */
#include "utils/functional/makers.h"

#include <cmath>

namespace utils {
namespace {

// Halves go up, also below zero.
int rounded(double number) {
    return static_cast<int>(std::floor(number + 0.5));
}

}  // namespace

std::function<int()> Portions(int total, int count) {
    struct State {
        int calls = 0;
        double sum = 0;
    };
    return [total, count, state = std::make_shared<State>()] {
        if (state->calls >= count) return 0;
        const int before = rounded(state->sum);
        state->sum += static_cast<double>(total) / count;
        // Replaces the added fractions, which may be slightly off, so the portions meet the total.
        if (++state->calls == count) state->sum = total;
        return rounded(state->sum) - before;
    };
}

}  // namespace utils
