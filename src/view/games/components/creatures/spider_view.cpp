/*
 * Maps the spider's states to skeleton animations: stirring from time to time, one attack, or a
 * loop while stunned. setState() filters out a repeated state, and enter() records the new one
 * before it starts the animation.
 */
#include "view/games/components/creatures/spider_view.h"

#include "model/games/components/barriers/spider.h"

namespace view::games {

void SpiderView::createImage(bool centred) {
    SkeletalCreatureView::createImage(centred);
    if (!animationFactory()) return;
    const bool stunned = static_cast<Spider&>(component()).state() == SpiderState::THUNDERSTRUCK;
    // Called directly, because setState() would skip a state that state_ already holds.
    enter(stunned ? SpiderState::THUNDERSTRUCK : SpiderState::DEFAULT, {});
}

std::string SpiderView::animation(const std::string& name) const {
    // The level ends the name: "busy" at level 2 becomes "busy2".
    return name + std::to_string(component().params().level);
}

void SpiderView::setState(SpiderState state, Callback onComplete) {
    if (state != state_) return enter(state, std::move(onComplete));
    if (onComplete) onComplete();
}

void SpiderView::enter(SpiderState state, Callback onComplete) {
    const SpiderState before = std::exchange(state_, state);
    stopIdling();
    switch (state) {
        case SpiderState::DEFAULT:
            startIdling(5);
            if (before != SpiderState::THUNDERSTRUCK) return playIdle(std::move(onComplete));
            return playOnce(animation("busy2idle"), [this, onComplete] {
                // This runs, too, when another state cuts the recovery off; stirring then would
                // replace that state's animation.
                if (state_ == SpiderState::DEFAULT) playIdle();
                if (onComplete) onComplete();
            });
        case SpiderState::ACTIVATED:
            return playOnce(animation("attack"), std::move(onComplete));
        case SpiderState::THUNDERSTRUCK:
            playLoop(animation("busy"));
            // A loop has no end to wait for, so the caller is told at once.
            if (onComplete) onComplete();
    }
}

}  // namespace view::games
