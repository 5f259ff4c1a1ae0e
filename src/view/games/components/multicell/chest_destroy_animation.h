#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/multicell/chest_view.h"

namespace view::games {

/// The chest gives way a little. Open, it counts for its goal.
class ChestDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<ChestView>().updateStateAfterDestroy(node_.destroyerType, target_,
                                                    later([this] { report(); }));
    }

    void report() override {
        if (target_.targetComponentDestroyed()) countForGoal(componentName());
        complete();
    }
};

}  // namespace view::games
