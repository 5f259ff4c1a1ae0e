#pragma once

#include <vector>

#include "screens/view/windows/window_roles.h"

namespace view {

/// What lies under a window takes no touches. What never took any doesn't begin to afterwards.
class DefaultWindowEffect final : public IWindowBlurEffect {
public:
    void apply(DisplayObject& object) override;
    void clear(DisplayObject& object) override;

private:
    std::vector<Ref<DisplayObject>> locked_;
};

/// Remembers which effect of a window lies on which object, so that each has one at the most.
class ScreenBlurMap {
public:
    /// Null is none.
    void setEffect(DisplayObject& object, const Ref<IWindowBlurEffect>& effect);
    /// Takes all effects away.
    void clear();

private:
    struct Entry {
        Ref<DisplayObject> object;
        Ref<IWindowBlurEffect> effect;
    };

    std::vector<Entry> entries_;
};

}  // namespace view
