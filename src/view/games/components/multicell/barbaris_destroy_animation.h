#pragma once

#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/multicell/barbaris_view.h"

namespace view::games {

/// The barberry bush ripens by one stage, or begins anew.
class BarbarisDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<BarbarisView>().updateStateAfterDestroy(node_.destroyerType, target_,
                                                       later([this] { report(); }));
    }
};

}  // namespace view::games
