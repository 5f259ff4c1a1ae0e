#pragma once

#include <cstdint>
#include <string>

/// A game that is played by touches and killed from outside, again and again, in the middle of
/// whatever it does. Each start must find what the one before had, but for its last three seconds,
/// and never a part of a transaction. Prints one line of JSON on how it went.
struct Deaths {
    int kills = 0;
    uint64_t seed = 1;
    /// A player's files, of which it gets a copy. Without them it begins a new game.
    std::string files;

    /// False when anything was lost or wrong.
    bool suffer() const;
};
