/*
 * Repeats an idle animation until the duck has to drink, then lets the idle one finish before it
 * plays the other.
 */
#include "board/components/creatures/duck_view.h"

namespace view::games {

void DuckView::createImage(bool centred) {
    SkeletalCreatureView::createImage(centred);
    if (animationFactory()) wait({});
}

void DuckView::wait(Callback onComplete) {
    playIdle(std::move(onComplete));
    startIdling(5);
}

void DuckView::setState(DuckState state, Callback onComplete) {
    // A state that is set already plays nothing, but the caller still gets its onComplete.
    if (std::exchange(state_, state) == state) {
        if (onComplete) onComplete();
        return;
    }
    if (state == DuckState::DEFAULT) return wait(std::move(onComplete));
    stopIdling();
    afterIdle([this, onComplete] {
        playSound(GameEventType::DESTROY);
        playOnce("drunk", onComplete);
    });
}

}  // namespace view::games
