/*
 * Runs a quest task from its rules to its reward. updateListening() lets a kind of task listen
 * while the rules hold and the task isn't complete; what it hears goes through setTaskProgress()
 * into the task's store, then out by triggers and signals. closeTask() marks the task closed and
 * queues the reward. Progress that is set before init() has finished waits in pending_.
 */
#include "story/model/questTasks/abstract_task.h"

#include "rewards/model/rewards/reward_item.h"
#include "services/model/dataStorage/data_storage.h"
#include "story/model/questTasksHelper/location_helpers.h"
#include "story/model/quests/quest_assets.h"
#include "utils/workflow/finally.h"

namespace model::questTasks {
namespace {

// Players' files have these keys.
constexpr const char* progressKey = "P";
constexpr const char* forcedKey = "F";
constexpr const char* closedKey = "closed";

/// After a chapter's reward, before all that belongs to the end of a quest.
constexpr int taskRewardPriority = 20;

class QuestTaskCloseEventContext final : public journal::IEventContext {
public:
    explicit QuestTaskCloseEventContext(const QuestTaskAsset& task)
        : IEventContext("quest_task_close", {{"task", task.questTaskLocationPath()}}) {}
};

/// Owns what a task listens to while it counts.
class CountingTask final : public virtual Object {};

}  // namespace

AbstractTask::AbstractTask(Inject in, Ref<QuestTaskAsset> asset, Ref<settings::ISettingsIO> storage)
    : asset_(std::move(asset)),
      storage_(std::move(storage)),
      logger_(in),
      activated_(in),
      taskCompleted_(in),
      taskClosed_(in) {}

void AbstractTask::init() {
    rules_ = hold(asset_->rules->createInstance());
    initPermListening();
    // Stored state only sets the triggers, so a task that was already complete when it was saved
    // doesn't send taskCompleted_ again.
    completedStatus_->setTriggerValue(completed());
    closedStatus_->setTriggerValue(storage_->readBoolDef(closedKey, false));
    rules_->active()->triggerSignal().add(this, [this] { updateListening(); });
    updateListening();

    initialised_ = true;
    if (pending_) setTaskProgress(*pending_);
}

void AbstractTask::onDestroy() {
    stopListening();
}

bool AbstractTask::enabled() const {
    return rules_ && rules_->active() && rules_->active()->triggerValue();
}

int AbstractTask::progress() const {
    return storage_->readIntDef(progressKey, 0);
}

void AbstractTask::updateListening() {
    if (destroyed() || !enabled() || completed()) return stopListening();
    if (listener_) return;

    // listener_ is set before initListening(), which may change the progress and so come back
    // here; the nested call then ends at the check above. The local reference keeps the object
    // alive if that change completes the task and stopListening() drops listener_.
    const Ref<Object> listener = listener_ = make<CountingTask>();
    initListening(listener.get());
    // With the key there, progress from an earlier run or from initListening() just now is kept
    // and activated_ isn't sent. Without it a 0 is written, so that the next start finds the key.
    if (storage_->hasKey(progressKey)) return;
    storage_->writeInt(progressKey, 0);
    logger_->info("Задача {0} активированна", {asset_->questTaskLocationPath()});
    activated_->call(*this);
}

void AbstractTask::stopListening() {
    if (!listener_) return;
    std::exchange(listener_, nullptr)->destroy();
    destroyListening();
}

// The sum isn't capped: 4 of 5 plus 3 is stored as 7.
void AbstractTask::incrementTaskProgress(int steps) {
    if (!completed()) setTaskProgress(progress() + steps);
}

void AbstractTask::forceProgress() {
    // The flag goes first, because setTaskProgress() reads it. From then on any value becomes the
    // total: with a total of 5, a later value of 3 still gives 5.
    storage_->writeBool(forcedKey, true);
    setTaskProgress(progressTotal());
}

void AbstractTask::setTaskProgress(int value) {
    if (!initialised_) {
        pending_ = value;
        return;
    }
    if (storage_->readBoolDef(forcedKey, false)) value = progressTotal();
    const int before = progress();
    if (value == before) return;

    // Read before the write, so that only the step from incomplete to complete runs onCompleted()
    // and sends taskCompleted_.
    const bool wasCompleted = completed();
    storage_->writeInt(progressKey, value);
    logger_->info("Прогресс задачи {0} изменен с {1} на {2}/{3}",
                  {asset_->questTaskLocationPath(), before, value, progressTotal()});
    // The quest follows this, and must not be stuck because a listener has failed.
    const Finally tell([this] { completedStatus_->setTriggerValue(completed()); });
    notify("progress", value);
    // On completion this ends the listener before onCompleted() and taskCompleted_ run; if the
    // progress has fallen back, it can start the counting again.
    updateListening();
    if (wasCompleted || !completed()) return;
    logger_->info("Задача {0} завершена", {asset_->questTaskLocationPath()});
    onCompleted();
    taskCompleted_->call(*this);
}

void AbstractTask::closeTask(IAsyncQueue& queue, bool repeat) {
    if (closedStatus_->triggerValue() && !repeat) return;

    // The mark and the promise of the reward are saved together.
    const Finally save([step = injector().get<dataStorage::IDataStorage>()->beginTransaction(
                            this)] { step->release(); });
    // Made before the mark is written, so a failure here leaves the task open. Since show is
    // declared after save, it runs first on the way out: the reward is registered inside the
    // transaction, even when a listener of the close throws.
    const auto reward = make<rewards::GiveItemsReward>(injector().get<drop::IDrop>(),
                                                       make<QuestTaskCloseEventContext>(*asset_),
                                                       rewards(), taskRewardPriority);
    storage_->writeBool(closedKey, true);
    logger_->debug("Задача {0} закрыта после завершения", {asset_->questTaskLocationPath()});
    const Finally show([&] { queue.register_(reward); });
    closedStatus_->setTriggerValue(true);
    taskClosed_->call(*this);
}

Ref<rewards::IRewardItem> AbstractTask::rewards() const {
    return asset_->rewards;
}

Ref<questTasksHelper::IQuestTaskHelper> AbstractTask::questTaskHelper() {
    using namespace questTasksHelper;
    if (helper_) return helper_;
    helper_ = createHelper();
    if (!helper_) {
        helper_ = NoQuestTaskHelper::INSTANCE;
    } else if (helpsAt() == social::Owner::MY) {
        helper_ = injector().create<HomeLocationHelper>(helper_);
    }
    return helper_;
}

Ref<quests::QuestAsset> AbstractTask::questAsset() const {
    return asset_->enclosing<quests::QuestAsset>();
}

const PropertyTable* AbstractTask::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&AbstractTask::progress>("progress")
                                           .add<&AbstractTask::progressTotal>("progressTotal");
    return &table;
}

}  // namespace model::questTasks
