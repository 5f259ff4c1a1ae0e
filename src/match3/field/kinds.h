#pragma once

#include <array>

#include "match3/core/named.h"

namespace match3 {

/// What stands at a place of the board's rectangle.
enum class GameCellType : uint8_t {
    NONE,       // a hole
    ITEM,       // an ordinary cell
    PORTAL_IN,  // an ordinary cell through which new items enter the board
};

template <>
struct Names<GameCellType> {
    using enum GameCellType;
    static constexpr std::string_view title = "GameCellType";
    static constexpr Named<GameCellType> all[] = {
        {NONE, "none"}, {ITEM, "item"}, {PORTAL_IN, "portal_in"}};
};

/// The item of a cell.
enum class GameItemType : int8_t {
    NONE = -3,   // no item
    EMPTY = -2,  // no item either, because the level wants the cell to start without one
    SOME = -1,   // an item whose colour the generator still has to draw
    ITEM1 = 0,
    ITEM2,
    ITEM3,
    ITEM4,
    ITEM5,
    ITEM6,
};

template <>
struct Names<GameItemType> {
    using enum GameItemType;
    static constexpr std::string_view title = "GameItemType";
    static constexpr Named<GameItemType> all[] = {
        {NONE, "none"},   {EMPTY, "empty"}, {SOME, "some"},   {ITEM1, "item1"}, {ITEM2, "item2"},
        {ITEM3, "item3"}, {ITEM4, "item4"}, {ITEM5, "item5"}, {ITEM6, "item6"},
    };
};

inline constexpr std::array realItems = {GameItemType::ITEM1, GameItemType::ITEM2,
                                         GameItemType::ITEM3, GameItemType::ITEM4,
                                         GameItemType::ITEM5, GameItemType::ITEM6};

constexpr bool isRealItem(GameItemType type) {
    return type >= GameItemType::ITEM1;
}
/// Whether there is an item at all, drawn or still to be drawn.
constexpr bool isItem(GameItemType type) {
    return type >= GameItemType::SOME;
}

/// What a hit, a swap or a creation is about.
enum class GameObjectType : uint8_t { NONE, ITEM, COMPONENT };

template <>
struct Names<GameObjectType> {
    using enum GameObjectType;
    static constexpr std::string_view title = "GameObjectType";
    static constexpr Named<GameObjectType> all[] = {
        {NONE, "none"}, {ITEM, "item"}, {COMPONENT, "component"}};
};

}  // namespace match3
