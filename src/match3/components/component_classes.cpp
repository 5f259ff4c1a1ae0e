/*
 * Picks the C++ class for a kind of board object and makes it, handing the same parameters and
 * scope to each constructor. Several kinds can share a class, and kinds without a case become
 * plain GameComponents that follow their specification.
 */
#include "match3/components/barriers/bottle_ice.h"
#include "match3/components/barriers/clover.h"
#include "match3/components/barriers/duck.h"
#include "match3/components/barriers/growing_up_component.h"
#include "match3/components/barriers/ladybug.h"
#include "match3/components/barriers/rabbit_in_bushes.h"
#include "match3/components/barriers/spider.h"
#include "match3/components/barriers/transforming_by_game_item_component.h"
#include "match3/components/barriers/water.h"
#include "match3/components/moving_down/caterpillar.h"
#include "match3/components/multicell/barbaris.h"
#include "match3/components/multicell/totem.h"
#include "match3/components/portal/portal.h"
#include "match3/components/trails/ant_trail.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/powerups/blender.h"
#include "match3/powerups/bomb.h"
#include "match3/powerups/thunderbolt.h"

namespace match3 {
namespace {

// Gives every case the same return type, whatever class it makes.
template <class T>
Ref<GameComponent> createAs(const GameComponentParams& params, LevelScope* scope) {
    return make<T>(params, scope);
}

}  // namespace

Ref<GameComponent> createComponentInstance(LevelScope* scope, const GameComponentParams& params) {
    using enum GameComponentType;
    // The kinds that behave in a way of their own. For all others their rules say enough.
    switch (params.componentType) {
        case ANT:
            return createAs<TrailMovingGameObject>(params, scope);
        // Both kinds of portal share one class; type() still tells them apart.
        case ANT_PORTAL:
        case PORTAL:
            return createAs<Portal>(params, scope);
        case ANT_ROAD_PART:
            return createAs<AntRoadPart>(params, scope);
        case BARBARIS:
            return createAs<Barbaris>(params, scope);
        case BLENDER:
            return createAs<Blender>(params, scope);
        case BOMB:
            return createAs<Bomb>(params, scope);
        case BOTTLE_ICE:
            return createAs<BottleIce>(params, scope);
        case CATERPILLAR:
            return createAs<Caterpillar>(params, scope);
        // One class for both, which asks type() where they differ: a flower keeps its first
        // colour, while a chameleon goes on changing.
        case CHAMELEON:
        case RAINBOW_FLOWER:
            return createAs<TransformingByGameItemComponent>(params, scope);
        case CHEST:
        case RADISH:
            return createAs<MulticellGameComponent>(params, scope);
        case CLOVER:
            return createAs<Clover>(params, scope);
        case DUCK:
            return createAs<Duck>(params, scope);
        case FROG:
            return createAs<Frog>(params, scope);
        case FROG_ROAD_PART:
            return createAs<FrogRoadPart>(params, scope);
        case HONEY:
        case IVY:
        case MOSS:
            return createAs<GrowingUpComponent>(params, scope);
        case LADYBUG:
            return createAs<Ladybug>(params, scope);
        case RABBIT_IN_BUSHES:
            return createAs<RabbitInBushes>(params, scope);
        // The spider is a creator of objects as well, but is handed out as a component like the
        // others.
        case SPIDER:
            return createAs<Spider>(params, scope);
        case THUNDERBOLT:
            return createAs<Thunderbolt>(params, scope);
        case TOTEM:
            return createAs<Totem>(params, scope);
        // The class adds no rules for hits. It is needed because its init() asks the scope for the
        // WaterManager, which a plain GameComponent doesn't do.
        case WATER:
            return createAs<Water>(params, scope);
        // A class of its own takes effect only with a case above. Without one, the kind still gets
        // its level and rules from the specification, but none of the overrides are called, and
        // nothing reports it.
        default:
            return createAs<GameComponent>(params, scope);
    }
}

}  // namespace match3
