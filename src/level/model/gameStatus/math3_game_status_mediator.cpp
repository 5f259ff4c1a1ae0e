#include "level/model/gameStatus/math3_game_status_mediator.h"

#include "board/animations/animation_queue.h"
#include "board/notify/game/game_signals.h"
#include "board/screen/game_view.h"
#include "level/model/gameStatistic/player_rank.h"
#include "level/model/gameStatus/end_actions.h"
#include "match3/level/level_scope.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/trigger_handler.h"

namespace model::gameStatus {

using namespace match3;

Math3GameStatusMediator::Math3GameStatusMediator(Inject in)
    : injector_(in.injector()), request_(in), level_(in), queue_(in) {}

void Math3GameStatusMediator::init() {
    hold(injector_.get<IGameStatusSlot>()->startGame(*this));
    const auto noSteps =
        valuePasses(&level_->stepsCounter(), "stepsLeft", [](int left) { return left <= 0; });
    hold(make<TriggerHandler>(noSteps, [this](bool none) {
        if (none) onNoMoreSteps();
    }));
    level_->signal<NtfGameStartAnimationsCompleted>().add(this, [this] { started_->release(); });
    level_->signal<NtfGameAllTasksCompleted>().add(
        this, [this] { end(GameResult::SUCCESS, makerOf<DoCompleteGame>()); });
    level_->signal<NtfNoMoveVariants>().add(
        this, [this] { end(GameResult::NO_MORE_SHUFFLE_VARIANTS, makerOf<DoRestartGame>()); });
}

Ref<gameLevels::ILevelId> Math3GameStatusMediator::levelId() const {
    return request_->levelID;
}

void Math3GameStatusMediator::leaveGame() {
    end(GameResult::JUST_LEAVE, makerOf<DoLeaveGame>());
}

void Math3GameStatusMediator::replayGame() {
    end(GameResult::JUST_LEAVE, makerOf<DoRestartGame>());
}

/// The move is counted before the goals are looked at, and the last one may well win.
void Math3GameStatusMediator::onNoMoreSteps() {
    queue_->add([self = Weak(this)] {
        if (!self || self->level_->stepsCounter().stepsLeft() > 0) return;
        if (self->level_->tasks().isCompleted()) return;
        self->end(GameResult::NO_MORE_STEPS, makerOf<DoRestartGame>());
    });
}

void Math3GameStatusMediator::end(GameResult* result, const Maker& action) {
    if (result_->isCompleted()) return;
    started_->release();
    // Whoever fails on hearing it takes neither the win nor the way out from the player.
    uncaught::guard([&] { result_->complete(result); });
    uncaught::guard([&] { completed_->release(); });
    if (result->success()) uncaught::guard([&] { advanceSequence(); });
    queue_->add([command = cast<Command>(action.make(injector_, Given().put(result)))] {
        command->execute();
    });
}

void Math3GameStatusMediator::advanceSequence() {
    gameLevels::ILevelsSequence& sequence = *request_->levelsSequence;
    const int current = sequence.currentIndex().value();
    // A level that was opened out of turn brings the player neither on nor back.
    if (request_->levelID->index() != current) return;
    sequence.updateIndex(current + 1);
    injector_.get<gameStatistic::IGameLevelStatisticsStorage>()->clearRankStatistics(
        *sequence.levelFromIndex(current + 1));
}

void GameStatusConfig::configure() {
    map<IGameStatus>().toSingleton();
    mediator<view::games::GameView, Math3GameStatusMediator>();
}

}  // namespace model::gameStatus
