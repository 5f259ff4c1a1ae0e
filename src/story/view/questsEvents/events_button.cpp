#include "story/view/questsEvents/events_button.h"

#include <algorithm>
#include <ranges>

#include "screens/utils/geom/point_in_rect.h"
#include "story/model/questsEvents/feature_quests.h"
#include "story/view/quests/ringing_badge.h"

namespace view::questsEvents {

using model::quests::IQuest;
using model::quests::QuestCategoryType;

QuestsEventsNotifyMediator::QuestsEventsNotifyMediator(Inject in)
    : view_(in),
      bunches_(in),
      closed_(in),
      window_(in),
      badges_(in),
      texts_(in),
      targetWanted_(in),
      clock_(in),
      running_(in.get<model::quests::IQuestsList>()->questsByCategory(QuestCategoryType::EVENT)) {}

void QuestsEventsNotifyMediator::init() {
    hold(picture_->display(view_->eventIconContainer()))->pivot(make<PointByRatio>(0.5, 1));
    hold(quests::ringBadge(*view_->eventAlarmIcon(), clock_));

    view_->eventButton()->clicked.add(this, [this] {
        window_->display(running_.length() > 0 ? Ref(running_[0]) : futureQuest());
    });
    targetWanted_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        if (request.flyAwayDropTargetGroup() == QuestCategoryType::EVENT->name())
            request.register_(this);
    });
    running_->collectionChanged().add(this, [this] { showQuests(); });
    anyDone_->triggerSignal().add(this, [this] { showNews(); });
    badges_->events()->propertyChangedSignal().add(this, [this] { showNews(); });
    showQuests();
    showNews();
}

void QuestsEventsNotifyMediator::showQuests() {
    const std::vector<Ref<IQuest>> running = running_.items();
    anyDone_->clear();
    for (const Ref<IQuest>& each : running) anyDone_->connect(each->allTasksComplted());

    // The tutorial finds the button by the name of its quest.
    if (!running.empty()) view_->eventButton()->setName(running.back()->name());
    picture_->setImage(
        (running.empty() ? futureQuest() : running.back())->chapter()->notificationIcon());
}

void QuestsEventsNotifyMediator::showNews() {
    const bool done = anyDone_->triggerValue();
    view_->eventAlarmIcon()->setVisible(done);
    view_->eventNotifyIcon()->setVisible(!done && badges_->events()->notifyCount() > 0);
}

Ref<IQuest> QuestsEventsNotifyMediator::futureQuest() const {
    const auto bunch = bunches_->getAsset("events");
    const auto story = bunch->quests->list() | std::views::reverse;
    if (story.empty()) throw Error("The bunch \"events\" has no quests");
    const auto lastClosed =
        std::ranges::find_if(story, [this](const auto& each) { return closed_->isClosed(each); });
    return make<model::questsEvents::FeatureQuests>(
        *texts_, *bunch, lastClosed != story.end() ? **lastClosed : *story.front());
}

}  // namespace view::questsEvents
