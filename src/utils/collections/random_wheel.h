#pragma once

#include <vector>

#include "platform/core/random.h"

namespace utils {

/// Draws items at random, each as often as its weight says. Items without a weight above 0 never
/// come.
template <class Item>
class RandomWheel {
public:
    /// `weight(item, index)` is asked once for each item.
    template <class Weight>
    RandomWheel(const std::vector<Item>& items, Weight weight) {
        double total = 0;
        for (size_t i = 0; i < items.size(); ++i) {
            const double own = weight(items[i], i);
            if (own > 0) ranges_.push_back({items[i], total += own});
        }
    }

    /// An empty item when there is nothing to draw.
    Item takeObject() const {
        if (ranges_.empty()) return Item();
        const double drawn = Random::shared().next() * ranges_.back().end;
        for (const Range& each : ranges_) {
            if (drawn < each.end) return each.item;
        }
        return ranges_.back().item;
    }

private:
    /// An item is drawn by the numbers from the end of the range before its own up to `end`.
    struct Range {
        Item item;
        double end;
    };
    std::vector<Range> ranges_;
};

}  // namespace utils
