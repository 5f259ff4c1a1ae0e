#pragma once

#include <array>
#include <functional>

#include "platform/display/display_object.h"
#include "view/games/package.h"
#include "view/games/releasable.h"

namespace view::games {

/// Something through which the board takes touches, as a whole: it doesn't matter which of its
/// pictures is hit.
class TouchableView : public Container, public virtual IReleasable {
public:
    TouchableView() { setTouchGroup(true); }

    /// A touch began on it.
    Signal<TouchableView&> touched;
    /// A touch ended over it without having moved far.
    Signal<TouchableView&> clicked;
    /// A touch has gone far enough to be a drag, told once per touch, with the way from where it
    /// began in stage units.
    Signal<TouchableView&, const Point&> moved;

    /// Off at first.
    bool enabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);

    /// Off the screen, and deaf.
    void release() override;

private:
    void onTouch(TouchEvent& event);

    enum class Phase : uint8_t { None, Began, Moved, Ended };

    bool enabled_ = false;
    Phase lastTouchPhase_ = Phase::None;
    Point touchGlobalPosition_;
    Slot touches_;
};

using ITouchable = TouchableView;

/// Shows that the player has chosen it.
class ISelectable : public virtual Object {
public:
    virtual bool selected() const = 0;
    virtual void setSelected(bool selected) = 0;
};

}  // namespace view::games
