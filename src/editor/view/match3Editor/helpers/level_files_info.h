#pragma once

#include <string>
#include <vector>

#include "board/model/gameLevels/level_id.h"
#include "editor/package.h"

namespace view::match3Editor {

/// The level files of one folder.
class LevelFilesInfo final : public virtual Object {
public:
    using LevelRef = Ref<model::gameLevels::LevelId>;

    /// Looks into the folder. One that can't be listed is a `FileError`.
    explicit LevelFilesInfo(std::string path);

    const std::string& path() const { return path_; }
    /// By their numbers.
    const std::vector<LevelRef>& levels() const { return levels_; }

    /// Null at the ends, and for a level that isn't listed.
    LevelRef getNextLevel(const model::gameLevels::ILevelId& level) const {
        return beside(level, 1);
    }
    LevelRef getPreviousLevel(const model::gameLevels::ILevelId& level) const {
        return beside(level, -1);
    }

private:
    LevelRef beside(const model::gameLevels::ILevelId& level, int step) const;

    std::string path_;
    std::vector<LevelRef> levels_;
};

using ILevelFilesInfo = LevelFilesInfo;

/// 12 for "level_0012.xml". 0 for any name that isn't exactly that of a level's file.
int levelNumberOf(const std::string& fileName);

/// Where the game's own generator patterns lie, and where its levels do.
std::string shippedBoardDataFolder();
std::string shippedLevelsFolder();

}  // namespace view::match3Editor
