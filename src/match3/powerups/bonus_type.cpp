/*
 * Maps a bonus to the fixed list of powerups it consists of, handed out as a view of static data
 * that a caller may keep.
 */
#include "match3/powerups/bonus_type.h"

namespace match3 {

std::span<const PowerupType> powerups(BonusType type) {
    using enum PowerupType;
    static constexpr PowerupType hammer[] = {HAMMER};
    static constexpr PowerupType superHammer[] = {SUPER_HAMMER};
    static constexpr PowerupType tornado[] = {TORNADO};
    static constexpr PowerupType bombs[] = {BOMB1, BOMB1};
    static constexpr PowerupType blender[] = {BLENDER};
    static constexpr PowerupType bombBlender[] = {BOMB2, BLENDER};
    static constexpr PowerupType crownBomb[] = {BOMB1};
    static constexpr PowerupType crownBombBlender[] = {BOMB1, BLENDER};
    // The order must follow the enumerators of BonusType: BOMB_BLENDER, at index 5, has to find
    // bombBlender there.
    static constexpr std::span<const PowerupType> all[] = {
        hammer, superHammer, tornado, bombs, blender, bombBlender, crownBomb, crownBombBlender};
    return all[indexOf(type)];
}

}  // namespace match3
