#pragma once

#include <span>

#include "match3/core/named.h"
#include "platform/core/object.h"

namespace match3 {

/// What a booster does.
enum class PowerupType : uint8_t {
    HAMMER,        // hits one cell
    SUPER_HAMMER,  // hits a row and a column
    TORNADO,       // shuffles the board
    BOMB1,         // the others place a powerup on the board
    BOMB2,
    BLENDER,
};

template <>
struct Names<PowerupType> {
    using enum PowerupType;
    static constexpr std::string_view title = "PowerupType";
    static constexpr Named<PowerupType> all[] = {
        {HAMMER, "powerup_hammer"},
        {SUPER_HAMMER, "powerup_super_hammer"},
        {TORNADO, "powerup_shuffle"},
        {BOMB1, "bomb1"},
        {BOMB2, "bomb2"},
        {BLENDER, "blender"},
    };
};

/// The bonuses that the player can own.
enum class BonusType : uint8_t {
    HAMMER,
    SUPER_HAMMER,
    TORNADO,
    BOMB,
    BLENDER,
    BOMB_BLENDER,
    CROWN_BOMB,
    CROWN_BOMB_BLENDER,
};

template <>
struct Names<BonusType> {
    using enum BonusType;
    static constexpr std::string_view title = "BonusType";
    static constexpr Named<BonusType> all[] = {
        {HAMMER, "powerup_hammer"},         {SUPER_HAMMER, "powerup_super_hammer"},
        {TORNADO, "powerup_shuffle"},       {BOMB, "powerup_bomb"},
        {BLENDER, "powerup_blender"},       {BOMB_BLENDER, "powerup_bombblender"},
        {CROWN_BOMB, "powerup_crown_bomb"}, {CROWN_BOMB_BLENDER, "powerup_crown_bomb_blender"},
    };
};

/// What a bonus stands for, in the order in which it is placed. Used during play, only the first
/// counts.
std::span<const PowerupType> powerups(BonusType type);

/// Where a bonus came from.
enum class PowerupCategory : uint8_t { COMMON, ADS, CROWN };

template <>
struct Names<PowerupCategory> {
    using enum PowerupCategory;
    static constexpr std::string_view title = "PowerupCategory";
    static constexpr Named<PowerupCategory> all[] = {
        {COMMON, "common"}, {ADS, "ads"}, {CROWN, "crown"}};
};

/// A bonus in the player's hands, as the board sees it. The inventory implements it.
class IGameBonus : public virtual Object {
public:
    virtual BonusType type() const = 0;
    virtual int price() const = 0;
    /// Takes one unit out of the inventory. An error when there is none.
    virtual void take() = 0;
};

}  // namespace match3
