#include "model/games/components/multicell/multicell_game_component.h"
#include "model/games/components/portal/portal.h"

namespace match3 {
namespace {

template <class T>
Ref<GameComponent> createAs(const GameComponentParams& params, LevelScope* scope) {
    return make<T>(params, scope);
}

}  // namespace

Ref<GameComponent> createComponentInstance(LevelScope* scope, const GameComponentParams& params) {
    using enum GameComponentType;
    // The kinds that behave in a way of their own. For all others their rules say enough.
    switch (params.componentType) {
        case ANT_PORTAL:
        case PORTAL:
            return createAs<Portal>(params, scope);
        case BARBARIS:
        case CHEST:
        case RADISH:
        case TOTEM:
            return createAs<MulticellGameComponent>(params, scope);
        default:
            return createAs<GameComponent>(params, scope);
    }
}

}  // namespace match3
