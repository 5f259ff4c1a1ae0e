#pragma once

#include <string>
#include <vector>

#include "levels/level_shelf.h"

namespace match3::design {

/// A level as its author draws it. It has all but its moves.
///
///     level 42 Ice slides down two chutes.
///     goals ice, item1 ~30
///     # ? ? i ? ? #
///     …
struct Sketch {
    LevelName name;
    std::string sentence;
    std::string drawing = {};
    std::vector<std::string> goals = {};
    int colours = 5;
    /// Whether items come in only where the drawing says. Otherwise they also do at the top of
    /// every column.
    bool inletsDrawn = false;

    /// Whether a goal has a count with "~", which may be stretched.
    bool isElastic() const;
    /// The text of its level file, with the elastic counts stretched by that factor. What can't be
    /// read is an error.
    std::string levelFile(int moves, double stretch = 1) const;
};

/// All sketches of a text. A line before the first one that isn't a `let` is an error.
std::vector<Sketch> readSketches(const std::string& text);

}  // namespace match3::design
