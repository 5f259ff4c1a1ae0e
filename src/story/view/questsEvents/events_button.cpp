/*
 * Makes the events button work as a notify panel with one icon. The mediator wraps the screen's
 * button in an EventsPanelNotifyView and hands it to a QuestPanelNotifyHandle, together with the
 * quests, the window and the notices it needs. It also supplies the quest to come, worked out from
 * the bunch "events".
 */
#include "story/view/questsEvents/events_button.h"

#include <algorithm>
#include <ranges>

#include "home/model/panelNotifies/quest_panel_notify.h"
#include "screens/utils/geom/point_in_rect.h"
#include "story/model/questsEvents/feature_quests.h"
#include "story/view/quests/ringing_badge.h"

namespace view::questsEvents {

using model::panelNotifies::IPanelNotifyHandle;
using model::quests::IQuest;

EventsPanelNotifyView::EventsPanelNotifyView(
    Ref<IEventsButtonView> view,
    Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targetWanted, Ref<Clock> clock)
    : view_(std::move(view)),
      targetWanted_(std::move(targetWanted)),
      clock_(std::move(clock)) {}

void EventsPanelNotifyView::init() {
    // The badge rings from the start, even while hidden, since setNotify() changes nothing but its
    // visibility. Holding the handle ties the ringing to the life of this view.
    hold(quests::ringBadge(*view_->eventAlarmIcon(), clock_));
    view_->eventButton()->clicked.add(this, [this] { clicked_.dispatch(); });
}

Ref<IPanelNotifyHandle> EventsPanelNotifyView::display(
    const Ref<model::displayImage::IImage>& image, const Ref<model::text::ITextItem>&, int) {
    // The pivot is the middle of the bottom edge: a picture of 100 by 80 gets (50, 80), and so
    // stands on the container's origin.
    hold(image->display(view_->eventIconContainer()))->pivot(make<PointByRatio>(0.5, 1));
    // View and handle are one object here, so the caller gets the view itself.
    return this;
}

IPanelNotifyHandle& EventsPanelNotifyView::addFlyAwayTarget(const std::string& group) {
    // Each call adds a listener for its own group. Requests for other groups pass by unanswered.
    targetWanted_->add(this,
                       [this, group](module::display::flyaway::IFlyAwayTargetRequest& request) {
                           if (request.flyAwayDropTargetGroup() == group) request.register_(this);
                       });
    return *this;
}

QuestsEventsNotifyMediator::QuestsEventsNotifyMediator(Inject in)
    : injector_(in.injector()), view_(in), bunches_(in), closed_(in) {}

void QuestsEventsNotifyMediator::init() {
    const auto button = make<EventsPanelNotifyView>(
        view_, injector_.get<module::display::flyaway::NtfRequestFlyAwayTarget>(),
        injector_.get<Clock>());
    // The last argument is a callback, so the quest to come is worked out when it is asked for,
    // from what is closed by then.
    hold(make<model::panelNotifies::QuestPanelNotifyHandle>(
        model::quests::QuestCategoryType::EVENT, *button,
        injector_.get<model::quests::IQuestsList>(),
        injector_.get<model::questsEvents::IEventsWindow>(),
        injector_.get<model::questsNotify::IQuestsNotify>()->events(), nullptr,
        [this] { return futureQuest(); }));
}

Ref<IQuest> QuestsEventsNotifyMediator::futureQuest() const {
    const auto bunch = bunches_->getAsset("events");
    // Reversed so that the search meets the latest closed quest first: of A, B, C, D with A and B
    // closed, it finds B.
    const auto story = bunch->quests->list() | std::views::reverse;
    // Must come before story.front(), which needs a list that is not empty.
    if (story.empty()) throw Error("The bunch \"events\" has no quests");
    const auto lastClosed =
        std::ranges::find_if(story, [this](const auto& each) { return closed_->isClosed(each); });
    return make<model::questsEvents::FeatureQuests>(
        *injector_.get<model::text::ITextStorage>(), *bunch,
        lastClosed != story.end() ? **lastClosed : *story.front());
}

}  // namespace view::questsEvents
