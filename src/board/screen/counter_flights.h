#pragma once

#include "board/screen/task_views.h"
#include "platform/core/context.h"

namespace model::profile {
class IGameCompleteCoinsReward;
}

// Things fly from the board to the counters in its panel. They don't wait their turn in the
// animation queue, but hold its release until they are counted.

namespace view::games {

/// Carries something to its goal, counts it there, and lets the goal's icon pulse.
class UpdateTaskView final : public Command {
public:
    explicit UpdateTaskView(Inject in);
    void execute() override;

private:
    void fly(const std::function<void()>& landed);
    void count();
    void finish();

    UpdateTaskViewParameters parameters_;
    Ref<ITaskViewList> panel_;
    Ref<ITaskView> goal_;
    Ref<IAnimationFactory> factory_;
    Ref<ISuspended> hold_;
};

class HasTaskWithID final : public Guard {
public:
    explicit HasTaskWithID(Inject in)
        : id_(in.value<UpdateTaskViewParameters>().taskID), panel_(in.optional()) {}
    bool approve() override { return panel_ && panel_->getTaskView(id_); }

private:
    std::string id_;
    Ref<ITaskViewList> panel_;
};

/// Throws a coin to the counter of a won level.
class UpdateGameCompleteCoinsReward final : public Command {
public:
    explicit UpdateGameCompleteCoinsReward(Inject in);
    void execute() override;

private:
    Point start_;
    Ref<ITaskViewList> panel_;
    Ref<IAnimationFactory> factory_;
    Ref<model::profile::IGameCompleteCoinsReward> reward_;
};

}  // namespace view::games
