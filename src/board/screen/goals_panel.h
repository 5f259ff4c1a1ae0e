#pragma once

#include <vector>

#include "board/screen/task_views.h"
#include "match3/tasks/game_task.h"
#include "platform/core/context.h"
#include "screens/assets/ui/binding_buttons.h"

namespace match3 {
class GameTasksList;
}
namespace model::profile {
class IGameCompleteCoinsReward;
}
namespace ui {
class game_task;
}

namespace view::games {

class BaseFrameClip;
class BoardImage;
class GameView;

/// A goal on the game screen: its icon, and below it what is left to do.
class TaskView final : public assets::TutorialView<LayoutGroup> {
public:
    TaskView(Ref<ui::game_task> clip, Ref<GameTask> task);
    void init() override;

    ui::game_task& clip() const { return *clip_; }
    GameTask& task() const { return *task_; }

private:
    Ref<ui::game_task> clip_;
    Ref<GameTask> task_;
};
using NotAutoUpdateTaskView = TaskView;

/// Counts a goal down as things land on it, and ticks it off. One that no animation counts for
/// follows the model instead, at the pace at which the move is shown.
class TaskMediator final : public Mediator, public ITaskView {
public:
    explicit TaskMediator(Inject in);
    void init() override;

    const GameTaskAsset& taskAsset() const override { return view_->task().asset(); }
    DisplayObject& taskIcon() const override;
    double currentValue() const override { return currentValue_; }

    void updateCountValue(int count) override;
    void catchUp() override;
    void signalizeByIcon(std::function<void()> onComplete) override;

protected:
    void onDestroy() override;

private:
    void followModel();
    void show(double left, bool done);

    Ref<TaskView> view_;
    Ref<IAnimationFactory> factory_;
    Ref<NtfRequestTaskView> request_;
    Ref<NtfResponseTaskView> response_;
    Ref<NtfTaskCompletedViewUpdated> completed_;
    Ref<BoardImage> icon_;
    Ref<BaseFrameClip> mark_;
    Ref<IAnimation> pulse_;
    double currentValue_ = 0;
    bool followsModel_ = false;
};

/// The column of goals, and the coins that take their place when the level is won.
class GameTasksMediator final : public Mediator, public ITaskViewList {
public:
    explicit GameTasksMediator(Inject in);
    void init() override;

    ITaskView* getTaskView(std::string_view id) const override;
    void catchUp() override;
    Container& flyAnimationContainer() const override;

    void hideTasksView() override;
    void updateEndGameCoinsCounter(int amount) override;
    DisplayObject& endGameCoinsIconContaner() const override;

protected:
    void onDestroy() override { injector_.unmap<ITaskViewList>(); }

private:
    Injector& injector_;
    Ref<GameView> view_;
    Ref<GameTasksList> tasks_;
    Ref<IAnimationFactory> factory_;
    Ref<model::profile::IGameCompleteCoinsReward> reward_;
    std::vector<Ref<ITaskView>> entries_;
    int endGameCoins_ = 0;
};

}  // namespace view::games
