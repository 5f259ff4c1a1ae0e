#pragma once

#include <functional>
#include <utility>

#include "platform/display/display_event.h"

/// Calls a function for each tap on a display object, for as long as somebody holds the handle.
class TouchHandle final : public ISuspended {
public:
    TouchHandle(DisplayObject* target, std::function<void()> handler)
        : target_(target), handler_(std::move(handler)) {}
    void init() override;

    /// The touch that is under way turned out to be a drag: it is no tap any more.
    void cancelClick() { cancelled_ = true; }

    /// While it is disabled no touch is noticed, not even its beginning.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

    void release() override { slot_.remove(); }

private:
    void take(const TouchEvent& event);

    Weak<DisplayObject> target_;
    std::function<void()> handler_;
    bool enabled_ = true;
    bool cancelled_ = false;
    Slot slot_;
};
