/*
 * Plays one of two endless films for the ant. `setState` uses the state's number as the index into
 * `FILMS`, so the films must stand in the order of `AntState`. New component params put the ant
 * back to DEFAULT, whatever they hold.
 */
#pragma once

#include "view/games/animations/component_default_animation.h"

namespace view::games {

enum class AntState : uint8_t { DEFAULT, MOVE };

/// The ant itself: it treads on the spot, or runs.
class AntAnimation final : public ComponentStatesAnimation {
public:
    AntAnimation(const GameComponentParams& params, IAnimationFactory& factory, bool centred = true)
        : ComponentStatesAnimation(params.componentType, FILMS, factory, centred) {}

    void setState(AntState state, std::function<void()> onComplete = {}) {
        showFilm(static_cast<size_t>(state), std::move(onComplete));
    }
    void updateFromComponentParams(const GameComponentParams&) override {
        setState(AntState::DEFAULT);
    }

private:
    static constexpr Film FILMS[] = {{"default", true, 6}, {"move", true, 24}};
};

using IAntAnimation = AntAnimation;

}  // namespace view::games
