/*
 * Lists the numbered level files of a folder and finds the neighbours of a level among them. The
 * folder is read once, in the constructor, so files created later don't show up in an existing
 * object. Neighbours go by place in the sorted list, not by number: with levels 3, 5 and 9, the
 * one after 5 is 9.
 */
#include "editor/view/match3Editor/helpers/level_files_info.h"

#include <algorithm>
#include <charconv>

#include "platform/system/file.h"

namespace view::match3Editor {

using model::gameLevels::LevelId;

LevelFilesInfo::LevelFilesInfo(std::string path) : path_(std::move(path)) {
    const File folder(path_);
    if (!folder.isFolder()) throw FileError("There is no folder " + path_);
    for (const File& each : folder.list()) {
        const int number = levelNumberOf(each.name());
        if (number > 0 && !each.isFolder()) levels_.push_back(make<LevelId>(number, path_));
    }
    std::ranges::sort(levels_, {}, [](const LevelRef& each) { return each->index(); });
}

LevelFilesInfo::LevelRef LevelFilesInfo::beside(const model::gameLevels::ILevelId& level,
                                                int step) const {
    const auto found = std::ranges::find(levels_, level.index(),
                                         [](const LevelRef& each) { return each->index(); });
    // For an unlisted level this is mere arithmetic; nothing is dereferenced until the checks
    // below have passed.
    const auto place = found - levels_.begin() + step;
    if (found == levels_.end() || place < 0 || place >= std::ssize(levels_)) return nullptr;
    return levels_[static_cast<size_t>(place)];
}

int levelNumberOf(const std::string& fileName) {
    constexpr std::string_view prefix = "level_";
    if (!fileName.starts_with(prefix)) return 0;
    int number = 0;
    std::from_chars(fileName.data() + prefix.size(), fileName.data() + fileName.size(), number);
    // Parsing stops at the first character that is no digit, so the name is rebuilt from the
    // number and compared. "level_12.xml" yields 12 but is refused, as level 12 is
    // "level_0012.xml". Missing digits or a number too large for int leave 0.
    return number > 0 && make<LevelId>(number)->fileName() == fileName ? number : 0;
}

std::string shippedBoardDataFolder() {
    return File(File::installation().path() + "/asseets/data/games/Match3Game").path();
}

std::string shippedLevelsFolder() {
    return shippedBoardDataFolder() + "/levels_10";
}

}  // namespace view::match3Editor
