#pragma once

#include <cstdint>
#include <string>

#include "habits.h"

/// A player of touches alone, who plays until he has won a level. Prints one line of JSON on how it
/// went, and on the way what he does.
struct Journey {
    int level = 0;
    uint64_t seed = 1;
    /// His files, if he has played before. They are kept up to date.
    std::string files;
    /// For a picture of each thing that he hasn't seen before.
    std::string shots;
    Habits habits;

    /// False when he has got stuck or has met an error.
    bool make() const;
};
