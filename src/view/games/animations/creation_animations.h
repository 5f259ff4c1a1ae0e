#pragma once

#include "view/games/animations/wave_animation.h"

namespace view::games {

class MultilevelGameComponentView;

/// Board objects appear, or rise, wave by wave. Their views must be there, hidden.
class DefaultComponentCreationPlanAnimation final : public WaveAnimation {
public:
    DefaultComponentCreationPlanAnimation(const GameComponentCreationPlan& plan,
                                          IAnimationFactory& factory);
};

/// Lets what one wave creates appear together with the rest of a group.
void addCreations(std::span<const GameComponentCreationNode> nodes, ParallelAnimation& group,
                  IAnimationFactory& factory);

/// The picture of a board object changes into that of a higher level.
class ComponentIncreaseLevelAnimation final : public ParallelAnimation {
public:
    ComponentIncreaseLevelAnimation(const GameComponentCreationNode& node,
                                    MultilevelGameComponentView& view, IAnimationFactory& factory);

    void start(Completed onComplete = {}) override;

private:
    Ref<MultilevelGameComponentView> view_;
    int level_;
    IAnimationFactory& factory_;
};

}  // namespace view::games
