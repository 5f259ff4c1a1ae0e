/*
 * Plays the snail's films around each fall: into the shell when a move starts, out of it when the
 * move completes, then back to the endless default. Once a destroyer was applied, `leaving_` stays
 * set and completed moves start no film.
 */
#include "view/games/components/moving_down/snail_view.h"

namespace view::games {

void SnailView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    addDefaultAnimation();
    setState(SnailState::DEFAULT);
}

void SnailView::setState(SnailState state, Callback onComplete) {
    defaultAnimationAs<SnailAnimation>()->setState(state, std::move(onComplete));
}

void SnailView::onMoveStartAction(Callback onComplete) {
    setState(SnailState::PRE_DROP, std::move(onComplete));
}

void SnailView::onMoveCompleteAction(Callback onComplete) {
    if (leaving_) return;
    setState(SnailState::AFTER_DROP,
             [this, onComplete] { setState(SnailState::DEFAULT, onComplete); });
}

std::vector<Ref<Object>> SnailView::onDestroyerApplied(DestroyerType, const DestroyTarget&) {
    leaving_ = true;
    return {};
}

}  // namespace view::games
