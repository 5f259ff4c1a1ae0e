#pragma once

#include <limits>

#include "board/releasable.h"
#include "platform/display/display_object.h"

namespace view::games {

/// Something through which the board takes touches, as a whole: it doesn't matter which of its
/// pictures is hit. The board acts when a touch begins, so that it feels quick.
class TouchableView : public Container, public virtual IReleasable {
public:
    TouchableView() { setTouchGroup(true); }

    /// A touch began on it.
    Signal<> touched;
    /// A touch ended over it without having gone far.
    Signal<> clicked;
    /// A touch has gone far enough to be a drag: told once per touch, with the way from where it
    /// began, in stage units.
    Signal<const Point&> moved;

    /// Tells the cell on which this view lies of touches, in place of the cell before. Null tells
    /// none.
    void setSignalListener(Object* cell, std::function<void()> onTouched = {},
                           std::function<void(const Point&)> onMoved = {});

    /// How far a touch must go along one axis to be a drag, in the view's own units.
    void setMinMoveOffset(double offset) { minMoveOffset_ = offset; }

    /// Whether the view takes touches. Off at first.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);

    /// Takes the view off the screen; it tells nobody of touches any more.
    void release() override;

private:
    void onTouch(const TouchEvent& event);

    double minMoveOffset_ = std::numeric_limits<double>::infinity();
    bool enabled_ = false;
    Touch::Phase lastTouchPhase_ = Touch::Phase::Hover;
    Slot touches_;
    Slot cellTouched_, cellMoved_;
};

using ITouchable = TouchableView;

/// Shows that the player has chosen it.
class ISelectable : public virtual Object {
public:
    virtual bool selected() const = 0;
    virtual void setSelected(bool selected) = 0;
};

}  // namespace view::games
