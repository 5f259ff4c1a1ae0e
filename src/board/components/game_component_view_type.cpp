/*
 * Ties each listed kind of board object to the classes that show and animate it. A row of the
 * table holds functions, not objects: show, idle, hit and grow are templates, and naming a class
 * in one of them yields a function that makes an object of that class when called. A caller gets
 * the row from GameComponentViewType::of and calls what it needs. A column is nullptr or left out
 * where the row names no class, as with CLOVER, which has just a view.
 */
#include "board/components/game_component_view_type.h"

#include <algorithm>

#include "board/animations/creation_animations.h"
#include "board/components/barriers/boards_destroy_animation.h"
#include "board/components/barriers/bottle_ice_view.h"
#include "board/components/barriers/clover_view.h"
#include "board/components/barriers/ground_view.h"
#include "board/components/barriers/growing_up_component_animation.h"
#include "board/components/barriers/stone_destroy_animation.h"
#include "board/components/barriers/transforming_by_game_item_component_view.h"
#include "board/components/barriers/typed_cell_view.h"
#include "board/components/barriers/water_view.h"
#include "board/components/creatures/chameleon_view.h"
#include "board/components/creatures/duck_view.h"
#include "board/components/creatures/ladybug_view.h"
#include "board/components/creatures/rabbit_in_bushes_view.h"
#include "board/components/creatures/spider_view.h"
#include "board/components/glow_animations.h"
#include "board/components/moving_down/caterpillar_view.h"
#include "board/components/moving_down/point_views.h"
#include "board/components/moving_down/snail_view.h"
#include "board/components/multicell/barbaris_view.h"
#include "board/components/multicell/chest_view.h"
#include "board/components/multicell/radish_view.h"
#include "board/components/multicell/totem_view.h"
#include "board/components/portal/portal_view.h"
#include "board/components/powerups/blender_view.h"
#include "board/components/powerups/bomb_view.h"
#include "board/components/powerups/thunderbolt_destroy_animations.h"
#include "board/components/powerups/thunderbolt_view.h"
#include "board/components/trails/ant_view.h"
#include "board/components/trails/frog_food_view.h"
#include "board/components/trails/frog_view.h"
#include "board/components/trails/road_part_view.h"

namespace view::games {
namespace {

using enum GameComponentType;

// Gives the constructor of any view class the same signature, so that all of them fit one column
// of the table. The class must derive from GameComponentView, or the returned reference won't
// convert. Only params is passed: a view whose constructor has further arguments gets their
// defaults, and a kind that needs other values must set them in a class of its own.
template <class View>
Ref<GameComponentView> show(const GameComponentViewParams& params) {
    return make<View>(params);
}

// Does the same for idle animations. The class must derive from IComponentDefaultAnimation and
// take these three arguments in this order. As centred is handed on each time, a default that the
// class declares for it, as RabbitInBushesDefaultAnimation does, has no effect here.
template <class Animation>
Ref<IComponentDefaultAnimation> idle(const GameComponentParams& params, IAnimationFactory& factory,
                                     bool centred) {
    return make<Animation>(params, factory, centred);
}

// Serves two columns, appearing and rising to the next level, since both animate a view that is
// there already and is passed by reference. IVY names the same class in both; the other rows leave
// the last column out.
template <class Animation>
Ref<IAnimation> grow(const GameComponentCreationParams& params, GameComponentView& view,
                     IAnimationFactory& factory) {
    return make<Animation>(params, view, factory);
}

// Kind, view; then its animations: idle, hit, appearing, rising to the next level.
const GameComponentViewType kinds[] = {
    {std::nullopt, show<TouchableGameComponentView>},

    {BOMB, show<BombView>, nullptr, hit<BombComplexDestroyAnimation>, grow<BombShowAnimation>},
    {THUNDERBOLT, show<ThunderboltView>, idle<ThunderboltDefaultAnimation>,
     hit<ThunderboltDestroyAnimation>, grow<ThunderboltShowAnimation>},
    {BLENDER, show<BlenderView>, nullptr, hit<BlenderBaseDestroyAnimation>},

    {TYPED_CELL, show<TypedCellView>, nullptr, hit<TypedCellDestroyAnimation>},
    {GROUND, show<GroundView>, nullptr, hit<GroundDestroyAnimation>},
    {BOARDS, show<MultilevelGameComponentView>, nullptr, hit<BoardsDestroyAnimation>},
    {CHAIN, show<MultilevelGameComponentView>, nullptr,
     hit<MultilevelComponentDestroyWithTaskUpdateAnimation>, grow<ComponentShowAnimation>},
    {ICE, show<MultilevelGameComponentView>, nullptr,
     hit<MultilevelComponentDestroyWithTaskUpdateAnimation>, grow<ComponentShowAnimation>},
    {STONE, show<MultilevelGameComponentView>, nullptr, hit<StoneDestroyAnimation>},
    {THORN, show<TouchableGameComponentView>, nullptr,
     hit<ComponentDestroyWithTaskFlyUpdateAnimation>},
    {MOSS, show<TouchableGameComponentView>, nullptr, hit<ComponentDestroyWithTaskUpdateAnimation>,
     grow<GrowingUpComponentAnimation>},
    {HONEY, show<TouchableGameComponentView>, nullptr, hit<ComponentDestroyWithTaskUpdateAnimation>,
     grow<GrowingUpComponentAnimation>},
    {IVY, show<MultilevelGameComponentView>, nullptr, hit<IvyDestroyAnimation>,
     grow<IvyGrowingUpComponentAnimation>, grow<IvyGrowingUpComponentAnimation>},
    {BOTTLE_ICE, show<BottleIceView>, nullptr, hit<BottleIceDestroyAnimation>},
    {CLOVER, show<CloverView>},
    {WATER, show<WaterView>, nullptr, nullptr, grow<WaterShowAnimation>},
    {RAINBOW_FLOWER, show<TransformingByGameItemComponentView>, nullptr,
     hit<TransformingByGameItemComponentDestroyAnimation>},

    {CHAMELEON, show<ChameleonView>, nullptr, hit<TransformingByGameItemComponentDestroyAnimation>},
    {LADYBUG, show<LadybugView>, nullptr, hit<LadybugDestroyAnimation>},
    {SPIDER, show<SpiderView>, nullptr, hit<SpiderDestroyAnimation>},
    {DUCK, show<DuckView>, nullptr, hit<DuckDestroyAnimation>},
    {RABBIT_IN_BUSHES, show<RabbitInBushesView>, idle<RabbitInBushesDefaultAnimation>,
     hit<RabbitInBushesDestroyAnimation>},

    {BARBARIS, show<BarbarisView>, nullptr, hit<BarbarisDestroyAnimation>},
    {CHEST, show<ChestView>, idle<ChestAnimation>, hit<ChestDestroyAnimation>},
    {TOTEM, show<TotemView>, nullptr, hit<TotemDestroyAnimation>},
    {RADISH, show<RadishView>, nullptr, hit<RadishDestroyAnimation>},

    {SNAIL, show<SnailView>, idle<SnailAnimation>, hit<SnailDestroyAnimation>},
    {CATERPILLAR, show<CaterpillarView>, idle<CaterpillarAnimation>,
     hit<CaterpillarDestroyAnimation>},
    {GENERATOR_POINT, show<GeneratorPointView>},
    {EXIT_POINT, show<ExitPointView>, idle<ExitPointDefaultAnimation>},
    {PORTAL, show<PortalView>, idle<PortalDefaultAnimation>},

    {ANT, show<AntView>, idle<AntAnimation>},
    {ANT_ROAD_PART, show<RoadPartView>},
    {ANT_PORTAL, show<AntPortalView>},
    {FROG, show<FrogView>, nullptr, hit<FrogDestroyAnimation>},
    {FROG_ROAD_PART, show<RoadPartView>},
    {FROG_FOOD, show<FrogFoodView>, nullptr, hit<FrogFoodDestroyAnimation>},
};

}  // namespace

const GameComponentViewType& GameComponentViewType::of(GameComponentType type) {
    // Rows are tried from the top and the first match wins, so a second row for the same kind
    // would have no effect. For SPIDER the search ends at the row with SpiderView and
    // SpiderDestroyAnimation. The first row has no kind, and an empty optional equals no value, so
    // the search itself can't stop there.
    const auto found = std::ranges::find(kinds, type, &GameComponentViewType::type);
    // A kind without a row gets the first one, a plain touchable view with no animations, which is
    // why that row must stay at the top; the order of the others is free as long as no kind comes
    // twice. The reference points into the table and stays valid while the program runs.
    return found == std::end(kinds) ? kinds[0] : *found;
}

}  // namespace view::games
