/*
 * Turns raw touch events into signals: touched at the start, moved once when the drag is long
 * enough, clicked at the end if there was no drag. setEnabled subscribes to the events,
 * setSignalListener ties one cell to touched and moved, and release undoes both.
 */
#include "board/field/touchable_view.h"

#include <cmath>

namespace view::games {

void TouchableView::setSignalListener(Object* cell, std::function<void()> onTouched,
                                      std::function<void(const Point&)> onMoved) {
    cellTouched_.remove();
    cellMoved_.remove();
    if (!cell) return;
    cellTouched_ = touched.add(cell, std::move(onTouched));
    cellMoved_ = moved.add(cell, std::move(onMoved));
}

void TouchableView::setEnabled(bool enabled) {
    enabled_ = enabled;
    // Disabling keeps the subscription and onTouch ignores the events, so enabling again must not
    // subscribe twice.
    if (enabled && !touches_.connected()) {
        touches_ = on<TouchEvent>(this, [this](const TouchEvent& event) { onTouch(event); });
    }
}

void TouchableView::release() {
    setEnabled(false);
    touches_.remove();
    setSignalListener(nullptr);
    removeFromParent();
}

void TouchableView::onTouch(const TouchEvent& event) {
    const Touch* touch = enabled_ ? event.touch(this) : nullptr;
    if (!touch) return;
    switch (touch->phase) {
        case Touch::Phase::Began:
            lastTouchPhase_ = Touch::Phase::Began;
            touched.dispatch();
            break;
        case Touch::Phase::Moved: {
            if (lastTouchPhase_ == Touch::Phase::Moved) break;
            const Point own = touch->location(*this) - globalToLocal(touch->start);
            // The longer axis decides: with an offset of 20, a way of (15, -22) is a drag and (15,
            // 15) isn't. Until an offset is set it is infinite, and no finite way counts.
            if (std::max(std::abs(own.x), std::abs(own.y)) < minMoveOffset_) break;
            lastTouchPhase_ = Touch::Phase::Moved;
            moved.dispatch(touch->position - touch->start);
            break;
        }
        case Touch::Phase::Ended: {
            // After a drag the phase is Moved, so no click follows.
            const bool tapped = lastTouchPhase_ == Touch::Phase::Began;
            lastTouchPhase_ = Touch::Phase::Ended;
            if (tapped && hitTest(touch->location(*this))) clicked.dispatch();
            break;
        }
        default:
            break;
    }
}

}  // namespace view::games
