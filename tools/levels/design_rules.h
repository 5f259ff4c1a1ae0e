#pragma once

#include <map>
#include <string>

#include "levels/level_shelf.h"

// What a level must be beyond playable. Each `flawOf…` tells the first thing that is wrong, or
// nothing. Cells are "ROW,COLUMN", from 0.

namespace match3::design {

/// How many of 100 games the bot should win.
struct WinBand {
    int least = 0;
    int most = 100;

    int middle() const { return (least + most) / 2; }
    bool holds(double percent) const { return percent >= least && percent <= most; }
};

/// A hard level says so in its sentence: "Hard: …".
bool isHard(const std::string& sentence);
WinBand winBandOf(const LevelName& name, const std::string& sentence);

/// It fits the screen, keeps clear of the pause button and shows nothing before its time.
std::string flawOfPlace(const LevelName& name, const LevelAsset& level);
/// Its objects can lie on each other as they do, and new items reach every open cell.
std::string flawOfBoard(const LevelAsset& level);
/// With each of so many seeds it begins at rest, without a match and with a move.
std::string flawOfStart(LevelAsset& level, int seeds);

/// Knows many levels, and tells which of them one resembles.
class Likenesses {
public:
    /// Adds a level, in place of an earlier one of that name.
    void add(const LevelName& name, const LevelAsset& level);
    /// It is nearly another board, recoloured or mirrored; or the level before or after it has its
    /// outline or its goals.
    std::string flawOf(const LevelName& name) const;

private:
    struct Look {
        int rows = 0;
        int columns = 0;
        /// The kinds on each cell; none for a hole.
        std::vector<std::optional<GameComponentTypes>> cells;
        std::vector<std::string> goals;

        bool resembles(const Look& other) const;
        bool hasOutlineOf(const Look& other) const;
    };
    std::map<LevelName, Look> looks_;
};

}  // namespace match3::design
