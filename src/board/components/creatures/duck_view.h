#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/creatures/skeletal_creature_view.h"

namespace view::games {

enum class DuckState : uint8_t { DEFAULT, DRUNK };

/// A duck that waits for water, drinks and dives.
class DuckView final : public SkeletalCreatureView {
public:
    using SkeletalCreatureView::SkeletalCreatureView;

    /// It finishes what it is doing before it drinks.
    void setState(DuckState state, Callback onComplete = {});
    /// The duck is about to drink, and begins nothing else.
    void stopDefaultAnimationNextPlay() { stopIdling(); }

private:
    void createImage(bool centred) override;
    std::string idleAnimation() const override { return "idle"; }
    void wait(Callback onComplete);

    DuckState state_ = DuckState::DEFAULT;
};

using IDuckView = DuckView;

/// The water has reached a duck: it drinks and dives, and the board waits for that.
class DuckDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

    void init() override { viewAs<DuckView>().stopDefaultAnimationNextPlay(); }

private:
    void play() override {
        holdRelease();
        viewAs<DuckView>().setState(DuckState::DRUNK, later([this] { gone(); }));
    }

    void gone() {
        if (factory_.goalWants(componentName())) countForGoal(componentName());
        report();
        liftHold();
    }
};

}  // namespace view::games
