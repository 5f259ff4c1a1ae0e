#pragma once

#include <map>

#include "match3/boards.h"
#include "match3/components/component_stacking.h"

namespace match3::test {

/// A board of nothing but items, with holes, portals and places where items come in, none of them
/// where a designer would put it.
inline Ref<LevelAsset> raggedLevel(Random& random, int rows, int columns) {
    Ref<LevelAsset> level = levelOf("");
    level->rowCount = rows;
    level->columnCount = columns;
    const double holes = random.next() * 0.3;
    std::vector<size_t> playable;
    for (int i = 0; i < rows * columns; ++i) {
        if (random.next() < holes) {
            level->cells.push_back({.type = GameCellType::NONE});
            continue;
        }
        const bool letsIn = random.next() < (i < columns ? 0.9 : 0.01);
        playable.push_back(level->cells.size());
        level->cells.push_back({.type = letsIn ? GameCellType::PORTAL_IN : GameCellType::ITEM});
    }
    random.shuffle(playable);
    const size_t ends = 2 * std::min(static_cast<size_t>(random.below(4)), playable.size() / 2);
    for (size_t i = 0; i < ends; ++i) {
        GameComponentParams portal = paramsOf(i % 2 ? "portal_appear" : "portal_disappear");
        portal.portalID = static_cast<int>(i / 2);
        level->cells[playable[i]].gameComponents.push_back(portal);
    }
    return level;
}

/// Portals, a ring of ants and the road of a frog.
inline constexpr const char* roads =
    R"(
    ^? ^? ^? ^? ^? ^? ^? ^? ^?
     ?  ?  ?  ?  ?  ?  ?  ?  ?
     ?  ?  ?  ?  ?  ?  ?  ?  ?+portal_disappear
     ?  ?  ?  ?  ?  ?  ?  ?  #
     ?  ?  ?  ?  ?  ?  ?  ?  ?+portal_appear
     ?  ?  ?  ?  ?  ?  ?  ?  ?
     ?  ?  ?  ?  ?  ?  ?  ?  ?
    ?+ant_road_part_corner_tl+ant_top .+ant_road_part_corner_tr ? ? ? ? ? ? ?
)"
    ".+ant_road_part_corner_bl .+ant_road_part_corner_br ? .+frog_road_part_start_l+frog_right "
    "?+frog_road_part_line_h ?+frog_road_part_line_h .+frog_road_part_start_r+frog_finish ? ?";

/// Lays an object of that kind wherever chance says, if the level editor would let it lie there.
inline void layAnywhere(GameField& field, GameComponentType type, Random& random) {
    const std::span<const std::string> ids = allInnerTypeIDs(type);
    GameComponentParams params =
        paramsOf(ids[static_cast<size_t>(random.below(static_cast<int>(ids.size())))]);
    if (hiddenComponentOf(params)) return;

    const CellPosition base{random.below(9), random.below(9)};
    const bool isMulticell = specificationOf(type).isMulticell;
    if (isMulticell) params.cells = getAllCellsForBaseComponentCell(base, params);
    const std::vector<CellPosition> cells = isMulticell ? params.cells : std::vector{base};
    const auto placeOn = [&](const CellPosition& at) {
        return field.contains(at.rowIndex, at.columnIndex)
                   ? checkCanAddComponent(type, field.getCell(at.rowIndex, at.columnIndex))
                   : ComponentAddActionInfo{};
    };
    if (!std::all_of(cells.begin(), cells.end(),
                     [&](const auto& at) { return placeOn(at).canAddComponent(); })) {
        return;
    }
    for (const CellPosition& at : cells) {
        const ComponentAddActionInfo place = placeOn(at);
        GameCell& cell = field.getCell(at.rowIndex, at.columnIndex);
        cell.insertComponent(createComponentInstance(nullptr, params), place.componentAddIndex);
        if (place.addGameItem) cell.setItemType(GameItemType::SOME);
        if (place.removeGameItem) cell.setItemType(GameItemType::NONE);
    }
}

/// A board on which objects of many kinds lie. Whether a kind takes part, when its turn comes and
/// where its objects go is drawn from chance of its own, so a new kind leaves the boards without it
/// as they were.
inline Ref<LevelAsset> mixedLevel(Random& random) {
    constexpr double share = 0.4;
    constexpr int triesOfEach = 5;
    constexpr GameComponentTypes partsOfRoads = {
        GameComponentType::PORTAL,         GameComponentType::ANT,
        GameComponentType::ANT_ROAD_PART,  GameComponentType::ANT_PORTAL,
        GameComponentType::FROG_ROAD_PART, GameComponentType::FROG,
        GameComponentType::FROG_FINISH};
    const auto board = static_cast<uint64_t>(random.below(1'000'000'000));
    std::map<double, std::pair<GameComponentType, Ref<Random>>> turns;
    for (const auto& [type, name] : Names<GameComponentType>::all) {
        uint64_t seed = board;
        for (const char each : name) seed = (seed ^ static_cast<uint8_t>(each)) * 0x100000001b3;
        const Ref<Random> own = make<Random>(seed);
        const double turn = own->next();
        if (turn < share && !partsOfRoads.has(type)) turns[turn] = {type, own};
    }

    Ref<LevelAsset> level = levelOf(roads);
    GameField field;
    field.generateCells(*level);
    for (const auto& [turn, kind] : turns) {
        for (int i = 0; i < triesOfEach; ++i) layAnywhere(field, kind.first, *kind.second);
    }
    level->cells = field.save();
    return level;
}

/// Makes any of the moves that the player has. False when there is none.
inline bool playRandomMove(Match3GameField& field, Random& random) {
    const std::vector<MoveVariant> moves =
        field.getAllMoveVariants(MoveVariantInfoType::JUST_MOVE_VARIANT);
    if (moves.empty()) return false;
    const Turn turn;
    const MoveVariant& move =
        moves[static_cast<size_t>(random.below(static_cast<int>(moves.size())))];
    if (move.fromCell == move.toCell) {
        field.scope()->signal<NtfGameCellDoubleTouch>().dispatch(move.fromCell);
    } else {
        field.swap(*move.fromCell, *move.toCell);
    }
    return true;
}

}  // namespace match3::test
