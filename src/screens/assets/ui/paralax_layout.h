#pragma once

#include <utility>
#include <vector>

#include "platform/controls/layout.h"

namespace assets {

/// Lays the layers of a scene over each other in a scroller. The largest moves with the finger,
/// smaller ones lag behind so that all show their edges at the same time, and one that is smaller
/// than the view stays in its middle.
class ParalaxLayout final : public Layout {
public:
    Result layout(const Items& items, const ViewPort& port) override;
    bool requiresLayoutOnScroll() const override { return true; }

private:
    /// The size that the layer had at first: what moves about in it must not shift it.
    Rectangle sizeOf(DisplayObject& layer);

    std::vector<std::pair<Weak<DisplayObject>, Rectangle>> sizes_;
};

}  // namespace assets
