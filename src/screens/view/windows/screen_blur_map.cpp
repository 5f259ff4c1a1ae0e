#include "screens/view/windows/screen_blur_map.h"

#include <algorithm>

namespace view {

void DefaultWindowEffect::apply(DisplayObject& object) {
    if (!object.touchable()) return;
    locked_.emplace_back(&object);
    object.setTouchable(false);
}

void DefaultWindowEffect::clear(DisplayObject& object) {
    if (std::erase(locked_, &object) > 0) object.setTouchable(true);
}

void ScreenBlurMap::setEffect(DisplayObject& object, const Ref<IWindowBlurEffect>& effect) {
    const auto found =
        std::ranges::find_if(entries_, [&](const Entry& each) { return each.object == &object; });
    if (found != entries_.end()) {
        if (found->effect == effect) return;
        const Entry former = std::move(*found);
        entries_.erase(found);
        former.effect->clear(object);
    }
    if (!effect) return;
    effect->apply(object);
    entries_.push_back({&object, effect});
}

void ScreenBlurMap::clear() {
    for (const Entry& each : std::exchange(entries_, {})) each.effect->clear(*each.object);
}

}  // namespace view
