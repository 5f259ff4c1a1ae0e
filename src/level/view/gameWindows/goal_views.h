#pragma once

#include <string>

#include "match3/tasks/game_task.h"
#include "platform/controls/layout_builder.h"
#include "platform/controls/layout_group.h"
#include "platform/core/injector.h"

// A level's goals as windows show them. They are pictures of a moment and follow nothing.

namespace ui {
class I_game_task_ui;
class I_game_tasks_line_window_item;
class game_task_ui_horisontal;
}  // namespace ui

namespace view::gameWindows {

/// A goal's icon with a count on it, or with a tick when the goal is reached.
class TaskUIView final : public LayoutGroup {
public:
    /// How large it grows where there is room.
    static constexpr double LARGEST = 1.3;

    /// Before the level: how many it will ask for.
    TaskUIView(Inject in, const Ref<ui::I_game_task_ui>& clip, const match3::GameTaskAsset& goal,
               int count);
    /// During the level: how many of them the player has.
    TaskUIView(Inject in, const Ref<ui::I_game_task_ui>& clip, const match3::GameTask& goal);
    void init() override;

private:
    const Ref<ILayoutAssets> pictures_;
    const Ref<ui::I_game_task_ui> clip_;
    const std::string goalId_;
    const std::string count_;
    const bool reached_ = false;
};

/// A goal's icon, and a sentence that says what to do.
class TasksLineWindowItemView final : public LayoutGroup {
public:
    TasksLineWindowItemView(Inject in, const Ref<ui::I_game_tasks_line_window_item>& clip,
                            const match3::GameTaskAsset& goal);
    void init() override;

private:
    Injector& injector_;
    const Ref<ui::I_game_tasks_line_window_item> clip_;
    const match3::GameTaskAsset goal_;
};

/// A goal's icon and how near the player has come to it, side by side.
class StepsCompleteTaskView final : public LayoutGroup {
public:
    StepsCompleteTaskView(Inject in, Ref<match3::GameTask> goal)
        : injector_(in.injector()), goal_(std::move(goal)) {}
    void init() override;

private:
    Injector& injector_;
    const Ref<match3::GameTask> goal_;
};

}  // namespace view::gameWindows
