#pragma once

#include <string>
#include <vector>

/// How somebody plays.
struct Habits {
    /// How many levels he plays in one go, and how many hours he stays away then.
    struct Visit {
        int levels = 6;
        double hours = 4.1;
    };
    /// The last one is followed by the first.
    std::vector<Visit> visits{Visit()};
    /// Until this level he only presses play.
    int storyFrom = 1;
    /// So many games of three he loses.
    int losses = 0;

    /// "7:13,5:27": seven levels, thirteen hours, five levels, …
    static std::vector<Visit> readVisits(const std::string& text);
};
