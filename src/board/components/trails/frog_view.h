#pragma once

#include "board/animations/core/composite_animations.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/creatures/skeletal_creature_view.h"
#include "match3/swaper/swap_plan.h"
#include "utils/trigger/trigger.h"

namespace view::games {

enum class FrogState : uint8_t { DEFAULT, JUMP, DESTROY_BLOCK };

/// The frog on its road. It looks where it will jump next.
class FrogView final : public SkeletalCreatureView {
public:
    using SkeletalCreatureView::SkeletalCreatureView;

    FrogState currentState() const { return state_; }
    /// After a jump or a bite it sits again by itself; then `onComplete` is called.
    void setState(FrogState state, Callback onComplete = {});

    /// By how much the figure is turned to look that way.
    static double rotationFor(DirectionType heading);

private:
    void createImage(bool centred) override;
    std::string idleAnimation() const override { return "active"; }
    void sit(Callback onComplete);

    FrogState state_ = FrogState::DEFAULT;
};

using IFrogView = FrogView;

/// One jump of the frog, as soon as its food has reached it. What lay before it comes to lie behind
/// it. The cell views hand their views on while this is made.
class FrogMoveAnimation final : public ParallelAnimation {
public:
    FrogMoveAnimation(const CycledSwapPlan& step, IAnimationFactory& factory);

    void start(Completed onComplete = {}) override;

private:
    Ref<ITrigger> fed_;
};

using ShowFrogMoveApplied = FrogMoveAnimation;

/// The frog snaps at what is in its way.
class FrogDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override {
        viewAs<FrogView>().setState(FrogState::DESTROY_BLOCK, later([this] { report(); }));
    }
};

}  // namespace view::games
