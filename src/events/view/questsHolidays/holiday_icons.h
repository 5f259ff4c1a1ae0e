#pragma once

#include "events/model/questsHolidays/holidays.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayImage/no_image.h"
#include "services/model/settings/local_settings.h"
#include "story/model/questsEvents/events_window.h"

namespace view::questsHolidays {

/// The sign of a holiday, and on it what its quest counts. What has come since the last time is
/// told once.
class EventProgressNotifyImage final : public model::displayImage::TransientImage {
public:
    EventProgressNotifyImage(Injector& injector, Ref<model::questTasks::IQuestTask> task,
                             Ref<model::displayImage::IImage> sign,
                             Ref<model::settings::ISettingsIO> seen)
        : injector_(injector),
          task_(std::move(task)),
          sign_(std::move(sign)),
          seen_(std::move(seen)) {}

    Ref<model::displayImage::IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object*) override { return NoSuspended::INSTANCE; }

private:
    Injector& injector_;
    const Ref<model::questTasks::IQuestTask> task_;
    const Ref<model::displayImage::IImage> sign_;
    const Ref<model::settings::ISettingsIO> seen_;
};

/// The icons of the holidays' quests at the side of the home screen.
class HolidaysNotifyMediator final : public Mediator {
public:
    explicit HolidaysNotifyMediator(Inject in)
        : injector_(in.injector()), panel_(in), quests_(in), seen_(in) {}
    void init() override;

private:
    /// A tap on it opens the quest.
    Ref<ISuspended> showIcon(model::questsHolidays::IHolidayQuest& quest);

    Injector& injector_;
    Ref<model::panelNotifies::IPanelNotifyView> panel_;
    Ref<model::quests::IQuestsList> quests_;
    Ref<model::settings::ILocalSettings> seen_;
};

}  // namespace view::questsHolidays
