#pragma once

#include <cstdint>
#include <string>

/// Does so many things, most of them at random: taps, drags, the back key, another size of the
/// window, a while in the background, jumps of the clock, restarts. Nothing of it may harm the
/// game. Each is a line on the error stream, and the same seed does the same again. Prints one line
/// of JSON on how it went.
struct Monkey {
    int acts = 0;
    uint64_t seed = 1;
    /// A player's files, of which it gets a copy. Without them it begins a new game.
    std::string files;
    /// Where a picture goes when nothing takes touches any more; none without it.
    std::string shots;

    /// False when it has met an error, or got stuck.
    bool play() const;
};
