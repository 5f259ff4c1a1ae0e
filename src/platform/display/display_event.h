#pragma once

#include <cstdint>
#include <vector>

#include "platform/core/signal.h"
#include "platform/core/value.h"
#include "platform/display/touch.h"

class DisplayObject;

/// Something that happens to a display object. A bubbling event goes from its target up to the
/// stage.
class DisplayEvent {
public:
    enum class Type : uint8_t {
        Added,             // to a parent; bubbles
        Removed,           // from its parent; bubbles, and is sent before it happens
        AddedToStage,      // sent to each object of the subtree
        RemovedFromStage,  // the same, before it happens
        EnterFrame,        // each frame, to those on the stage who listen
        Touch,             // bubbles
        Triggered,         // a button was pressed and let go; bubbles
        Change,            // a value or a selection
        Resize,
        Scroll,
        ScrollStart,
        ScrollComplete,
        FocusIn,
        FocusOut,
        Enter,   // the Enter key in a text input
        Render,  // a control was laid out anew
        Open,
        Close,
    };

    explicit DisplayEvent(Type eventType, bool bubbling = false, Value eventData = {})
        : type(eventType), bubbles(bubbling), data(std::move(eventData)) {}
    virtual ~DisplayEvent() = default;

    /// Objects further up aren't told; the other listeners of this object still are.
    void stopPropagation() { stopped_ = true; }
    /// Nobody else is told at all.
    void stopImmediatePropagation() { stopped_ = silenced_ = true; }
    bool stopped() const { return stopped_; }
    bool silenced() const { return silenced_; }

    const Type type;
    const bool bubbles;
    const Value data;
    /// The object to which it happened, and the one whose listeners are being called.
    DisplayObject* target = nullptr;
    DisplayObject* currentTarget = nullptr;

private:
    bool stopped_ = false;
    bool silenced_ = false;
};

/// A touch that changed, told to the object under it and to the ancestors of that.
class TouchEvent final : public DisplayEvent {
public:
    explicit TouchEvent(std::vector<Touch> all)
        : DisplayEvent(Type::Touch, true), touches(std::move(all)) {}

    /// The first touch whose target is `object` or something inside it, in the given phase if one
    /// is given; null when there is none, as when the mouse has just left the object.
    const Touch* touch(const DisplayObject* object) const;
    const Touch* touch(const DisplayObject* object, Touch::Phase phase) const;

    /// All that there are: the one that changed, then the others, standing still.
    const std::vector<Touch> touches;
};

/// The listeners of one object for one type of event.
class DisplaySignal final : public Signal<DisplayEvent&> {
public:
    explicit DisplaySignal(DisplayEvent::Type eventType) : type(eventType) {}

    void dispatch(DisplayEvent& event);

    const DisplayEvent::Type type;
};
