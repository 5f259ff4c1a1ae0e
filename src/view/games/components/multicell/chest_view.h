#pragma once

#include "view/games/components/game_component_view.h"
#include "view/games/components/multicell/chest_animation.h"

namespace view::games {

/// A chest that opens hit by hit, and stays on the board when it is open.
class ChestView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// `onComplete` is called at once.
    void updateStateAfterDestroy(DestroyerType destroyer, const DestroyTarget& target,
                                 const Callback& onComplete = {}) {
        setCurrentLevel(target.targetComponentLevelAfterDestroy);
        chest().updateStateAfterDestroy(destroyer, target, onComplete);
    }

private:
    void createImage(bool centred) override {
        if (animationFactory()) {
            addDefaultAnimation();
        } else {
            TouchableGameComponentView::createImage(centred);
        }
        spanBlock(*childAt(0));
    }
    ChestAnimation& chest() const { return *defaultAnimationAs<ChestAnimation>(); }
};

using IChestView = ChestView;

}  // namespace view::games
