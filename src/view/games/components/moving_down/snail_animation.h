#pragma once

#include "view/games/animations/component_default_animation.h"

namespace view::games {

enum class SnailState : uint8_t {
    DEFAULT,     // looks about, without end
    PRE_DROP,    // draws into its shell and stays there
    AFTER_DROP,  // lands and comes out again
};

/// The snail itself. It shows nothing until it is given a state.
class SnailAnimation final : public ComponentStatesAnimation {
public:
    SnailAnimation(const GameComponentParams& params, IAnimationFactory& factory,
                   bool centred = true)
        : ComponentStatesAnimation(params.componentType, FILMS, factory, centred) {}

    void setState(SnailState state, std::function<void()> onComplete = {}) {
        showFilm(static_cast<size_t>(state), std::move(onComplete));
    }

private:
    static constexpr Film FILMS[] = {
        {"default", true, 6}, {"pre_drop", false, 24}, {"after_drop", false, 15}};
};

}  // namespace view::games
