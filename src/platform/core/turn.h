#pragma once

#include <cstddef>

/// One call out of the frame loop: a timer, an event, a tick, a reply. Turns nest; what ends during
/// a turn stays readable until the outermost one is over, and only then is its memory freed. So
/// nothing is ever freed under its own feet. Without a frame loop (tools, tests) the outermost
/// dispatch is the turn.
class Turn {
public:
    Turn() { ++depth_; }
    ~Turn() {
        if (depth_ == 1 && pending_) freeRemains();
        --depth_;
    }
    Turn(const Turn&) = delete;
    Turn& operator=(const Turn&) = delete;

    static bool running() { return depth_ > 0; }

    /// Frees `remains` when the outermost turn ends.
    static void leave(void* remains, void (*free)(void*));

private:
    static void freeRemains();

    static inline int depth_ = 0;
    static inline bool pending_ = false;
};
