#pragma once

#include "match3/core/named.h"
#include "platform/core/signal.h"

namespace match3 {

/// What just happened on the board, for the ear. Sounds are chosen by these names.
enum class GameEventType : uint8_t {
    ACTIVATE,
    POST_ACTIVATE,
    DEACTIVATE,
    SELECT,
    WRONG_SELECT,
    UNSELECT,
    SWAP,
    FAKE_SWAP,
    CREATE,
    SHOW,
    DESTROY,
    DESTROY_WITH_EFFECT,
    COLLECT,
    GROW,
    DROP,
    PRE_DROP,
    AFTER_DROP,
    DEFAUL_ANIMATION,
    MOVE,
    FLY,
    UPDATE_STATE,
    OPEN,
    ENERGY_ADD,
    ENERGY_SPEND,
};

template <>
struct Names<GameEventType> {
    using enum GameEventType;
    static constexpr std::string_view title = "GameEventType";
    static constexpr Named<GameEventType> all[] = {
        {ACTIVATE, "activate"},
        {POST_ACTIVATE, "post_activate"},
        {DEACTIVATE, "deactivate"},
        {SELECT, "select"},
        {WRONG_SELECT, "wrong_select"},
        {UNSELECT, "unselect"},
        {SWAP, "swap"},
        {FAKE_SWAP, "fake_swap"},
        {CREATE, "create"},
        {SHOW, "show"},
        {DESTROY, "destroy"},
        {DESTROY_WITH_EFFECT, "destroy_with_effect"},
        {COLLECT, "collect"},
        {GROW, "grow"},
        {DROP, "drop"},
        {PRE_DROP, "pre_drop"},
        {AFTER_DROP, "after_drop"},
        {DEFAUL_ANIMATION, "default_animation"},
        {MOVE, "move"},
        {FLY, "fly"},
        {UPDATE_STATE, "update_state"},
        {OPEN, "open"},
        {ENERGY_ADD, "energy_add"},
        {ENERGY_SPEND, "energy_spend"},
    };
};

/// What an event happened to. Many are called like the item or board object itself, so that whoever
/// animates a thing finds its sounds by the thing's name.
enum class GameEventTargetType : uint8_t {
    CELL,
    ITEM,
    ITEM1,
    ITEM2,
    ITEM3,
    ITEM4,
    ITEM5,
    ITEM6,
    BOMB1,
    BOMB2,
    BOMB3,
    BOTTLE2_ICE1,
    BOTTLE1_ICE2,
    THUNDERBOLT,
    THUNDERBOLT_THUNDERBOLT,
    BOMB_THUNDERBOLT,
    BLENDER_BLENDER,
    STONE,
    GROUND,
    SEED,
    BOARDS,
    MOSS,
    HONEY,
    CHAIN,
    ICE,
    BLENDER,
    THORN,
    SNAIL,
    CATERPILLAR,
    ANT,
    LADYBUG,
    CHEST,
    TASK_OBJECT,
    HAMMER,
    SUPER_HAMMER,
    COIN,
    POWERUP,
    IVY,
    FROG_FOOD,
    RABBIT_IN_BUSHES,
    RAINBOW_FLOWER,
    CHAMELEON,
    DUCK,
};

template <>
struct Names<GameEventTargetType> {
    using enum GameEventTargetType;
    static constexpr std::string_view title = "GameEventTargetType";
    static constexpr Named<GameEventTargetType> all[] = {
        {CELL, "cell"},
        {ITEM, "item"},
        {ITEM1, "item1"},
        {ITEM2, "item2"},
        {ITEM3, "item3"},
        {ITEM4, "item4"},
        {ITEM5, "item5"},
        {ITEM6, "item6"},
        {BOMB1, "bomb1"},
        {BOMB2, "bomb2"},
        {BOMB3, "bomb3"},
        {BOTTLE2_ICE1, "bottle2_ice1"},
        {BOTTLE1_ICE2, "bottle1_ice2"},
        {THUNDERBOLT, "thunderbolt"},
        {THUNDERBOLT_THUNDERBOLT, "thunderbolt_thunderbolt"},
        {BOMB_THUNDERBOLT, "bomb_thunderbolt"},
        {BLENDER_BLENDER, "blender_blender"},
        {STONE, "stone"},
        {GROUND, "ground"},
        {SEED, "seed"},
        {BOARDS, "boards"},
        {MOSS, "moss"},
        {HONEY, "honey"},
        {CHAIN, "chain"},
        {ICE, "ice"},
        {BLENDER, "blender"},
        {THORN, "thorn"},
        {SNAIL, "snail"},
        {CATERPILLAR, "caterpillar"},
        {ANT, "ant"},
        {LADYBUG, "ladybug"},
        {CHEST, "chest"},
        {TASK_OBJECT, "task_object"},
        {HAMMER, "hammer"},
        {SUPER_HAMMER, "super_hammer"},
        {COIN, "coin"},
        {POWERUP, "final_animation_powerup"},
        {IVY, "ivy"},
        {FROG_FOOD, "frog_food"},
        {RABBIT_IN_BUSHES, "rabbit_in_bushes"},
        {RAINBOW_FLOWER, "rainbow_flower"},
        {CHAMELEON, "chameleon"},
        {DUCK, "duck"},
    };
};

/// Tells the sound system what the player sees happen. Who animates a thing sends it at the moment
/// that the picture shows it. `find` gives the target for a name; without a target only sounds for
/// everything answer.
class NtfGameEvent final : public Notice<GameEventType, std::optional<GameEventTargetType>> {
public:
    void dispatchEvent(GameEventType type, std::optional<GameEventTargetType> target = {}) {
        call(type, target);
    }
};

using GameEventDispatcher = NtfGameEvent;
using IGameEventDispatcher = NtfGameEvent;

}  // namespace match3
