#include "match3/level/level_asset.h"

#include <algorithm>

namespace match3 {

const GameComponentParams* GameCellAsset::find(GameComponentType kind) const {
    const auto found = std::ranges::find(gameComponents, kind, &GameComponentParams::componentType);
    return found == gameComponents.end() ? nullptr : &*found;
}

const LevelGeneratorPatternAsset& LevelAsset::getPattern(int rank) const {
    if (generatorPatterns.empty()) throw DataError("Level " + id + " names no generator pattern");
    const int nearest = std::clamp(rank, 0, static_cast<int>(generatorPatterns.size()) - 1);
    if (nearest != rank && logger) logger->warn("Undefined pattern for rank: {0}", {rank});
    return generatorPatterns[static_cast<size_t>(nearest)];
}

int LevelAsset::countCellsWith(GameComponentType type) const {
    return static_cast<int>(std::ranges::count_if(
        cells, [type](const GameCellAsset& each) { return each.find(type); }));
}

}  // namespace match3
