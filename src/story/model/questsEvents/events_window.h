#pragma once

#include "screens/view/application/application_view.h"
#include "screens/view/windows/offer_handle.h"
#include "services/model/settings/local_settings.h"
#include "story/model/questsNotify/quests_notify.h"

namespace model::questsEvents {

/// Opens the window of a quest, whatever icon or item stands for it.
class EventsWindow final : public virtual Object {
public:
    explicit EventsWindow(Inject in)
        : injector_(in.injector()), view_(in), viewed_(in), settings_(in) {}

    Ref<view::IOfferHandle> display(const Ref<quests::IQuest>& quest);

private:
    Injector& injector_;
    Later<view::IApplicationView> view_;
    Ref<questsNotify::NtfQuestViewed> viewed_;
    Ref<settings::ILocalSettings> settings_;
};
using IEventsWindow = EventsWindow;

class QuestsEventsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::questsEvents
