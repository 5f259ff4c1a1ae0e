/*
 * Watches the game on behalf of tutorial steps and signals when a step may have become possible.
 * register_() subscribes to triggers, values or notifications through follow(), a change leads to
 * raise() or raiseSoon(), and remove() lets the subscriptions go. The signal is only a hint:
 * TutorialItem answers it by asking the step's conditions through check(), so check() has to read
 * the present state and can't rely on what was signalled.
 */
#include "tutorial/model/tutorial/tutorial_conditions.h"

#include <algorithm>

#include "board/screen/game_view.h"
#include "player/model/inventory/inventory_item.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "tutorial/model/tutorial/completed_tutorial.h"
#include "utils/trigger/trigger_handler.h"

namespace model::tutorial {

void TutorialCondition::remove() {
    // The list is emptied before the first release, so a release that leads back into remove() or
    // follow() can't disturb this loop.
    for (const Ref<ISuspended>& each : std::exchange(handles_, {})) each->release();
    for (Slot& each : slots_) each.remove();
    slots_.clear();
}

void TutorialCondition::raiseWhen(const Ref<ITrigger>& trigger) {
    follow(make<TriggerHandler>(trigger, [this](bool value) {
               if (value) raise();
           })->keepValueOnRelease());
}

void TutorialCondition::raiseSoon() {
    // TutorialItem refuses signals until its own register_() has finished; the zero timer puts the
    // raise after that, and after the change now being handled.
    Timers::once(this, 0, [this] { raise(); });
}

// ---- Where the player is.

void OnScreenWithoutWindows::register_() {
    follow(make<TriggerHandler>(view_->windowsQueue().hasWindows(), [this](bool busy) {
               if (!busy) raiseSoon();
           })->keepValueOnRelease());
}

bool OnScreenWithoutWindows::check() {
    return !view_->windowsQueue().hasWindows()->triggerValue();
}

void OnGameScreen::register_() {
    follow(make<TriggerHandler>(status_->inGame(), [this](bool open) {
               if (open) raiseSoon();
           })->keepValueOnRelease());
}

bool OnGameScreen::check() {
    const auto* screen = dynamic_cast<const view::games::GameView*>(view_->activeScreen());
    return screen && status_->inGame()->triggerValue() &&
           screen->levelId().sequenceId() == "main" && screen->levelId().index() == level_;
}

// ---- How far he is.

void OnTutorialCompleted::register_() {
    // check() reads completed_, which is null until this line has run, so register_() must come
    // first.
    completed_ = injector_.get<ICompletedTutorial>()->getTrigger({name_});
    raiseWhen(completed_);
}

OnInventoryItemUnlocked::OnInventoryItemUnlocked(Inject in, const std::string& item)
    : item_(in.get<inventory::InventoryItemAssetsList>()->getInventoryAsset(item)->itemInstance()) {
}

void OnInventoryItemUnlocked::register_() {
    raiseWhen(valuePasses(item_, "locked", [](bool locked) { return !locked; }));
}

bool OnInventoryItemUnlocked::check() {
    return !item_->locked();
}

void OnLevel::register_() {
    follow(make<ValueHandle>(level_, "value", [this](const Value&) {
        if (check()) raise();
    }));
}

bool OnLevel::check() {
    return wanted_(static_cast<int>(level_->value()));
}

// ---- How the story goes.

QuestCondition::QuestCondition(Inject in, const std::string& quest)
    : injector_(in.injector()),
      quest_(in.get<quests::QuestBunchAssetsList>()->getQuestFromName(quest)) {}

void QuestCondition::register_() {
    const auto happened = [this](const quests::IQuest& quest) {
        if (quest.name() == quest_->name()) raiseSoon();
    };
    follow(injector_.get<quests::NtfQuestActivated>()->add(this, happened));
    follow(injector_.get<quests::NtfQuestClosed>()->add(this, happened));
    follow(injector_.get<questTasks::NtfQuestTaskCompleted>()->add(
        this, [this](const questTasks::IQuestTask& task) {
            if (task.parentQiestId() == quest_->name()) raiseSoon();
        }));
    // The quest may already be in the wanted state, and then no notification would come to say so.
    raiseSoon();
}

Ref<quests::IQuest> QuestCondition::running() const {
    for (const Ref<quests::IQuest>& each : injector_.get<quests::IQuestsList>()->quests()) {
        if (each->name() == quest_->name()) return each;
    }
    return nullptr;
}

bool OnQuestStatus::check() {
    // closed_ wins over completed_: such a quest is looked up only in the closed list. With both
    // false, being in the running list is enough.
    if (closed_) return injector_.get<quests::IClosedQuestsList>()->isClosed(quest_);
    const Ref<quests::IQuest> quest = running();
    return quest && (!completed_ || quest->allTasksComplted()->triggerValue());
}

bool OnQuestProgress::check() {
    const Ref<quests::IQuest> quest = running();
    if (!quest || quest->completedStatus()->triggerValue()) return false;
    // With tasks done, done and open the count is 2: atLeast(2) passes, equals(1) doesn't.
    return wanted_(static_cast<int>(
        std::ranges::count_if(quest->tasks(), [](const auto& each) { return each->completed(); })));
}

}  // namespace model::tutorial
