#pragma once

#include <compare>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

#include "match3/assets/xml/games/level_files.h"

namespace match3::design {

/// A level of the main sequence, "41", or of a side sequence, "trip_1/3".
struct LevelName {
    /// Empty for the main one.
    std::string sequence;
    int index = 0;

    static LevelName parse(const std::string& text);
    std::string text() const;
    bool isMain() const { return sequence.empty(); }

    auto operator<=>(const LevelName&) const = default;
};

/// The level files of a folder, whether or not levels.xml knows them yet. Each side sequence has a
/// folder of its name.
class LevelShelf {
public:
    static constexpr const char* gamesOwn = "asseets/data/games/Match3Game";

    explicit LevelShelf(const std::filesystem::path& folder = gamesOwn)
        : folder_(folder), files_(folder) {}

    /// All that are there in order, the main sequence first.
    static std::vector<LevelName> namesIn(const std::filesystem::path& folder);
    std::vector<LevelName> names() const { return namesIn(folder_); }
    /// Those of "41-60", "77" or "trip_1" that are there. A range without any is an error.
    std::vector<LevelName> names(std::span<const std::string> ranges) const;

    const LevelFiles& files() const { return files_; }
    std::filesystem::path fileOf(const LevelName& name) const;
    Ref<LevelAsset> load(const LevelName& name) const { return files_.load(fileOf(name)); }
    /// The idea of the level, which stands at the top of its file.
    std::string sentenceOf(const LevelName& name) const;
    void save(const LevelName& name, const std::string& text) const;

    /// Adds to levels.xml the main levels that follow its last one without a gap, and marks the
    /// hard ones. Tells the last.
    int enterNewLevels() const;

private:
    std::filesystem::path folder_;
    LevelFiles files_;
};

/// Whole or not at all, so that others may read the folder meanwhile.
void replaceFile(const std::filesystem::path& file, const std::string& text);

}  // namespace match3::design
