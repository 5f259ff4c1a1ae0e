#pragma once

#include "platform/controls/layout_group.h"

namespace view {

/// The place of what is as large as its parent.
inline constexpr LayoutData WHOLE_PARENT = {.left = 0, .right = 0, .top = 0, .bottom = 0};

/// Makes a group as large as its parent; its own children are placed by their anchors.
inline void fillParent(LayoutGroup& group) {
    group.setLayout(make<AnchorLayout>());
    group.setLayoutData(WHOLE_PARENT);
}

/// A new such group.
inline Ref<LayoutGroup> makeLayer() {
    const auto layer = make<LayoutGroup>();
    fillParent(*layer);
    return layer;
}

}  // namespace view
