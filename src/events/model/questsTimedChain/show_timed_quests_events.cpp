/*
 * Tells the player at home about timed quests and pays for finished tasks. The command registers
 * with the home screen, and when it is started it fills a queue of its own: first the banners,
 * group by group, then a closing step for each active quest with unpaid tasks. A stored flag for
 * each quest carries over from visit to visit whether its beginning was announced, and so decides
 * which banner is due.
 */
#include "events/model/questsTimedChain/show_timed_quests_events.h"

#include <algorithm>
#include <functional>

#include "data/ui.h"
#include "home/view/home/home_view.h"
#include "screens/model/displayImage/just_image.h"

namespace model::questsTimedChain {

// ---- Banners.

Ref<view::IOfferHandle> TimedQuestBanner::displayStart(const TimedQuestAsset& quest) {
    return display(quest, data::Ui::timed_quest_banner_description_text(*texts_),
                   "ui_gnome_event.png", "timed_event_started");
}

Ref<view::IOfferHandle> TimedQuestBanner::displayFault(const TimedQuestAsset& quest) {
    // A missed quest can be promised again only if it isn't the last of its chain and there are
    // levels left to play. Otherwise the final text is shown.
    const bool comeAgain = !quest.finalInChain && levels_->mainGoesOn()->triggerValue();
    const auto text = comeAgain ? data::Ui::timed_quest_banner_lose_description_text
                                : data::Ui::timed_quest_banner_lose_final_description_text;
    return display(quest, text(*texts_), "ui_gnome_event_lose.png", "timed_event_failed");
}

Ref<view::IOfferHandle> TimedQuestBanner::display(const TimedQuestAsset& quest,
                                                  const Ref<text::ITextItem>& text,
                                                  const char* picture, const char* sound) {
    return banners_->display(quest.chapter->getInstance()->title(), text,
                             make<displayImage::JustImage>(assets_, picture), sound);
}

// ---- What happens at home.

/// Lasts until the player has closed the banner, in whatever way.
class ShowTimedQuestsEvents::Announcement final : public IAsyncQueueTask {
public:
    // Takes a function rather than a banner, so the banner is displayed, and its flag changed,
    // only when the queue gets here.
    explicit Announcement(std::function<Ref<view::IOfferHandle>()> show) : show_(std::move(show)) {}

    int priority() const override { return 0; }
    void start(const Ref<ISuspended>& done) override {
        show_()->result()->handle(nullptr, [done](auto&&...) { done->release(); });
    }

private:
    const std::function<Ref<view::IOfferHandle>()> show_;
};

class ShowTimedQuestsEvents::CloseTimedQuest final : public IAsyncQueueTask {
public:
    CloseTimedQuest(Ref<ITimedQuest> quest, Ref<ITimedQuestPanel> panels)
        : quest_(std::move(quest)), panels_(std::move(panels)) {}

    static bool isDue(const Ref<questTasks::IQuestTask>& task) {
        // Completed means that the work is done, closed that it was handed in. Leaving out closed
        // tasks keeps them from being handed in twice.
        return task->completed() && !task->closedStatus()->triggerValue();
    }

    int priority() const override { return 0; }
    void start(const Ref<ISuspended>& done) override {
        // Requested before any task is closed, so that the panel is there for the rewards.
        const auto panel = panels_->requestTimedChain(quest_);
        const auto rewards = make<AsyncQueue>(0);
        for (const Ref<questTasks::IQuestTask>& each : quest_->tasks()) {
            // An error in one task must not keep the others from being closed, nor the queue from
            // starting.
            if (isDue(each)) uncaught::guard([&] { each->closeTask(*rewards); });
        }
        rewards->start(make<SuspendedCollection>(panel, done));
    }

private:
    const Ref<ITimedQuest> quest_;
    const Ref<ITimedQuestPanel> panels_;
};

void ShowTimedQuestsEvents::execute() {
    request_->register_<view::HomeView>(this);
}

void ShowTimedQuestsEvents::start(const Ref<ISuspended>& done) {
    const auto queue = make<AsyncQueue>(0, false);
    for (const Ref<ITimedGroup>& group : quests_->groups()) {
        // The flags of a group that isn't ready stay untouched, so its banners can still come on a
        // later visit.
        if (!group->readyStatus()->triggerValue()) continue;
        for (const Ref<TimedQuestAsset>& each : group->quests()) announce(*each, *group, *queue);
    }
    for (const Ref<ITimedQuest>& each : quests_->activeQuests().items()) {
        // CloseTimedQuest checks each task again when its turn comes, as banners may have been
        // open in between.
        if (each->activeStatus()->triggerValue() &&
            std::ranges::any_of(each->tasks(), CloseTimedQuest::isDue)) {
            queue->register_(make<CloseTimedQuest>(each, panels_));
        }
    }
    queue->start(done);
}

void ShowTimedQuestsEvents::announce(const TimedQuestAsset& quest, const ITimedGroup& group,
                                     IAsyncQueue& queue) {
    const std::string key = quest.name() + ".started";
    const Ref<const TimedQuestAsset> asset(&quest);
    // With the flag only a failure is news, without it only a beginning. A quest that came and was
    // missed between two visits therefore gets no banner at all.
    if (announced_->readBoolDef(key, false)) {
        if (!group.isQuestFaulted(quest)) return;
        // The task runs after this method has returned, so it holds the command and the quest by
        // Ref.
        queue.register_(make<Announcement>([self = Ref(this), key, asset] {
            // With the flag gone, the quest is announced as new when it runs again.
            self->announced_->deleteKey(key);
            return self->banners_->displayFault(*asset);
        }));
    } else if (group.isQuestRunning(quest)) {
        queue.register_(make<Announcement>([self = Ref(this), key, asset] {
            self->announced_->writeBool(key, true);
            return self->banners_->displayStart(*asset);
        }));
    }
}

}  // namespace model::questsTimedChain
