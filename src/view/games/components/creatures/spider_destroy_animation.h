/*
 * Turns a hit into a change of the spider's state, worked out from the level that the hit leaves,
 * and reports at once without waiting for the view's animation.
 */
#pragma once

#include "model/games/components/barriers/spider.h"
#include "view/games/animations/destroy/component_destroy_animation.h"
#include "view/games/components/creatures/spider_view.h"

namespace view::games {

/// A spider is stunned, or comes to itself again.
class SpiderDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<SpiderView>().setState(
            Spider::getStateByLevel(target_.targetComponentLevelAfterDestroy));
        report();
    }
};

}  // namespace view::games
