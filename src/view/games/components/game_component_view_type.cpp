/*
 * Looks up how a kind of board object is put on the screen. The templates `show`, `idle` and `hit`
 * turn a class into a function of a fixed signature, and the rows of `kinds` pair a kind with such
 * functions, so that a caller needs no knowledge of the class. `of` searches the table and falls
 * back on the first row, which belongs to no kind. A new kind with a look of its own needs a row
 * here; without one it is shown as a plain touchable object.
 */
#include "view/games/components/game_component_view_type.h"

#include <algorithm>

#include "view/games/components/barriers/bottle_ice_view.h"
#include "view/games/components/barriers/clover_view.h"
#include "view/games/components/barriers/ground_view.h"
#include "view/games/components/barriers/typed_cell_view.h"
#include "view/games/components/barriers/water_view.h"
#include "view/games/components/creatures/chameleon_view.h"
#include "view/games/components/creatures/duck_view.h"
#include "view/games/components/creatures/ladybug_view.h"
#include "view/games/components/creatures/rabbit_in_bushes_default_animation.h"
#include "view/games/components/creatures/rabbit_in_bushes_view.h"
#include "view/games/components/creatures/spider_view.h"
#include "view/games/components/glow_animations.h"
#include "view/games/components/moving_down/caterpillar_view.h"
#include "view/games/components/moving_down/point_views.h"
#include "view/games/components/moving_down/snail_view.h"
#include "view/games/components/multicell/barbaris_view.h"
#include "view/games/components/multicell/chest_view.h"
#include "view/games/components/multicell/radish_view.h"
#include "view/games/components/multicell/totem_view.h"
#include "view/games/components/portal/portal_view.h"
#include "view/games/components/trails/ant_view.h"
#include "view/games/components/trails/frog_food_view.h"
#include "view/games/components/trails/frog_view.h"
#include "view/games/components/trails/road_part_view.h"

namespace view::games {
namespace {

using enum GameComponentType;

// The result is returned as a reference to the shared base, which gives all view classes one
// signature. A class fits when it can be built from the params alone; `AntView`, for one, passes
// the extra arguments to its base itself.
template <class View>
Ref<GameComponentView> show(const GameComponentViewParams& params) {
    return make<View>(params);
}

// The animation class needs a constructor that takes these three arguments in this order, as
// `SnailAnimation` and `CaterpillarAnimation` have. A view that reads its animation back through
// `defaultAnimationAs` relies on its row naming the same class.
template <class Animation>
Ref<IComponentDefaultAnimation> idle(const GameComponentParams& params, IAnimationFactory& factory,
                                     bool centred) {
    return make<Animation>(params, factory, centred);
}

template <class Animation>
Ref<IAnimation> hit(const DestroyNode& node, const DestroyTarget& target, GameCellView& cellView,
                    IAnimationFactory& factory) {
    return make<Animation>(node, target, cellView, factory);
}

// Kind, view; then its animations: idle, hit, appearing, rising to the next level.
const GameComponentViewType kinds[] = {
    {std::nullopt, show<TouchableGameComponentView>},

    {TYPED_CELL, show<TypedCellView>},
    {GROUND, show<GroundView>},
    {BOARDS, show<MultilevelGameComponentView>},
    {CHAIN, show<MultilevelGameComponentView>},
    {ICE, show<MultilevelGameComponentView>},
    {STONE, show<MultilevelGameComponentView>},
    {THORN, show<TouchableGameComponentView>},
    {MOSS, show<TouchableGameComponentView>},
    {HONEY, show<TouchableGameComponentView>},
    {IVY, show<MultilevelGameComponentView>},
    {BOTTLE_ICE, show<BottleIceView>},
    {CLOVER, show<CloverView>},
    {WATER, show<WaterView>},
    {RAINBOW_FLOWER, show<TransformingByGameItemComponentView>},

    {CHAMELEON, show<ChameleonView>},
    {LADYBUG, show<LadybugView>},
    {SPIDER, show<SpiderView>},
    {DUCK, show<DuckView>},
    {RABBIT_IN_BUSHES, show<RabbitInBushesView>, idle<RabbitInBushesDefaultAnimation>},

    {BARBARIS, show<BarbarisView>},
    {CHEST, show<ChestView>, idle<ChestAnimation>},
    {TOTEM, show<TotemView>},
    {RADISH, show<RadishView>},

    {SNAIL, show<SnailView>, idle<SnailAnimation>},
    {CATERPILLAR, show<CaterpillarView>, idle<CaterpillarAnimation>},
    {GENERATOR_POINT, show<GeneratorPointView>},
    {EXIT_POINT, show<ExitPointView>, idle<ExitPointDefaultAnimation>},
    {PORTAL, show<PortalView>, idle<PortalDefaultAnimation>},

    {ANT, show<AntView>, idle<AntAnimation>},
    {ANT_ROAD_PART, show<RoadPartView>},
    {ANT_PORTAL, show<AntPortalView>},
    {FROG, show<FrogView>},
    {FROG_ROAD_PART, show<RoadPartView>},
    {FROG_FOOD, show<FrogFoodView>},
};

}  // namespace

const GameComponentViewType& GameComponentViewType::of(GameComponentType type) {
    // The empty kind of the first row equals no real kind, so the search never stops there. It
    // goes from top to bottom, and of two rows for one kind the upper would win.
    const auto found = std::ranges::find(kinds, type, &GameComponentViewType::type);
    // The result refers into the table, so no row is copied and it stays valid after the call.
    return found == std::end(kinds) ? kinds[0] : *found;
}

}  // namespace view::games
