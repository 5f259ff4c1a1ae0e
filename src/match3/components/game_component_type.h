/*
 * Gives each kind of board object a number and a text name. Ids begin with that name, and the id
 * catalogue is built by going through the name table, so a new kind needs both an enumerator and a
 * row.
 */
#pragma once

#include "match3/core/named.h"

namespace match3 {

/// The kinds of objects that can lie on a cell besides its item.
enum class GameComponentType : uint8_t {
    // The order matters beyond this enum: the counter of snails and caterpillars saves kinds as
    // numbers and casts them back, so a kind put in the middle would change what older saved
    // progress means.
    BOMB,
    THUNDERBOLT,
    BLENDER,
    TYPED_CELL,
    GROUND,
    BOARDS,
    CHAIN,
    ICE,
    STONE,
    THORN,
    PORTAL,
    EXIT_POINT,
    GENERATOR_POINT,
    SNAIL,
    MOSS,
    HONEY,
    BOTTLE_ICE,
    CLOVER,
    LADYBUG,
    BARBARIS,
    CATERPILLAR,
    CHEST,
    ANT,
    ANT_ROAD_PART,
    ANT_PORTAL,
    TOTEM,
    IVY,
    SPIDER,
    RADISH,
    FROG_ROAD_PART,
    FROG_FINISH,
    FROG,
    FROG_FOOD,
    RAINBOW_FLOWER,
    CHAMELEON,
    RABBIT_IN_BUSHES,
    WATER,
    DUCK,
};

template <>
struct Names<GameComponentType> {
    using enum GameComponentType;
    static constexpr std::string_view title = "GameComponentType";
    // A name needn't follow its enumerator: EXIT_POINT is "exit" and BOTTLE_ICE is "bottle". Those
    // of bomb, blender and thunderbolt must match the names in HiddenObjectType, by which
    // hiddenComponentOf finds them.
    static constexpr Named<GameComponentType> all[] = {
        {BOMB, "bomb"},
        {THUNDERBOLT, "thunderbolt"},
        {BLENDER, "blender"},
        {TYPED_CELL, "typed_cell"},
        {GROUND, "ground"},
        {BOARDS, "boards"},
        {CHAIN, "chain"},
        {ICE, "ice"},
        {STONE, "stone"},
        {THORN, "thorn"},
        {PORTAL, "portal"},
        {EXIT_POINT, "exit"},
        {GENERATOR_POINT, "generator_point"},
        {SNAIL, "snail"},
        {MOSS, "moss"},
        {HONEY, "honey"},
        {BOTTLE_ICE, "bottle"},
        {CLOVER, "clover"},
        {LADYBUG, "ladybug"},
        {BARBARIS, "barbaris"},
        {CATERPILLAR, "caterpillar"},
        {CHEST, "chest"},
        {ANT, "ant"},
        {ANT_ROAD_PART, "ant_road_part"},
        {ANT_PORTAL, "ant_portal"},
        {TOTEM, "totem"},
        {IVY, "ivy"},
        {SPIDER, "spider"},
        {RADISH, "radish"},
        {FROG_ROAD_PART, "frog_road_part"},
        {FROG_FINISH, "frog_finish"},
        {FROG, "frog"},
        {FROG_FOOD, "frog_food"},
        {RAINBOW_FLOWER, "rainbow_flower"},
        {CHAMELEON, "chameleon"},
        {RABBIT_IN_BUSHES, "rabbit_in_bushes"},
        {WATER, "water"},
        {DUCK, "duck"},
    };
};

using GameComponentTypes = SetOf<GameComponentType>;

}  // namespace match3
