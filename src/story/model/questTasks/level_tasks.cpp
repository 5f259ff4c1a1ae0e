/*
 * Counts levels won, lost and reached. Wins and losses are added one by one as their signals
 * arrive, while the other two tasks derive progress from the player's "level" scale. LevelUpTask
 * keeps its starting level in storage, so the count goes on from the same level when listening
 * starts again.
 */
#include "story/model/questTasks/level_tasks.h"

#include <algorithm>

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "match3/notify/match3_signals.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "story/model/questTasksHelper/play_game_helper.h"

namespace model::questTasks {
namespace {

/// The level from which a `LevelUpTask` counts. Players' files have this key.
constexpr const char* startLevelKey = "stf";

}  // namespace

void WinMatch3Task::initListening(Object* listener) {
    service<match3::NtfGameAllTasksCompleted>()->add(listener, [this] { incrementTaskProgress(); });
}

void FaultGameTask::initListening(Object* listener) {
    service<profile::NtfGameFaulted>()->add(listener, [this](profile::IGameCompleteResult& result) {
        // A game given up with no steps spent is ignored; one step is enough to count.
        if (result.stepsSpended > 0) incrementTaskProgress();
    });
}

// Watches with the task itself as the listener, and gives either the full total or 0, with no
// partial progress.
void ReachLevelTask::initPermListening() {
    const auto player = service<profile::IProfilePropertyScale>("level");
    const auto update = [this, player] {
        setTaskProgress(player->value() >= level() ? progressTotal() : 0);
    };
    watch(this, *player, "value", update);
    update();
}

Ref<text::ITextItem> ReachLevelTask::taskText() const {
    return data::Ui::quest_task_reachLevel_description_text(*service<text::ITextStorage>());
}

ReachLevelTask::Helper ReachLevelTask::createHelper() {
    return injector().create<questTasksHelper::PlayGameHelper>();
}

// The table is built once, on first use, and shared by all tasks of this class. It extends the
// base table, whose entries stay available.
const PropertyTable* ReachLevelTask::properties() const {
    static const PropertyTable table =
        PropertyTable(AbstractTask::properties()).add<&ReachLevelTask::level>("level");
    return &table;
}

void LevelUpTask::initListening(Object* listener) {
    const auto player = service<profile::IProfilePropertyScale>("level");
    const auto level = [player] { return static_cast<int>(player->value()); };
    // Written only when the key is absent, so a later start keeps the first value. Progress
    // already made is subtracted: at level 12 with progress 2 the start is 10, and level 15 then
    // gives 5.
    if (!storage()->hasKey(startLevelKey)) storage()->writeInt(startLevelKey, level() - progress());
    const auto update = [this, level, start = storage()->readInt(startLevelKey)] {
        // A level below the stored start counts as 0, not as negative progress.
        setTaskProgress(std::max(0, level() - start));
    };
    watch(listener, *player, "value", update);
    update();
}

// Without this, a later run in the same storage would count from the old start.
void LevelUpTask::onCompleted() {
    storage()->deleteKey(startLevelKey);
}

Ref<text::ITextItem> LevelUpTask::taskText() const {
    return data::Ui::quest_task_levelUp_description_text(*service<text::ITextStorage>());
}

LevelUpTask::Helper LevelUpTask::createHelper() {
    return injector().create<questTasksHelper::PlayGameHelper>();
}

}  // namespace model::questTasks
