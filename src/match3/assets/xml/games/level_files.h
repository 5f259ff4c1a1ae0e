#pragma once

#include <filesystem>
#include <functional>

#include "match3/assets/xml/games/generator_patterns.h"
#include "match3/level/level_asset.h"

namespace match3 {

/// Levels straight from the disk, for tools that run without the game around them.
class LevelFiles {
public:
    using Remark = std::function<void(const std::string& text)>;

    /// `folder` holds energy.xml and generator_patterns.xml. `remark` hears of what is odd about a
    /// level that can be played all the same.
    explicit LevelFiles(std::filesystem::path folder, Remark remark = {});

    /// The file of that level of the main sequence.
    std::filesystem::path fileOf(int index) const;

    /// The level, ready to be played with a pattern: the one of that id, or else the one that a
    /// player of rank 0 gets. Whatever is wrong, with the pattern of any rank too, is a `DataError`
    /// that names the file.
    Ref<LevelAsset> load(const std::filesystem::path& file,
                         std::optional<int> patternID = std::nullopt) const;
    /// The same for the text of such a file.
    Ref<LevelAsset> read(const std::filesystem::path& file, std::string_view text,
                         std::optional<int> patternID = std::nullopt) const;
    /// The level with a pattern from elsewhere, whichever ones it names itself.
    Ref<LevelAsset> loadWith(const std::filesystem::path& file,
                             const GeneratorPatternAsset& pattern) const;

    static std::string textOf(const std::filesystem::path& file);

private:
    template <class Record, class... More>
    Ref<Record> readAs(const std::filesystem::path& file, std::string_view text,
                       More&&... more) const;

    std::filesystem::path folder_;
    Ref<Injector> injector_ = make<Injector>();
    Ref<assets::AssetEnvironmentRoot> root_ = make<assets::AssetEnvironmentRoot>(*injector_);
    EnergyAsset energy_;
    Ref<GeneratorPatternAssetList> patterns_;
};

}  // namespace match3
