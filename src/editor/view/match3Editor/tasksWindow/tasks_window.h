#pragma once

#include "editor/notify/editor/editor_signals.h"
#include "editor/view/match3Editor/core/layout_row.h"
#include "editor/view/match3Editor/core/subject_window.h"
#include "editor/view/match3Editor/panels/palette_panels.h"
#include "ui/match3_editor_window_tasks.h"
#include "ui/match3_editor_window_tasks_item.h"

namespace notify {
class NtfTaskDeleted final : public Notice<XmlElement&> {};
}  // namespace notify

namespace view::match3Editor {

using EditorTaskView = LayoutRow<ui::match3_editor_window_tasks_item>;

/// One goal: its picture, and its count unless the board decides that.
class EditorTaskMediator final : public RowMediator<EditorTaskView, XmlElement> {
public:
    explicit EditorTaskMediator(Inject in) : RowMediator(in), pictures_(in), deleted_(in) {}

private:
    void bind() override;
    void show(XmlElement& task) override;

    Ref<IMatch3EditorResourceManager> pictures_;
    Ref<notify::NtfTaskDeleted> deleted_;
};

using TasksWindowView = SubjectWindow<ui::match3_editor_window_tasks, Ref<IEditorLevelInfo>>;
using ShowTasksWindow = ShowSubjectWindow<TasksWindowView>;

/// Edits copies of a level's goals. Confirmed, they replace the level's own in one undoable step.
class TasksWindowMediator final : public Mediator {
public:
    explicit TasksWindowMediator(Inject in)
        : injector_(in.injector()),
          view_(in),
          pictures_(in),
          deleted_(in),
          beforeChange_(in),
          warn_(in) {}
    void init() override;

private:
    XmlElement::List tasks() const;
    /// What is selected in the palette; null when nothing is, or the level has that goal already.
    const TaskId* taskToAdd() const;
    void showAddButton();
    void addTask();
    void deleteTask(XmlElement& task);
    bool changed() const;
    void confirm();

    Injector& injector_;
    Ref<TasksWindowView> view_;
    Ref<IMatch3EditorResourceManager> pictures_;
    Ref<notify::NtfTaskDeleted> deleted_;
    Ref<notify::NtfSaveCurrentLevelStateRequest> beforeChange_;
    Ref<notify::NtfRequestWarningMessage> warn_;

    Ref<TaskPalettePanel> palette_;
    const Ref<ArrayList> tasks_ = make<ArrayList>();
    /// The level's own, in the order in which their copies were listed.
    XmlElement::List originals_;
    /// A goal was added or deleted.
    bool modified_ = false;
};

}  // namespace view::match3Editor
