#include "view/games/components/game_component_view_type.h"

#include <algorithm>

namespace view::games {
namespace {

using enum GameComponentType;

template <class View>
Ref<GameComponentView> show(const GameComponentViewParams& params) {
    return make<View>(params);
}

const GameComponentViewType kinds[] = {
    {.type = std::nullopt, .componentViewClass = show<TouchableGameComponentView>},
    {.type = BOARDS, .componentViewClass = show<MultilevelGameComponentView>},
    {.type = CHAIN, .componentViewClass = show<MultilevelGameComponentView>},
    {.type = ICE, .componentViewClass = show<MultilevelGameComponentView>},
    {.type = STONE, .componentViewClass = show<MultilevelGameComponentView>},
    {.type = THORN, .componentViewClass = show<TouchableGameComponentView>},
    {.type = MOSS, .componentViewClass = show<TouchableGameComponentView>},
    {.type = HONEY, .componentViewClass = show<TouchableGameComponentView>},
    {.type = IVY, .componentViewClass = show<MultilevelGameComponentView>},
};

}  // namespace

const GameComponentViewType& GameComponentViewType::of(GameComponentType type) {
    const auto found = std::ranges::find(kinds, type, &GameComponentViewType::type);
    return found == std::end(kinds) ? kinds[0] : *found;
}

}  // namespace view::games
