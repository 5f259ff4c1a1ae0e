#pragma once

#include <string>

#include "match3/components/game_component_type.h"
#include "match3/field/kinds.h"

namespace match3 {

class LevelAsset;

/// The kinds of goals.
enum class GameTaskType : uint8_t {
    CLEAR_CELLS,
    COLLECT_ALL_SEEDS,
    MOVE_DOWN_COMPONENTS,
    COLLECT_ITEMS,
    COLLECT_ALL_LADYBUGS,
    OPEN_ALL_CHESTS,
    COMPLETE_FROG_TRAIL,
    COLLECT_COMPONENTS_BY_COUNT,
    COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS,
    COLLECT_ALL_RABBIT_IN_BUSHES,
    FILL_GAME_FIELD_WITH_WATER,
};

template <>
struct Names<GameTaskType> {
    using enum GameTaskType;
    static constexpr std::string_view title = "GameTaskType";
    static constexpr Named<GameTaskType> all[] = {
        // Level files write the C of "Cells" as the Cyrillic letter.
        {CLEAR_CELLS, "clear\u0421ells"},
        {COLLECT_ALL_SEEDS, "collectAllSeeds"},
        {MOVE_DOWN_COMPONENTS, "moveDownComponents"},
        {COLLECT_ITEMS, "collectItems"},
        {COLLECT_ALL_LADYBUGS, "collectAllLadybugs"},
        {OPEN_ALL_CHESTS, "openAllChests"},
        {COMPLETE_FROG_TRAIL, "completeFrogTrail"},
        {COLLECT_COMPONENTS_BY_COUNT, "collectComponentsByCount"},
        {COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS, "collectTransformingByGameItemComponents"},
        {COLLECT_ALL_RABBIT_IN_BUSHES, "collectAllRabbitInBushes"},
        {FILL_GAME_FIELD_WITH_WATER, "fillGameFieldWithWater"},
    };
};

/// One goal, as the level file tells it.
struct GameTaskAsset {
    GameTaskType type = GameTaskType::COLLECT_ITEMS;
    /// What it is about: "item2", "bomb3", "typed_cell", "frog". Names its icon and its text.
    std::string id;
    /// How many; -1 leaves it to the board.
    int count = -1;
    /// Goals that clear cells may count layers instead of objects.
    bool byLevel = false;

    /// The target as it is shown before the level has begun.
    int getCountFromLevelAsset(const LevelAsset& level) const;
    /// The key of the text that says what to do.
    std::string descriptionKey() const { return "description:game_task:" + id; }
};

}  // namespace match3
