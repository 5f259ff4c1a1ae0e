/*
 * Counts levels won in a row and warns the player when the row is at stake. Each play phase calls
 * followLevel(), whose listeners hang on a fresh object in `level_`. The first outcome to arrive
 * goes to levelEnded(), which destroys that object, so one level isn't judged twice. A key in the
 * storage says that a move was made, and it outlives the game, so a level that was cut short is
 * found when listening starts again.
 */
#include "story/model/questTasks/win_in_a_row_task.h"

#include "board/model/gameStatus/game_status.h"
#include "data/dialogs.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "level/view/gameWindows/game_pause_window_view.h"
#include "level/view/gameWindows/steps_complete_window_view.h"
#include "match3/notify/match3_signals.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/view/application/application_view.h"
#include "story/model/questTasksHelper/play_game_helper.h"
#include "story/model/quests/quest_assets.h"

namespace model::questTasks {
namespace {

/// There from a level's first move until its end. Players' files have this key.
constexpr const char* streakAtStakeKey = "stepMaked";

class LevelOfStreak final : public virtual Object {};

}  // namespace

void WinInARowTask::initListening(Object* listener) {
    // A key that is still there means that the last level never reached levelEnded(), so it counts
    // as lost: a row of 4 falls to 0. This has to come before followLevel(), whose level sets the
    // same key.
    if (storage()->readBoolDef(streakAtStakeKey, false)) levelEnded(false);

    watch(listener, service<view::IApplicationView>()->windowsQueue(), "topWindow",
          [this] { warnOfLoss(); });
    // watch() tells only of changes, and one of the windows may be on top already.
    warnOfLoss();

    const Ref<ITrigger> playing = service<gameStatus::IGameStatus>()->isPlayPhase();
    playing->triggerSignal().add(listener, [this](ITrigger& phase) {
        if (phase.triggerValue()) followLevel();
    });
    // Listening may start in the middle of a play phase, which the signal above would not report
    // again.
    if (playing->triggerValue()) followLevel();
}

void WinInARowTask::followLevel() {
    // Drops the listeners of the level before, or a single win could be counted by both.
    forgetLevel();
    const Ref<Object> level = level_ = make<LevelOfStreak>();
    service<match3::NtfGameStepCompeted>()->add(level.get(), [this] {
        // Only the first move of a level writes; the later ones find the key.
        if (!storage()->hasKey(streakAtStakeKey)) storage()->writeBool(streakAtStakeKey, true);
    });
    // The result comes only after the fireworks, and a player may end the game during those.
    service<match3::NtfGameAllTasksCompleted>()->add(level.get(), [this] { levelEnded(true); });
    // After a win told by the notice above, `level` is destroyed and this handler with it. What is
    // left for it are losses, and wins that came without that notice.
    service<gameStatus::IGameStatus>()->result()->handle(
        level.get(), [this](const Value&, const Value& result) {
            levelEnded(result == gameStatus::GameResult::SUCCESS);
        });
}

void WinInARowTask::levelEnded(bool won) {
    forgetLevel();
    // Read before the key is deleted, as the choice below depends on it. With a row of 3, a loss
    // before any move leaves 3, and a loss after one gives 0.
    const bool moved = storage()->readBoolDef(streakAtStakeKey, false);
    storage()->deleteKey(streakAtStakeKey);
    if (won) {
        incrementTaskProgress();
    } else if (moved) {
        setTaskProgress(0);
    }
}

void WinInARowTask::forgetLevel() {
    if (level_) std::exchange(level_, nullptr)->destroy();
}

void WinInARowTask::warnOfLoss() {
    // The steps of an achievement count side by side. The first that still does speaks for all.
    for (const auto& step : questAsset()->tasks->list()) {
        // Only the steps listed before this one matter. With steps for 3, 5 and 10 wins, the
        // second and third stay silent while the first is enabled and incomplete; once it is
        // complete, the second speaks and the third still doesn't.
        if (step->name() == id()) break;
        if (step->type != record().type || !step->hasInstance()) continue;
        if (step->taskInstance()->enabled() && !step->taskInstance()->completed()) return;
    }
    const view::IWindow* top = service<view::IApplicationView>()->windowsQueue().topWindow();
    if (dynamic_cast<const view::gameWindows::StepsCompleteWindowView*>(top) ||
        dynamic_cast<const view::gameWindows::GamePauseWindowView*>(top)) {
        service<tutorialTip::IAdvice>()->advise(data::Dialogs::WinInARow_tip);
    }
}

Ref<text::ITextItem> WinInARowTask::taskText() const {
    return data::Ui::quest_task_winInARow_description_text(*service<text::ITextStorage>());
}

WinInARowTask::Helper WinInARowTask::createHelper() {
    return injector().create<questTasksHelper::PlayGameHelper>();
}

}  // namespace model::questTasks
