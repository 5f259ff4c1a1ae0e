/*
 * Turns the frog along its trail and switches between sitting and its two short films. JUMP and
 * DESTROY_BLOCK play once and fall back to DEFAULT, where idling starts again.
 */
#include "view/games/components/trails/frog_view.h"

#include "model/games/components/trails/frog_trail.h"
#include "model/games/field/game_field.h"
#include "model/games/level/level_scope.h"

namespace view::games {

// The unturned figure looks to the top, so TOP gives 0.
double FrogView::rotationFor(DirectionType heading) {
    return match3::rotation(heading) - match3::rotation(DirectionType::TOP);
}

void FrogView::createImage(bool centred) {
    SkeletalCreatureView::createImage(centred);
    if (!animationFactory()) return;
    const GameCell& cell = *component().cell();
    const GameObjectTrailPart* part =
        cell.gameField().scope()->get<FrogTrailManager>().getTrailPartForCell(cell);
    displayObject()->setRotation(
        rotationFor(part ? part->moveDirection() : component().params().directionType));
    sit({});
}

void FrogView::sit(Callback onComplete) {
    playIdle(std::move(onComplete));
    startIdling(3);
}

void FrogView::setState(FrogState state, Callback onComplete) {
    // Asking for the present state starts nothing, yet the caller still gets its callback at once.
    if (std::exchange(state_, state) == state) {
        if (onComplete) onComplete();
        return;
    }
    if (state == FrogState::DEFAULT) return sit(std::move(onComplete));
    stopIdling();
    playOnce(state == FrogState::JUMP ? "jump" : "block", [this, state, onComplete] {
        // Another state may have been set during the film, and it must not be overwritten.
        if (state_ == state) setState(FrogState::DEFAULT);
        if (onComplete) onComplete();
    });
}

}  // namespace view::games
