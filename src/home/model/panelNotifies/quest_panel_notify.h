#pragma once

#include "datafiles/model/text/live_texts.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/model/gameNotify/notify_group.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsEvents/events_window.h"
#include "utils/trigger/trigger_listener.h"

namespace model::panelNotifies {

/// One icon for all running quests of a category. It looks like the newest of them, says when one
/// can be handed in, and opens the first. Without a quest it hides, or stands for the one to come.
class QuestPanelNotifyHandle final : public ISuspended {
public:
    using TextOf = std::function<Ref<text::ITextItem>(quests::IQuest&)>;
    using MakeQuest = std::function<Ref<quests::IQuest>()>;

    /// `news` counts what the player hasn't looked at. The last two may be missing.
    QuestPanelNotifyHandle(quests::QuestCategoryType* category, IPanelNotifyView& panel,
                           const Ref<quests::IQuestsList>& quests,
                           Ref<questsEvents::IEventsWindow> window,
                           Ref<gameNotify::INotifyGroupView> news, TextOf textOf = nullptr,
                           MakeQuest future = nullptr);
    void init() override;

    void release() override { destroy(); }

protected:
    void onDestroy() override { icon_->release(); }

private:
    void standFor(quests::IQuest& quest);
    void lookLike(quests::IQuest& quest);
    void showState();
    void showNews();
    void open();

    const ListOf<quests::IQuest> quests_;
    const Ref<questsEvents::IEventsWindow> window_;
    const Ref<gameNotify::INotifyGroupView> news_;
    const TextOf textOf_;
    const MakeQuest future_;

    const Ref<displayImage::ImageProxy> picture_ = make<displayImage::ImageProxy>();
    const Ref<text::TextItemProxy> text_ = make<text::TextItemProxy>();
    const Ref<OrTrigger> anyDone_ = make<OrTrigger>();
    const Ref<IPanelNotifyHandle> icon_;
};

}  // namespace model::panelNotifies
