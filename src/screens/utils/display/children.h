#pragma once

#include <string_view>

#include "platform/display/display_object.h"
#include "utils/package.h"

namespace utils {

/// Shows the children of that name and hides all others: an icon with a picture for each kind.
inline void showChild(const Container& container, std::string_view name) {
    for (const Ref<DisplayObject>& child : container.children()) {
        child->setVisible(child->name() == name);
    }
}

/// The children as they are now, for whoever changes the container while going through them.
inline std::vector<Ref<DisplayObject>> childs(const Container& container) {
    return container.children();
}

}  // namespace utils
