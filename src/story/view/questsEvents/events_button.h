#pragma once

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsEvents/events_window.h"
#include "story/view/questsEvents/events_button_view.h"
#include "utils/trigger/trigger_listener.h"

namespace view::questsEvents {

/// Lets the events button stand for the quest of the story that runs, or else for the one to come.
/// It rings while a quest can be handed in, and has a badge for other news.
class QuestsEventsNotifyMediator final : public Mediator,
                                         public module::display::flyaway::IFlyAwayTarget {
public:
    explicit QuestsEventsNotifyMediator(Inject in);
    void init() override;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override {
        return view_->eventButton();
    }
    void flyAwayItemReceived(const std::string&) override {}

private:
    void showQuests();
    void showNews();
    Ref<model::quests::IQuest> futureQuest() const;

    Ref<IEventsButtonView> view_;
    Ref<model::quests::QuestBunchAssetsList> bunches_;
    Ref<model::quests::IClosedQuestsList> closed_;
    Ref<model::questsEvents::IEventsWindow> window_;
    Ref<model::questsNotify::IQuestsNotify> badges_;
    Ref<model::text::ITextStorage> texts_;
    Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targetWanted_;
    Ref<Clock> clock_;
    const ListOf<model::quests::IQuest> running_;

    const Ref<model::displayImage::ImageProxy> picture_ = make<model::displayImage::ImageProxy>();
    const Ref<OrTrigger> anyDone_ = make<OrTrigger>();
};

}  // namespace view::questsEvents
