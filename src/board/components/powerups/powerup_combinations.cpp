/*
 * Looks up, by swap type and by the type of the powerup that was hit, which animation a swapped
 * pair shows. A row of the table holds two factories for one target, and a flag of the node picks
 * between them. A hit that finds no row gets null, so the caller must have another animation for
 * it.
 */
#include "board/components/powerups/powerup_combinations.h"

#include "board/components/game_component_view_type.h"
#include "board/components/powerups/blender_view.h"
#include "board/components/powerups/bomb_view.h"
#include "board/components/powerups/thunderbolt_destroy_animations.h"

namespace view::games {
namespace {

using Kind = GameComponentType;
using enum DestroyerType;
using Hit = decltype(GameComponentViewType::componentDestroyAnimationClass);

struct Combination {
    DestroyerType swap;
    Kind target;
    Hit moved;
    Hit other;
};

// A bomb with a thunderbolt needs two rows, since either can be the target. A bomb hit by
// BOMB_THUNDERBOLT matches the third row: the triple cross if it was moved, else the simple
// shrinking.
const Combination combinations[] = {
    {THUNDERBOLT_THUNDERBOLT, Kind::THUNDERBOLT, hit<SingleCrossDestroyAnimation>,
     hit<ThunderboltBaseDestroyAnimation>},
    {BOMB_THUNDERBOLT, Kind::THUNDERBOLT, hit<TripleCrossDestroyAnimation>,
     hit<ThunderboltBaseDestroyAnimation>},
    {BOMB_THUNDERBOLT, Kind::BOMB, hit<TripleCrossDestroyAnimation>,
     hit<BombSimpleDestroyAnimation>},
    {BLENDER_BLENDER, Kind::BLENDER, hit<DoubleBlenderWaveDestroyAnimation>,
     hit<BlenderBaseDestroyAnimation>},
};

}  // namespace

Ref<IAnimation> getCombinationDestroyAnimation(const DestroyNode& node, const DestroyTarget& target,
                                               GameCellView& cellView, IAnimationFactory& factory) {
    if (!node.swapedCell) return nullptr;
    for (const Combination& each : combinations) {
        if (each.swap != node.destroyerType || each.target != target.targetComponent->type()) {
            continue;
        }
        return (node.swapedBase ? each.moved : each.other)(node, target, cellView, factory);
    }
    return nullptr;
}

}  // namespace view::games
