/*
 * Places layers of different sizes in one scroller, so that they reach their edges together. The
 * largest width and height make up the content, and every other layer is placed by the share of
 * the way that has been scrolled. Sizes are remembered from the first useful measurement.
 */
#include "screens/assets/ui/paralax_layout.h"

#include <algorithm>

namespace assets {
namespace {

/// Where a layer begins on the content, along one axis.
double placeOf(double layer, double content, double view, double scroll) {
    // With content 1000, view 400 and scroll 300 the share is 0.5. A layer of 700 begins at 150,
    // and one of 200 at 400, which is the middle of the view. Content that fits the view has a
    // share of 0, which also avoids dividing by zero.
    const double share = content > view ? scroll / (content - view) : 0;
    if (layer >= view) return (content - layer) * share;
    return (content - view) * share + (view - layer) / 2;
}

}  // namespace

Layout::Result ParalaxLayout::layout(const Items& items, const ViewPort& port) {
    // Layers that no longer exist leave an empty weak reference behind.
    std::erase_if(sizes_, [](const auto& each) { return !each.first; });
    double width = 0, height = 0;
    // All layers must be measured before the first is placed, since each place depends on the
    // largest.
    for (DisplayObject* each : items) {
        const Rectangle size = sizeOf(*each);
        width = std::max(width, size.width);
        height = std::max(height, size.height);
    }
    const Result result{port.widthFor(width), port.heightFor(height), width, height};
    for (DisplayObject* each : items) {
        const Rectangle size = sizeOf(*each);
        each->setPosition(placeOf(size.width, width, result.viewPortWidth, port.scrollX),
                          placeOf(size.height, height, result.viewPortHeight, port.scrollY));
    }
    return result;
}

Rectangle ParalaxLayout::sizeOf(DisplayObject& layer) {
    for (const auto& [known, size] : sizes_) {
        if (known.get() == &layer) return size;
    }
    const Rectangle size{0, 0, layer.width(), layer.height()};
    // A layer without a size yet isn't remembered, so it is measured again at the next layout.
    if (size.width > 0 && size.height > 0) sizes_.emplace_back(&layer, size);
    return size;
}

}  // namespace assets
