#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace art {

std::string readFile(const std::filesystem::path& file);

/// All files of a folder, however deep, whose names end so.
std::vector<std::filesystem::path> filesIn(const std::filesystem::path& folder,
                                           std::string_view ending);

/// Everything that was made for the game, by name, and what in a file asks for more than that.
struct Content {
    using Names = std::set<std::string>;

    static const Content& made();

    /// How many pictures a clip has whose names begin so.
    int frames(const std::string& prefix) const;

    /// The names in C++ code that stand for nothing. A text is a name when it is given to a
    /// function that takes one, or looks like one (see `looksMissing`). What the code adds to it,
    /// by `+` or in place of a `%s`, may be anything.
    Names missingInCode(std::string_view code) const;
    Names missingInLayout(const std::string& json) const;
    Names missingInData(const std::string& xml) const;

    const std::filesystem::path folder = POMKI_ASSEETS;
    Names textures, pictures, skeletons, animations, events, skins, sounds, soundTriggers;
    Names blankTextures;
    /// Names of other things, which may well look like those of pictures: atlases, layouts, their
    /// elements and fonts, what sounds answer to, and the counters of trips.
    Names others;

private:
    Content();
    void readAtlases();
    void readSkeletons();
    void readLayouts();
    void readSounds();

    /// Whether `pattern` is of a kind of names that pictures or skeletons have, and none has it:
    /// it ends in ".png", begins with "ui_", or begins with the same two words as one of them.
    bool looksMissing(const std::string& pattern) const;

    Names families_;
};

}  // namespace art
