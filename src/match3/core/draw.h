#pragma once

#include <vector>

#include "platform/core/random.h"

namespace match3 {

/// Takes one item out of the list, whichever chance chooses. There must be one.
template <class T>
T draw(std::vector<T>& items, Random& random) {
    const auto chosen = items.begin() + random.below(static_cast<int>(items.size()));
    T item = std::move(*chosen);
    items.erase(chosen);
    return item;
}

}  // namespace match3
