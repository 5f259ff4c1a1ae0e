#include "story/model/questsEvents/events_window.h"

#include "services/model/settings/typed_settings.h"
#include "story/model/quests/quest_assets.h"
#include "story/view/questsEvents/events_button.h"
#include "story/view/questsEvents/events_window_view.h"

namespace model::questsEvents {
namespace {

/// What tells the player why he is doing this; null when nothing does.
Ref<diary::IDialog> dialogThatExplains(const quests::IQuest& quest) {
    if (const auto information = quest.informationDialog()) return information;
    if (const auto start = quest.startDialog()) return start;
    const Ref<quests::QuestAsset> before = quest.asset() ? quest.asset()->previousQuest() : nullptr;
    return before ? before->completeDialog : nullptr;
}

}  // namespace

Ref<view::IOfferHandle> EventsWindow::display(const Ref<quests::IQuest>& quest) {
    viewed_->call(*quest);
    const Ref<settings::ISettingsIO> seen =
        make<settings::SettingsWithPrefix>(settings_, quest->asset() ? quest->name() : "_");
    return offer(view_->windowsQueue(), injector_.create<view::questsEvents::EventsWindowView>(
                                            ui::events_window::create(injector_), quest,
                                            dialogThatExplains(*quest), seen));
}

void QuestsEventsConfig::configure() {
    map<IEventsWindow>().toSingleton();
    mediator<view::questsEvents::IEventsButtonView,
             view::questsEvents::QuestsEventsNotifyMediator>();
}

}  // namespace model::questsEvents
