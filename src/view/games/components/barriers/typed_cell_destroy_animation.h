/*
 * Shrinks away the picture of the level that was hit, and counts it for the goal once the clip is
 * over.
 */
#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// The silver, or the gold, shrinks away from its cell.
class TypedCellDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    Ref<IAnimation> createDestroyAnimation() override {
        return factory_.getDestroyAnimation(
            componentView_->getImageForLevel(target_.targetComponentLevel));
    }
    void addObjectsToRelease() override { applyHit(); }
    // The empty body means that this hit sends no event from here.
    void dispatchEvent() override {}
    void onClipComplete() override { countForGoal(componentName()); }
};

}  // namespace view::games
