#pragma once

#include <cstdint>
#include <vector>

#include "platform/core/signal.h"
#include "platform/core/value.h"
#include "platform/display/touch.h"
#include "platform/system/input.h"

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
        Wheel,             // the mouse wheel was turned over the object; bubbles
        Key,               // to the object with the focus, as are the next three
        Text,
        FocusIn,
        FocusOut,
        Triggered,  // a button was pressed and let go; bubbles
        Change,     // a value or a selection
        Resize,
        Scroll,
        ScrollStart,
        ScrollComplete,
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
    static constexpr Type TYPE = Type::Touch;

    explicit TouchEvent(std::vector<Touch> all)
        : DisplayEvent(TYPE, true), touches(std::move(all)) {}

    /// The first touch whose target is `object` or something inside it, in the given phase if one
    /// is given; null when there is none, as when the mouse has just left the object.
    const Touch* touch(const DisplayObject* object) const;
    const Touch* touch(const DisplayObject* object, Touch::Phase phase) const;

    /// All touches: the one that changed, then the others, standing still.
    const std::vector<Touch> touches;
};

class WheelEvent final : public DisplayEvent {
public:
    static constexpr Type TYPE = Type::Wheel;

    WheelEvent(const Point& place, const Point& turned)
        : DisplayEvent(TYPE, true), position(place), notches(turned) {}

    /// In stage units.
    const Point position;
    /// Right and up are positive.
    const Point notches;
};

/// A key, unless it typed a text.
class KeyEvent final : public DisplayEvent {
public:
    static constexpr Type TYPE = Type::Key;

    explicit KeyEvent(KeyInput& pressed) : DisplayEvent(TYPE), input(pressed) {}

    KeyInput& input;
};

/// A text that was typed, or that an input method shows before it is decided.
class TextEvent final : public DisplayEvent {
public:
    static constexpr Type TYPE = Type::Text;

    explicit TextEvent(const TextInput& typed) : DisplayEvent(TYPE), input(typed) {}

    const TextInput& input;
};

/// The listeners of one object for one type of event.
class DisplaySignal final : public Signal<DisplayEvent&> {
public:
    explicit DisplaySignal(DisplayEvent::Type eventType) : type(eventType) {}

    void dispatch(DisplayEvent& event);

    const DisplayEvent::Type type;
};
