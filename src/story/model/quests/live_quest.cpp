/*
 * Takes one quest from its wait for the rules to its end and keeps its progress in the store.
 * init() resumes a quest marked as started, or waits to call start(); both ways lead through
 * run(), which makes the tasks and watches them. The end comes through close(), closeByItself(),
 * giveUp() or another device, and closing_ lets just the first of these through. The first two
 * share closeNow(), which must pay before finish() destroys the tasks and deletes the saved state.
 */
#include "story/model/quests/live_quest.h"

#include <algorithm>

#include "pet/model/characterState/forced_states.h"
#include "pet/model/characterState/state_assets.h"
#include "player/model/profile/profile.h"
#include "rewards/model/rewards/reward_item.h"
#include "services/model/settings/typed_settings.h"
#include "story/model/quests/quest_display.h"
#include "story/model/quests/quest_scenes.h"
#include "utils/async/async_results.h"
#include "utils/functional/next_frame.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::quests {
namespace {

// Players' files have these keys.
constexpr const char* startedKey = "started";
constexpr const char* startToldKey = "told";

/// Why the player got something: a quest has started.
class QuestStartEventContext final : public journal::IEventContext {
public:
    explicit QuestStartEventContext(const IQuest& quest)
        : IEventContext("quest_start", {{"quest", quest.fullName()}}) {}
};

}  // namespace

// settings_ is declared before state_, so it is ready when state_ is built on it. state_ covers
// just the value under fullName(), which is why deleting that one key wipes the quest and its
// tasks together.
LiveQuest::LiveQuest(Inject in, Ref<QuestAsset> asset, Ref<settings::ISettingsIO> settings,
                     Ref<ITrigger> mayStart)
    : RecordedQuest(std::move(asset)),
      injector_(in.injector()),
      storage_(in),
      list_(in),
      closedQuests_(in),
      queue_(in),
      scenes_(in),
      questActivated_(in),
      questCompleted_(in),
      questClosed_(in),
      settings_(std::move(settings)),
      state_(make<settings::SettingsFromSettingsKey>(settings_, fullName(),
                                                     settings::SettingsFromSettingsKey::AT_ONCE)),
      mayStart_(std::move(mayStart)) {}

void LiveQuest::init() {
    hold(list_->put(this));
    onTriggered(this, closedQuests_->closedQuestsTrigger(asset_), [this] {
        // Nothing is paid here. Our own close sets closing_ first, so the record that closeNow()
        // inserts can't bring about a second finish() through this trigger.
        if (!std::exchange(closing_, true)) finish();  // another device has paid for it
    });

    // A resumed quest skips its rules, its start scripts and the notice; only a start scene not
    // yet told is made up for.
    if (state_->readBoolDef(startedKey, false)) {
        run();
        tellStart();
        return;
    }
    const Ref<rules::IRules> rules = hold(asset_->rules->createInstance());
    onTriggered(this, allTrue(mayStart_, rules->active()), [this] {
        if (!closing_) start();
    });
}

void LiveQuest::start() {
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    state_->writeBool(startedKey, true);
    run();
    uncaught::guard([&] { runScripts("start", make<QuestStartEventContext>(*this)); });
    uncaught::guard([&] { questActivated_->call(*this); });
    tellStart();
}

// The tasks come first: whoever finds the quest in the list finds it whole.
void LiveQuest::run() {
    for (const auto& record : asset_->tasks->list()) {
        // The key `count` of a task `feed` becomes `feed.count`, which keeps the tasks apart from
        // one another and from the quest's own keys.
        const auto store = make<settings::SettingsWithPrefix>(state_, record->name() + '.');
        const auto task = tasks_.emplace_back(record->createTask(store));
        injector_.map<questTasks::IQuestTask>(record->questTaskLocationPath()).toValue(task);
        task->completedStatus()->triggerSignal().add(this, [this] { followTasks(); });
    }
    forcePet();
    // Restored tasks may be complete already, and no signal would say so. A quest without tasks
    // counts as done here, since all_of is true for an empty list.
    followTasks();
    active_->setTriggerValue(true);
}

void LiveQuest::forcePet() {
    using namespace characterState;
    const std::vector<std::string>& animations = asset_->forcedCharacterState;
    if (animations.empty()) return;
    forcedPet_ = injector_.get<ICharacterForcedStates>()->force(
        make<CycledStateFactory>(Point{0, StateAsset::DEFAULT_OFFSET_Y}, animations));
}

void LiveQuest::followTasks() {
    const bool done = std::ranges::all_of(tasks_, &questTasks::IQuestTask::completed);
    allTasksCompleted_->setTriggerValue(done);
    // A frame later the task's signal is over and run() has set active_, without which
    // closeByItself() would do nothing.
    if (done && asset_->autoclose) callInNextFrame(this, [this] { closeByItself(); });
}

void LiveQuest::tellStart() {
    if (!startDialog() || state_->readBoolDef(startToldKey, false)) return;
    scenes_->playStart(startDialog(), active_, [quest = Weak(this)] {
        // After an end, this write would bring back the value that finish() or giveUp() has
        // deleted.
        if (quest && !quest->closing_) quest->state_->writeBool(startToldKey, true);
    });
}

bool LiveQuest::display() const {
    return asset_->display->check(*this);
}

Ref<questTasks::QuestTaskAsset> LiveQuest::lastUncomplitedUnclosedTask() const {
    if (closed_->triggerValue()) return nullptr;
    // run() adds the tasks in the order of the records, so one index serves both: with the first
    // task closed and the second open, record 1 is returned.
    for (size_t i = 0; i < tasks_.size(); ++i) {
        if (!tasks_[i]->closedStatus()->triggerValue()) return asset_->tasks->list()[i];
    }
    return nullptr;
}

// The player is taken to the place first, so that what the story changes there happens before his
// eyes.
Ref<IAsyncResult> LiveQuest::close(bool force) {
    // This also answers a second call made while the first still waits for the place to be shown.
    if (closing_) return make<FaultedAsyncResult>("Already closed");
    if (!active_->triggerValue()) return make<FaultedAsyncResult>("Still not started");
    if (!force && !allTasksCompleted_->triggerValue()) return make<SuccessedAsyncResult>(false);

    closing_ = true;
    const auto closed = make<PromiseResult>();
    scenes_->showPlace(this, asset_->navigateBeforeComplete, [this, closed] {
        closeNow();
        closed->complete(true);
    });
    return closed;
}

void LiveQuest::closeByItself() {
    // Asked again because a frame has passed: the player may have closed the quest meanwhile.
    if (closing_ || !active_->triggerValue() || !allTasksCompleted_->triggerValue()) return;
    closing_ = true;
    closeNow();
}

// Whatever fails on the way is reported, and the close goes on: half of one would be saved, and
// paid again or never.
void LiveQuest::closeNow() {
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    pay();
    // In place before payChapter() asks how far the chapter is, and before the listeners of either
    // notice run.
    uncaught::guard(
        [&] { storage_->proxy().insert<dataStorage::UserCompletedQuestsRecord>(fullName()); });
    uncaught::guard([&] { payChapter(); });
    uncaught::guard([&] { questCompleted_->call(*this); });
    uncaught::guard([&] { scenes_->playEnd(*asset_); });
    // It stands between the two notices: listeners of the first still find active_ true and the
    // tasks not yet destroyed, those of the second find closed_ true.
    finish();
    uncaught::guard([&] { questClosed_->call(*this); });
}

void LiveQuest::pay() {
    const auto context = make<QuestCloseEventContext>(*this);
    uncaught::guard([&] {
        if (commonCoinsReward() <= 0) return;
        injector_.get<profile::IProfile>()
            ->coins(profile::Currency::COMMON)
            ->give(commonCoinsReward(), context);
    });
    for (const auto& task : tasks_) {
        // A forced close may find open tasks; they are passed over, and only completed ones are
        // closed.
        if (task->completed()) uncaught::guard([&] { task->closeTask(*queue_); });
    }
    uncaught::guard([&] {
        queue_->register_(
            make<rewards::GiveItemsReward>(injector_.get<drop::IDrop>(), context, asset_->rewards,
                                           QuestEventsOrder::ON_QUEST_REWARD->order()));
    });
    uncaught::guard([&] { runScripts("close", context); });
}

void LiveQuest::payChapter() {
    const Ref<questsChapters::IChapter> own = chapter();
    if (!own->avaliable() || own->progress() < 1) return;
    // The task is made first: it keeps the crystals out of the counter until they fly.
    const auto window = injector_.get<questsChapters::IChapterRewardWindow>()->displayAsTask(
        own, QuestEventsOrder::ON_CHAPTER_COMPLETE->order());
    own->giveRewards();
    queue_->register_(window);
}

void LiveQuest::finish() {
    endTasks();
    // After endTasks(), so that whatever a task still writes while it is destroyed is deleted too.
    settings_->deleteKey(fullName());
    uncaught::guard([&] { allTasksCompleted_->setTriggerValue(true); });
    uncaught::guard([&] { active_->setTriggerValue(false); });
    uncaught::guard([&] { closed_->setTriggerValue(true); });
}

// closed_ stays false and no notice goes out. Without `forget` the saved state remains, and a new
// object for the same quest resumes from it in init().
void LiveQuest::giveUp(bool forget) {
    if (std::exchange(closing_, true)) return;
    endTasks();
    if (forget) settings_->deleteKey(fullName());
    active_->setTriggerValue(false);
}

// The tasks stay readable: a window may still show them.
void LiveQuest::endTasks() {
    // Nulled before the release, so that a later call, such as onDestroy() after finish(), can't
    // release it twice.
    if (forcedPet_) std::exchange(forcedPet_, nullptr)->release();
    for (size_t i = 0; i < tasks_.size(); ++i) {
        // Tasks already ended are skipped, mapping included: by then another object of the same
        // quest may have its own task under that path.
        if (tasks_[i]->destroyed()) continue;
        injector_.unmap<questTasks::IQuestTask>(asset_->tasks->list()[i]->questTaskLocationPath());
        uncaught::guard([&] { tasks_[i]->destroy(); });
    }
}

void LiveQuest::runScripts(std::string_view on, const script::EventContext& context) {
    if (!asset_->scripts->empty()) asset_->scripts->apply(on, injector_, context);
}

}  // namespace model::quests
