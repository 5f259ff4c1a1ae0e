#pragma once

#include "board/animations/animation_factory.h"
#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"
#include "board/field/game_field_view.h"

namespace view::games {

/// Moss or honey creeps in from the cell where it was. Its picture is there when the film ends.
class GrowingUpComponentAnimation : public CommandAnimation {
public:
    GrowingUpComponentAnimation(const GameComponentCreationParams& params, GameComponentView& view,
                                IAnimationFactory& factory);

protected:
    virtual Ref<BaseFrameClip> getClip() const;
    virtual Container& animationContainer() const { return *factory_.layers().bottom; }
    virtual void onGrown() {}

    const GameComponentCreationParams params_;
    const Ref<GameComponentView> view_;
    IAnimationFactory& factory_;

private:
    void execute() override;

    DirectionType direction_ = DirectionType::BOTTOM;
};

/// Ivy winds itself around a cell, or gets thicker there, under the item.
class IvyGrowingUpComponentAnimation final : public GrowingUpComponentAnimation {
public:
    using GrowingUpComponentAnimation::GrowingUpComponentAnimation;

private:
    Ref<BaseFrameClip> getClip() const override;
    Container& animationContainer() const override;
    void onGrown() override;
};

/// Ivy withers where it grew: under the items.
class IvyDestroyAnimation final : public MultilevelComponentDestroyAnimation {
public:
    using MultilevelComponentDestroyAnimation::MultilevelComponentDestroyAnimation;

private:
    Container& animationContainer() const override {
        return factory_.board().bottomComponentsContainer();
    }

    void report() override {
        if (hitCounts()) countForGoal(componentName());
        complete();
    }
};

}  // namespace view::games
