#pragma once

#include <string>

/// A finger or the mouse on the window, in pixels from the top left corner.
struct TouchInput {
    /// `Cancelled`: the touch is over, but nobody let go on purpose.
    enum class Phase { Hover, Began, Moved, Ended, Cancelled };

    Phase phase;
    double x = 0;
    double y = 0;
    /// 0 is the mouse. Fingers count from 1 and keep their number while they are down.
    int id = 0;
};

/// A turn of the mouse wheel over a point, in notches; up and right are positive.
struct WheelInput {
    double x = 0;
    double y = 0;
    double right = 0;
    double up = 0;
};

enum class Key {
    Other,
    Back,  // also Escape
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
};

struct KeyInput {
    Key key = Key::Other;
    /// What is written on the key, for shortcuts: 'a'. Typed text comes as `TextInput`.
    char32_t character = 0;
    bool shift = false;
    bool control = false;
    bool repeated = false;

    /// Keeps the system from its own answer: the back key would leave the program.
    void preventDefault() { prevented = true; }
    bool prevented = false;
};

/// Text that was typed, or that an input method shows before it is decided.
struct TextInput {
    std::string text;
    bool composing = false;
};
