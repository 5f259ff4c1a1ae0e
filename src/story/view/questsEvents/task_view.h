#pragma once

#include "screens/model/sound/sound_system.h"
#include "services/model/settings/settings_io.h"
#include "story/model/questTasks/quest_task.h"
#include "ui/events_window_item.h"

namespace view::questsEvents {

/// A task in the window of its quest: a box and what to do. The box is ticked before the player's
/// eyes the first time that he sees the task done.
class TaskView final : public LayoutGroup {
public:
    /// `seen` remembers that.
    TaskView(Inject in, Ref<model::questTasks::IQuestTask> task,
             Ref<model::settings::ISettingsIO> seen)
        : clip_(ui::events_window_item::create(in.injector())),
          task_(std::move(task)),
          seen_(std::move(seen)),
          clock_(in),
          sound_(in) {}
    void init() override;

private:
    void showDone(bool done);

    const Ref<ui::events_window_item> clip_;
    const Ref<model::questTasks::IQuestTask> task_;
    const Ref<model::settings::ISettingsIO> seen_;
    Ref<Clock> clock_;
    Ref<model::sound::ISoundSystem> sound_;
};

}  // namespace view::questsEvents
