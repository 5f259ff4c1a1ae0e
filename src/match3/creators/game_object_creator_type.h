#pragma once

#include "match3/destroyer/destroyer_type.h"

namespace match3 {

/// What creates objects on the board.
enum class GameObjectCreatorType : uint8_t {
    DEFAULT,  // what a destroy plan leaves behind once it is applied
    FITTER,   // powerups made by matches
    GAME_ITEM_CREATOR_MANAGER,
    COMPONENTS_CREATOR_COMPONENT_MANAGER,
    GROWING_UP_COMPONENTS_COUNTER,
    GAME_BONUS,
    ENERGY_ACCUMULATOR,
    FINAL_ANIMATION,
    BLENDER_THUNDERBOLT,
    BOTTLE_ICE,
    BARBARIS,
    SPIDER,
    WATER_MANAGER,
    DUCK_MANAGER,
    UNDEFINED,
};

template <>
struct Names<GameObjectCreatorType> {
    using enum GameObjectCreatorType;
    static constexpr std::string_view title = "GameObjectCreatorType";
    static constexpr Named<GameObjectCreatorType> all[] = {
        {DEFAULT, "default"},
        {FITTER, "fitter"},
        {GAME_ITEM_CREATOR_MANAGER, "game_item_creator_manager"},
        {COMPONENTS_CREATOR_COMPONENT_MANAGER, "components_creator_component_manager"},
        {GROWING_UP_COMPONENTS_COUNTER, "growing_up_components_counter"},
        {GAME_BONUS, "game_bonus"},
        {ENERGY_ACCUMULATOR, "energy_accumulator"},
        {FINAL_ANIMATION, "final_animation"},
        {BLENDER_THUNDERBOLT, "blender_thunderbolt"},
        {BOTTLE_ICE, "bottle_ice"},
        {BARBARIS, "barbaris"},
        {SPIDER, "spider"},
        {WATER_MANAGER, "water_manager"},
        {DUCK_MANAGER, "duck_manager"},
        {UNDEFINED, "undefined"},
    };
};

/// Creators run in ascending priority, and of two creations on one cell the lower lies below.
constexpr int priority(GameObjectCreatorType type) {
    constexpr int priorities[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 20, 30, 1000, 1001, 100};
    return priorities[indexOf(type)];
}

/// The hit that a creation also brings onto each cell it reaches.
constexpr std::optional<DestroyerType> destroyertType(GameObjectCreatorType type) {
    if (type == GameObjectCreatorType::BOTTLE_ICE) return DestroyerType::BOTTLE_ICE;
    return std::nullopt;
}

/// Anything that creates board objects.
class IGameObjectCreator : public virtual Object {
public:
    virtual GameObjectCreatorType creatorType() const = 0;
};

}  // namespace match3
