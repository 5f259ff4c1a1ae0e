/*
 * Finds the touches that concern an object by the path each touch carries, and calls a signal's
 * listeners in turn until the event is silenced.
 */
#include "platform/display/display_event.h"

#include <algorithm>

#include "platform/display/display_object.h"

// Null is turned away first, so it can't match a path entry that reads as null.
bool Touch::isTouching(const DisplayObject* object) const {
    return object &&
           std::any_of(path.begin(), path.end(),
                       [object](const Weak<DisplayObject>& each) { return each.get() == object; });
}

Point Touch::location(const DisplayObject& object) const {
    return object.globalToLocal(position);
}

Point Touch::previousLocation(const DisplayObject& object) const {
    return object.globalToLocal(previous);
}

const Touch* TouchEvent::touch(const DisplayObject* object) const {
    for (const Touch& each : touches) {
        if (each.isTouching(object)) return &each;
    }
    return nullptr;
}

const Touch* TouchEvent::touch(const DisplayObject* object, Touch::Phase phase) const {
    for (const Touch& each : touches) {
        if (each.phase == phase && each.isTouching(object)) return &each;
    }
    return nullptr;
}

// The event is asked before each step, so stopImmediatePropagation keeps the next listener from
// being called, while stopPropagation alone doesn't end this loop.
void DisplaySignal::dispatch(DisplayEvent& event) {
    Walk walk(*this);
    while (!event.silenced()) {
        core::Listener* listener = walk.next();
        if (!listener) return;
        call(*listener, event);
    }
}
