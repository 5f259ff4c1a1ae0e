#pragma once

#include "home/model/panelNotifies/panel_notifies.h"
#include "pet/model/character/character_info.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsEvents/events_window.h"
#include "utils/trigger/trigger_listener.h"

namespace view::pomki {

/// The pet's picture in the side panel, while there are quests of its own. It leads to the first of
/// them, and has a badge when one is done.
class WishesQuestsMediator final : public Mediator {
public:
    explicit WishesQuestsMediator(Inject in)
        : panel_(in),
          pet_(in),
          window_(in),
          quests_(in.get<model::quests::IQuestsList>()->questsByCategory(
              model::quests::QuestCategoryType::CHARACTER)) {}
    void init() override;

protected:
    void onDestroy() override { hide(); }

private:
    void show();
    void hide();

    Ref<model::panelNotifies::IPanelNotifyView> panel_;
    Ref<model::character::ICharacterInfo> pet_;
    Ref<model::questsEvents::IEventsWindow> window_;
    const ListOf<model::quests::IQuest> quests_;

    Ref<model::panelNotifies::IPanelNotifyHandle> icon_;
    Ref<ISuspended> following_;
};

}  // namespace view::pomki
