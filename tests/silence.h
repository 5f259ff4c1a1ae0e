#pragma once

#include <cstdlib>

/// Base of tests whose games find no audio device. Nothing decodes music then, which takes most of
/// the time, and the memory that the mixer holds by a clock of its own.
class Silence {
protected:
    Silence() { setenv("SDL_AUDIODRIVER", "none such", 1); }
    ~Silence() { setenv("SDL_AUDIODRIVER", "dummy", 1); }
};
