#pragma once

#include "match3/core/named.h"

namespace match3 {

/// What causes a hit. Board objects decide by it whether they are touched at all and what is left
/// of them, goals whether it counts, views how it looks.
enum class DestroyerType : uint8_t {
    UNDEFINED,
    DOUBL_CLICK,               // a powerup's own cell when it is tapped twice
    FITTER,                    // the cells of a match
    NEIGHBOR_FITT,             // the top object beside a match
    NEIGHBOR_BLENDER_FITT,     // the top object beside an item that a blender clears
    NEIGHBOR_BLENDER,          // the top object beside the blender itself
    BOMB,                      // a bomb's blast
    THUNDERBOLT_V,             // a thunderbolt clears its column
    THUNDERBOLT_H,             // a thunderbolt clears its row
    BOMB_THUNDERBOLT,          // both swapped: three rows and three columns
    THUNDERBOLT_THUNDERBOLT,   // two swapped: a row and a column
    BLENDER,                   // a blender clears a colour
    BLENDER_ITEM,              // a blender swapped with an item
    BLENDER_THUNDERBOLT_SWAP,  // a blender swapped with a thunderbolt: the swap itself,
    BLENDER_THUNDERBOLT,       // the thunderbolts that go off one after another,
    BLENDER_THUNDERBOLT_COMPONENT_CREATOR,  // and the items that turn into thunderbolts
    BLENDER_BLENDER,                        // two blenders swapped: the whole board
    HAMMER,
    SUPER_HAMMER,
    ITEM,                               // passed on to what lies under a destroyed item
    ENERGY_ACCUMULATOR,                 // items replaced by blenders from stored energy
    MOVING_DOWN_COMPLETE,               // snails and caterpillars leave at their exit
    GROWING_UP_COMPONENT,               // ivy, moss and honey grow
    POWERUP_CREATOR,                    // items replaced by bonuses
    FINAL_ANIMATION,                    // powerups set off when the level is won,
    FINAL_ANIMATION_WITH_COINS_REWARD,  // and those that pay coins
    BOTTLE_ICE,
    COMPONENTS_CREATOR_COMPONENTS_MANAGER,  // activated bottles break
    LADYBUG_MANAGER,                        // all ladybugs leave together
    BARBARIS,                               // a ripe barberry bush starts anew
    CATERPILLAR_MANAGER,                    // a caterpillar loses a stage
    CLEAN_UP_COMPONENTS_CLEANER,            // a totem that nothing covers any more
    TOTEM,                                  // the items on such a totem
    SPIDER_MANAGER,                         // a stunned spider wakes
    FROG,                                   // the frog bites what is in its way
    RABBIT_IN_BUSHES_MANAGER,               // a rabbit comes or goes
    DUCKS_MANAGER,                          // a duck that drank leaves
};

template <>
struct Names<DestroyerType> {
    using enum DestroyerType;
    static constexpr std::string_view title = "DestroyerType";
    static constexpr Named<DestroyerType> all[] = {
        {UNDEFINED, "undefined"},
        {DOUBL_CLICK, "double_click"},
        {FITTER, "fitter"},
        {NEIGHBOR_FITT, "neighbor_fitt"},
        {NEIGHBOR_BLENDER_FITT, "neighbor_blender_fitt"},
        {NEIGHBOR_BLENDER, "neighbor_blender"},
        {BOMB, "bomb"},
        {THUNDERBOLT_V, "thunderbolt_v"},
        {THUNDERBOLT_H, "thunderbolt_h"},
        {BOMB_THUNDERBOLT, "bomb_thunderbolt"},
        {THUNDERBOLT_THUNDERBOLT, "thunderbolt_thunderbolt"},
        {BLENDER, "blender"},
        {BLENDER_ITEM, "blender_item"},
        {BLENDER_THUNDERBOLT_SWAP, "blender_thunderbolt_swap"},
        {BLENDER_THUNDERBOLT, "blender_thunderbolt"},
        {BLENDER_THUNDERBOLT_COMPONENT_CREATOR, "blender_thunderbolt_component_creator"},
        {BLENDER_BLENDER, "blender_blender"},
        {HAMMER, "hammer"},
        {SUPER_HAMMER, "super_hammer"},
        {ITEM, "item"},
        {ENERGY_ACCUMULATOR, "energy_accumulator"},
        {MOVING_DOWN_COMPLETE, "moving_down_complete"},
        {GROWING_UP_COMPONENT, "growing_up_component"},
        {POWERUP_CREATOR, "powerup_creator"},
        {FINAL_ANIMATION, "final_animation"},
        {FINAL_ANIMATION_WITH_COINS_REWARD, "final_animation_with_coins_reward"},
        {BOTTLE_ICE, "bottle"},
        {COMPONENTS_CREATOR_COMPONENTS_MANAGER, "components_creator_components_manager"},
        {LADYBUG_MANAGER, "ladybug_manager"},
        {BARBARIS, "barbaris"},
        {CATERPILLAR_MANAGER, "caterpillar_manager"},
        {CLEAN_UP_COMPONENTS_CLEANER, "clean_up_components_cleaner"},
        {TOTEM, "totem"},
        {SPIDER_MANAGER, "spider_manager"},
        {FROG, "frog"},
        {RABBIT_IN_BUSHES_MANAGER, "rabbit_in_bushes_manager"},
        {DUCKS_MANAGER, "ducks_manager"},
    };
};

using DestroyerTypes = SetOf<DestroyerType>;

/// Whether hits of that type are no deed of the player: what they destroy counts for no goal, and
/// they aren't passed on below the item.
constexpr bool ignoreDestruction(DestroyerType type) {
    using enum DestroyerType;
    constexpr DestroyerTypes types = {BLENDER_THUNDERBOLT_COMPONENT_CREATOR, ENERGY_ACCUMULATOR,
                                      GROWING_UP_COMPONENT, POWERUP_CREATOR, BARBARIS};
    return types.has(type);
}

/// Whether a hit of that type reaches the top object only while nothing below it keeps the item
/// from matching.
constexpr bool destroyingJustNotBlockingForFittingComponents(DestroyerType type) {
    return type == DestroyerType::BLENDER;
}

constexpr bool canDestroyItem(DestroyerType type) {
    using enum DestroyerType;
    constexpr DestroyerTypes never = {NEIGHBOR_FITT,        NEIGHBOR_BLENDER_FITT,
                                      NEIGHBOR_BLENDER,     CATERPILLAR_MANAGER,
                                      LADYBUG_MANAGER,      BOTTLE_ICE,
                                      MOVING_DOWN_COMPLETE, ITEM};
    return !never.has(type);
}

/// The boosters that the player aims at a cell.
inline constexpr DestroyerTypes powerupsDestroyerTypes = {DestroyerType::HAMMER,
                                                          DestroyerType::SUPER_HAMMER};

/// What two powerups do together when they are swapped; nothing special for most pairs.
constexpr std::optional<DestroyerType> getDestroyerTypeForDestroyersInteraction(
    DestroyerType first, DestroyerType second) {
    using enum DestroyerType;
    constexpr DestroyerTypes thunderbolts = {THUNDERBOLT_H, THUNDERBOLT_V};
    if (thunderbolts.has(first) && thunderbolts.has(second)) return THUNDERBOLT_THUNDERBOLT;
    if ((first == BOMB && thunderbolts.has(second)) ||
        (thunderbolts.has(first) && second == BOMB)) {
        return BOMB_THUNDERBOLT;
    }
    return std::nullopt;
}

}  // namespace match3
