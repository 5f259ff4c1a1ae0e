/*
 * Plays groups of timed quests one after another, and within a group one quest at a time.
 * advance() picks the first quest that isn't closed and either resumes it or waits until it may
 * open; open() starts its time, and run() creates the live quest and listens for its end. finish()
 * and timeIsUp() both lead back to advance(). The stored state and two named timers for each quest
 * let a group go on where it was after a restart.
 */
#include "events/model/questsTimedChain/timed_chain.h"

#include <algorithm>

#include "story/model/quests/record_looks.h"
#include "utils/binding/value_handle.h"
#include "utils/workflow/finally.h"

namespace model::questsTimedChain {
namespace {

// Players' files have these. A quest whose turn hasn't come has none.
constexpr const char* waiting = "waiting";
constexpr const char* running = "running";
constexpr const char* missed = "missed";

Ref<ITrigger> stopped(const Ref<timers::ITimerView>& timer) {
    // Tells only whether the timer runs now, not whether it ever did. So a quest without a delay
    // isn't held up by its unused delay timer.
    return valuePasses(timer, "isRunning", [](bool runs) { return !runs; });
}

}  // namespace

// ---- A quest.

int TimedQuest::progress() const {
    return static_cast<int>(std::ranges::count_if(tasks(), &questTasks::IQuestTask::completed));
}

Ref<displayImage::IImage> TimedQuest::image() const {
    // The picture of a group shows the state of all its quests. Without a group the quest's own is
    // used.
    return group_ ? group_->banner() : LiveQuest::image();
}

// ---- A chapter.

TimedGroup::TimedGroup(Inject in, Ref<TimedQuestGroup> record, Ref<settings::ISettingsIO> settings,
                       Ref<ITrigger> turn)
    : injector_(in.injector()),
      storage_(in),
      closed_(in),
      levels_(in),
      timers_(in),
      states_(in.named(VARIABLES_GROUP)),
      record_(std::move(record)),
      settings_(std::move(settings)),
      turn_(std::move(turn)) {}

void TimedGroup::init() {
    onTriggered(this, allTrue(readyStatus(), turn_), [this] { advance(); });
}

void TimedGroup::onDestroy() {
    // The list is emptied first, so whatever destroying a quest sets off no longer finds it there.
    for (const Ref<TimedQuest>& each : std::exchange(opened_, {})) each->destroy();
}

void TimedGroup::advance() {
    const TimedQuestGroup::Quests all = quests();
    // A missed quest isn't closed, so it is found here again and blocks those after it until it is
    // done.
    const auto next =
        std::ranges::find_if(all, [this](const auto& each) { return !isQuestCompleted(each); });
    if (next == all.end()) return completed_->setTriggerValue(true);

    const Ref<TimedQuestAsset> quest = *next;
    const std::string state = states_->readStringDef(quest->name(), "");
    // Goes straight to run(), because open() would restart the time and give the player the full
    // duration again.
    if (state == running) return run(quest);
    // Only a quest without a state begins its delay here. One that is waiting or missed has its
    // delay timer already, and restarting it would put the quest off at each start of the game.
    if (state.empty() && quest->eventStartDelay) rest(*quest, waiting, *quest->eventStartDelay);
    onTriggered(this, allTrue(stopped(delayOf(*quest)), mayOpen(*quest)),
                [this, quest] { open(quest); });
}

void TimedGroup::open(const Ref<TimedQuestAsset>& quest) {
    // State and timer are saved in one step, so a quest is never stored as running without its
    // time.
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    states_->writeString(quest->name(), running);
    timeoutOf(*quest)->restartInterval(*quest->eventDuration);
    run(quest);
}

void TimedGroup::run(const Ref<TimedQuestAsset>& quest) {
    const Ref<timers::ITimer> timeout = timeoutOf(*quest);
    const auto live = injector_.create<TimedQuest>(quest, *this, settings_, timeout);
    opened_.push_back(live);
    // Both listeners belong to the live quest and end with it.
    onTriggered(live.get(), live->closedStatus(), [this] { finish(); });
    onTriggered(live.get(), stopped(timeout), [this] { timeIsUp(); });
}

// What is done is done in time, however late the player hands it in. That goes for each task, too.
void TimedGroup::timeIsUp() {
    // The quest that runs is the last one opened. Earlier ones stay in the list until the group is
    // destroyed.
    const Ref<TimedQuest> quest = opened_.back();
    // finish() completes this timer too, and a quest that is already closed must not be counted as
    // missed.
    if (!quest->activeStatus()->triggerValue()) return;
    // Closing it sets off finish(), so neither the missed state nor a rest follows.
    if (quest->allTasksComplted()->triggerValue()) return quest->closeByItself();
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    for (const Ref<questTasks::IQuestTask>& each : quest->tasks()) {
        if (!each->completed()) continue;
        uncaught::guard([&] { each->closeTask(*injector_.get<quests::HomeQueue>()); });
    }
    quest->giveUp();
    // The rest is as long as the quest itself: one of two days comes back after two days.
    // advance() then finds the same quest and waits for that delay.
    rest(*quest->record(), missed, *quest->record()->eventDuration);
    advance();
}

void TimedGroup::finish() {
    const TimedQuestAsset& quest = *opened_.back()->record();
    // The quest is closed by now, so the state is no longer needed and advance() moves on to the
    // next one.
    states_->deleteKey(quest.name());
    timeoutOf(quest)->complete();
    advance();
}

void TimedGroup::rest(const TimedQuestAsset& quest, const char* state,
                      const assets::IntervalAsset& time) {
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    states_->writeString(quest.name(), state);
    delayOf(quest)->restartInterval(time);
}

Ref<timers::ITimer> TimedGroup::delayOf(const TimedQuestAsset& quest) const {
    return timers_->getTimer(quest.name() + ".delay");
}

Ref<timers::ITimer> TimedGroup::timeoutOf(const TimedQuestAsset& quest) const {
    return timers_->getTimer(quest.name());
}

TimedQuestGroup::Quests TimedGroup::quests() const {
    TimedQuestGroup::Quests all = commonQuests();
    // The final quest goes last, so advance() reaches it only when all the common ones are closed.
    all.push_back(finalQuest());
    return all;
}

bool TimedGroup::constaintsQuest(const quests::QuestAsset& quest) const {
    return quest.chapter == record_->chapter;
}

Ref<ITrigger> TimedGroup::mayOpen(const TimedQuestAsset& quest) const {
    // Common quests wait until there are levels to play; the final one doesn't need any.
    return quest.finalInChain ? Ref<ITrigger>(StaticTrigger::TRUE) : levels_->mainGoesOn();
}

bool TimedGroup::isQuestRunning(const TimedQuestAsset& quest) const {
    return !opened_.empty() && opened_.back()->record().get() == &quest &&
           opened_.back()->activeStatus()->triggerValue();
}

bool TimedGroup::isQuestCompleted(const Ref<TimedQuestAsset>& quest) const {
    return closed_->isClosed(quest);
}

bool TimedGroup::isQuestFaulted(const TimedQuestAsset& quest) const {
    // Holds through the whole rest, until open() writes the running state over it.
    return states_->readStringDef(quest.name(), "") == missed;
}

Ref<displayImage::IImage> TimedGroup::banner() const {
    // Needs at least one common quest, whose icon is the base of the picture.
    std::string pictures = commonQuests().front()->icon;
    for (const Ref<TimedQuestAsset>& each : quests()) {
        // The first state that fits decides the mark, and a quest in none of them gets the
        // question icon. An icon "a" with the marks "b", "" and "c" gives "a,b,c".
        const std::string& mark = isQuestRunning(*each)    ? each->itemStartIcon
                                  : isQuestCompleted(each) ? each->itemCompleteIcon
                                  : isQuestFaulted(*each)  ? each->itemLoseIcon
                                                           : each->questionIcon;
        if (!mark.empty()) pictures += ',' + mark;
    }
    return quests::pictureNamed(*record_->finalQuest, pictures);
}

// ---- The bunch.

void TimedChain::init() {
    Ref<ITrigger> turn = rulesHold();
    for (const Ref<TimedQuestGroup>& each : record_->groups) {
        const auto group = injector_.create<TimedGroup>(each, settings_, turn);
        groups_.push_back(group);
        injector_.map<ITimedGroup>(group->name()).toValue(group);
        // Each group waits for the one before it. Of three groups, the first waits for the rules
        // of the bunch, the second for the first, and the third for the second.
        turn = group->completed();
    }
}

void TimedChain::onDestroy() {
    for (const Ref<TimedGroup>& each : std::exchange(groups_, {})) {
        // Unmapped before it is destroyed, so the injector can't hand out a dead group.
        injector_.unmap<ITimedGroup>(each->name());
        each->destroy();
    }
    QuestBunch::onDestroy();
}

}  // namespace model::questsTimedChain
