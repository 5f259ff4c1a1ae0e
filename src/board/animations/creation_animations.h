#pragma once

#include "board/animations/show_animations.h"
#include "board/animations/wave_animation.h"
#include "match3/components/game_component_params.h"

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

/// A web or ice fades in, and adds to what the goal of clearing it has left to do.
class ComponentShowAnimation final : public ShowCommand {
public:
    ComponentShowAnimation(const GameComponentCreationParams& params, GameComponentView& view,
                           IAnimationFactory& factory);

private:
    void execute() override;

    GameComponentView& view_;
    int level_;
    IAnimationFactory& factory_;
};

/// A bonus that the player has brought along grows, swells and rocks. Nobody waits for that.
class PowerupShowAnimation final : public CommandAnimation {
public:
    PowerupShowAnimation(IAnimationFactory& factory, GameComponentView& view)
        : factory_(factory), view_(&view) {}

private:
    void execute() override;

    IAnimationFactory& factory_;
    Ref<GameComponentView> view_;
};

/// Puts the view of a new object above whatever has come into its cell since the view was made.
void checkViewIndexForCreatingComponent(GameComponentView& view);

}  // namespace view::games
