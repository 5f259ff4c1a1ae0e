/*
 * Ties one side-panel icon to the running quests of a category. init() first takes in the quests
 * already running, then subscribes to the list, the completion triggers and the news count, and
 * finally draws the state once by hand. After that lookLike() handles name, picture and text,
 * showState() visibility, and showNews() the two badges.
 */
#include "home/model/panelNotifies/quest_panel_notify.h"

#include "story/model/questsChapters/chapter.h"

namespace model::panelNotifies {

using quests::IQuest;

// Members are initialised in the order of their declaration, not of this list: textOf_, picture_
// and text_ must stay declared before icon_, whose display() call uses them.
QuestPanelNotifyHandle::QuestPanelNotifyHandle(quests::QuestCategoryType* category,
                                               IPanelNotifyView& panel,
                                               const Ref<quests::IQuestsList>& quests,
                                               Ref<questsEvents::IEventsWindow> window,
                                               Ref<gameNotify::INotifyGroupView> news,
                                               TextOf textOf, MakeQuest future)
    : quests_(quests->questsByCategory(category)),
      window_(std::move(window)),
      news_(std::move(news)),
      textOf_(std::move(textOf)),
      future_(std::move(future)),
      icon_(panel.display(picture_, textOf_ ? Ref<text::ITextItem>(text_) : nullptr, 10)) {
    icon_->addFlyAwayTarget(category->name());
}

void QuestPanelNotifyHandle::init() {
    icon_->setAlarmNotifyIcon(true);
    icon_->notifyClickedSignal().add(this, [this] { open(); });
    const std::vector<Ref<IQuest>> running = quests_.items();
    // Each call overwrites the look, so the last running quest gives the name and picture.
    for (const Ref<IQuest>& each : running) standFor(*each);
    // The text is that of the first, which a tap opens.
    if (textOf_ && !running.empty()) text_->setText(textOf_(*running.front()));
    quests_->itemAdded().add(this, [this](IListView&, const Value& quest, int) {
        standFor(*quest.object<IQuest>());
    });
    quests_->itemRemoved().add(this, [this](IListView&, const Value& quest, int) {
        // Without this, a finished quest that has left the list would keep the "done" badge lit.
        anyDone_->remove(quest.object<IQuest>()->allTasksComplted());
        if (quests_.length() > 0) lookLike(*quests_.items().back());
    });
    quests_->collectionChanged().add(this, [this] { showState(); });
    anyDone_->triggerSignal().add(this, [this] { showNews(); });
    news_->propertyChangedSignal().add(this, [this] { showNews(); });
    showState();
    showNews();
}

void QuestPanelNotifyHandle::standFor(IQuest& quest) {
    anyDone_->connect(quest.allTasksComplted());
    lookLike(quest);
}

void QuestPanelNotifyHandle::lookLike(IQuest& quest) {
    icon_->setName(quest.name());
    picture_->setImage(quest.chapter()->notificationIcon());
    if (textOf_) text_->setText(textOf_(quest));
}

void QuestPanelNotifyHandle::showState() {
    if (quests_.length() > 0) {
        icon_->setVisible(true);
    } else if (future_) {
        // With a future quest the icon isn't hidden when the list runs empty; only its picture
        // changes here.
        picture_->setImage(future_()->chapter()->notificationIcon());
    } else {
        icon_->setVisible(false);
    }
}

void QuestPanelNotifyHandle::showNews() {
    const bool done = anyDone_->triggerValue();
    icon_->setNotify(done);
    // The badges exclude each other: news shows only while no quest is done.
    icon_->setExclamationNotify(!done && news_->notifyCount() > 0);
}

void QuestPanelNotifyHandle::open() {
    // Decided at the moment of the click, so a running quest goes before the future one. With
    // neither, nothing opens.
    if (quests_.length() > 0) {
        window_->display(Ref(quests_[0]));
    } else if (future_) {
        window_->display(future_());
    }
}

}  // namespace model::panelNotifies
