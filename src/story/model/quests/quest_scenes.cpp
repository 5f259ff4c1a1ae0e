/*
 * Puts the cut scenes of quests into the home queue as tasks, which release the handle they are
 * given once they are done. An end scene leaves a mark in the player's variables when it is
 * queued, and the mark goes when the scene has been seen. After a restart, playMissedEnd finds the
 * mark and queues a trip to the quest's place along with the same scene.
 */
#include "story/model/quests/quest_scenes.h"

#include "home/model/location/current_location.h"
#include "home/model/location/location_signals.h"
#include "home/view/home/location/location_view.h"
#include "utils/trigger/on_triggered.h"

namespace model::quests {
namespace {

// Players' files have this key.
std::string endKey(const QuestAsset& quest) {
    return quest.questLocationPath() + ".end";
}

}  // namespace

/// Brings the player to the place before anything is to be seen there.
class QuestScenes::Way final : public IAsyncQueueTask {
public:
    Way(QuestScenes* scenes, Ref<location::LocationAsset> place)
        : scenes_(scenes), place_(std::move(place)) {}

    int priority() const override { return QuestEventsOrder::BEFORE_QUEST_COMPLETE->order(); }
    void start(const Ref<ISuspended>& done) override {
        // With the scenes gone there is nobody to travel for, but the handle must still be
        // released or the queue would wait on.
        if (!scenes_) return done->release();
        scenes_->showPlace(scenes_.get(), place_, [done] { done->release(); });
    }

private:
    const Weak<QuestScenes> scenes_;
    const Ref<location::LocationAsset> place_;
};

// One dialog in the queue, with its place in the order and what to do when it is over.
class QuestScenes::Scene final : public IAsyncQueueTask {
public:
    Scene(Ref<diary::IDialog> dialog, const QuestEventsOrder* order, Ref<ITrigger> wanted,
          std::function<void()> onSeen)
        : dialog_(std::move(dialog)),
          order_(order),
          wanted_(std::move(wanted)),
          onSeen_(std::move(onSeen)) {}

    int priority() const override { return order_->order(); }
    void start(const Ref<ISuspended>& done) override {
        // Asked when the turn comes and not when the scene is queued, as the wish may end in
        // between. A scene left out this way doesn't call onSeen.
        if (!wanted_->triggerValue()) return done->release();
        dialog_->build(true)->show()->addCompleteListener(this, [this, done] {
            // A failing onSeen must not keep the handle from being released.
            uncaught::guard(onSeen_);
            done->release();
        });
    }

private:
    const Ref<diary::IDialog> dialog_;
    const QuestEventsOrder* const order_;
    const Ref<ITrigger> wanted_;
    const std::function<void()> onSeen_;
};

// A place that is still shut has no scene to wait for.
void QuestScenes::showPlace(Object* owner, const Ref<location::LocationAsset>& place,
                            std::function<void()> then) {
    const auto world = injector_.get<location::ICurrentLocation>();
    const bool visiting = world->owner() == social::Owner::FRIEND;
    // No place, the place where the player already is and a place still shut all count as being
    // there. At a friend's home the player must travel even so.
    const bool there = !place || world->location() == place || !world->getStatus(place)->opened();
    if (there && !visiting) return then();

    const auto opened = make<Trigger>();
    injector_.get<location::NtfLocationWorldViewOpened>()->add(
        opened.get(), [world, seen = opened.get()](const view::home::ILocationView& scene) {
            // Views of other homes send this signal too, so the view must be the player's own and
            // show the current location.
            const bool own = dynamic_cast<const view::home::UserLocationView*>(&scene) != nullptr;
            if (own && scene.locationAsset() == world->location()) seen->setTriggerValue(true);
        });
    const Ref<ITrigger> clear = injector_.get<display::IClounds>()->clearStatus();
    // The wait is set up before the trip starts, so a view that opens at once isn't missed. It
    // needs both the opened view and a clear sky.
    onTriggered(owner, allTrue(opened, clear), std::move(then));
    world->goHome(there ? world->location() : place);
}

void QuestScenes::playStart(const Ref<diary::IDialog>& dialog, Ref<ITrigger> wanted,
                            std::function<void()> onSeen) {
    queue_->register_(make<Scene>(dialog, QuestEventsOrder::ON_QUEST_ACTIVATE, std::move(wanted),
                                  std::move(onSeen)));
}

void QuestScenes::playEnd(const QuestAsset& quest) {
    if (!quest.completeDialog) return;
    // The mark comes before the scene is queued, so a player who leaves at any moment from here on
    // still has it.
    unseen_->writeBool(endKey(quest), true);
    queue_->register_(
        make<Scene>(quest.completeDialog, QuestEventsOrder::ON_QUEST_COMPLETE, StaticTrigger::TRUE,
                    [unseen = unseen_, key = endKey(quest)] { unseen->deleteKey(key); }));
}

void QuestScenes::playMissedEnd(const Ref<QuestAsset>& quest) {
    if (!isEndMissed(*quest)) return;
    // The trip has an order of its own, BEFORE_QUEST_COMPLETE, apart from that of the scene.
    // Without a navigateBeforeComplete it just makes sure that the player is at home.
    queue_->register_(make<Way>(this, quest->navigateBeforeComplete));
    playEnd(*quest);
}

bool QuestScenes::isEndMissed(const QuestAsset& quest) const {
    return quest.completeDialog && unseen_->hasKey(endKey(quest));
}

}  // namespace model::quests
