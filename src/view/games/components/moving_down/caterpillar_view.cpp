#include "view/games/components/moving_down/caterpillar_view.h"

namespace view::games {

void CaterpillarView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    addDefaultAnimation();
    setState(CaterpillarState::DEFAULT, currentLevel());
}

void CaterpillarView::setState(CaterpillarState state, int level, Callback onComplete) {
    setCurrentLevel(level);
    defaultAnimationAs<CaterpillarAnimation>()->setState(state, level, std::move(onComplete));
}

void CaterpillarView::onMoveStartAction(Callback onComplete) {
    setState(CaterpillarState::PRE_DROP, currentLevel(), std::move(onComplete));
}

void CaterpillarView::onMoveCompleteAction(Callback onComplete) {
    if (leaving_) return;
    setState(CaterpillarState::AFTER_DROP, currentLevel(), [this, onComplete] {
        setState(CaterpillarState::DEFAULT, currentLevel(), onComplete);
    });
}

std::vector<Ref<Object>> CaterpillarView::onDestroyerApplied(DestroyerType,
                                                             const DestroyTarget& target) {
    leaving_ = target.targetComponentDestroyed();
    return {};
}

}  // namespace view::games
