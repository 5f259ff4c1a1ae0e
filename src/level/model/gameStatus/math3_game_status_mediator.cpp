#include "level/model/gameStatus/math3_game_status_mediator.h"

#include "board/animations/animation_queue.h"
#include "board/notify/game/game_signals.h"
#include "board/screen/game_view.h"
#include "level/model/gameStatistic/player_rank.h"
#include "level/model/gameStatus/end_actions.h"
#include "level/model/gameStatus/win_payment.h"
#include "level/model/gameWindows/game_screen_commands.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "platform/system/settings.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/workflow/finally.h"

namespace model::gameStatus {

using namespace match3;

Math3GameStatusMediator::Math3GameStatusMediator(Inject in)
    : injector_(in.injector()),
      request_(in),
      level_(in),
      queue_(in),
      credit_(make<profile::NoCredit>()) {}

void Math3GameStatusMediator::init() {
    hold(injector_.get<IGameStatusSlot>()->startGame(*this));
    const auto noSteps =
        valuePasses(&level_->stepsCounter(), "stepsLeft", [](int left) { return left <= 0; });
    hold(make<TriggerHandler>(noSteps, [this](bool none) {
        if (!none || result_->isCompleted()) return;
        // The move is counted before the goals are looked at, and the last one may well win.
        const auto answer = make<SuspendedCommand>();
        queue_->add([self = Weak(this), answer] {
            if (!self) return;
            gameWindows::whenNoWindowIsOpen(self.get(), self->injector_,
                                            [self, answer] { self->askForMoreSteps(answer); });
        });
        queue_->add(answer);
    }));
    onValueHandled(
        this, &level_->stepsCounter(), "stepsComleted", [](int made) { return made > 0; },
        [this] { reserveCost(); });
    level_->signal<NtfGameStartAnimationsCompleted>().add(this, [this] { started_->release(); });
    level_->signal<NtfGameAllTasksCompleted>().add(
        this, [this] { end(GameResult::SUCCESS, makerOf<DoCompleteGame>()); });
    level_->signal<NtfNoMoveVariants>().add(
        this, [this] { end(GameResult::NO_MORE_SHUFFLE_VARIANTS, makerOf<DoRestartGame>()); });
}

/// A game that is closed in the middle of a level has no result. What was reserved is charged at
/// its next start.
void Math3GameStatusMediator::onDestroy() {
    if (injector_.has<WinPayment>()) injector_.unmap<WinPayment>();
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

void Math3GameStatusMediator::reserveCost() {
    if (result_->isCompleted()) return;
    // The board is in the middle of the move.
    uncaught::guard([this] { credit_ = request_->levelsSequence->takeResourceCredit(); });
}

void Math3GameStatusMediator::askForMoreSteps(const Ref<ISuspended>& done) {
    GameStepsCounter& steps = level_->stepsCounter();
    if (result_->isCompleted() || steps.stepsLeft() > 0 || level_->tasks().isCompleted()) {
        return done->release();
    }
    const Ref<ISuspended> lock =
        injector_.get<view::games::GameFieldMediator>()->suspendUserInteraction(this);
    const auto goOn = [this, &steps, lock, done](const Value& = {}, const Value& = {}) {
        if (steps.stepsLeft() <= 0) end(GameResult::NO_MORE_STEPS, makerOf<DoRestartGame>());
        lock->release();
        done->release();
    };
    if (request_->levelsSequence->over()->triggerValue()) return goOn();
    Ref<IAsyncResult> answer;
    uncaught::guard([&] {
        answer = injector_.get<gameWindows::INoMoreStepsWindow>()->requestMoreSteps(
            level_->tasks(), steps, level_->get<GamePowerupsManager>());
    });
    if (!answer) return goOn();
    answer->handle(this, goOn);
}

void Math3GameStatusMediator::end(GameResult* result, const Maker& action) {
    if (result_->isCompleted()) return;
    started_->release();
    settle(result);
    queue_->add([self = Weak(this), action] {
        if (!self) return;
        gameWindows::whenNoWindowIsOpen(self.get(), self->injector_, [self, action] {
            cast<Command>(action.make(self->injector_, Given().put(self->credit_)))->execute();
        });
    });
}

/// Whoever fails on hearing the result takes neither the win nor the way out from the player.
void Math3GameStatusMediator::settle(GameResult* result) {
    const Ref<ISuspended> transaction =
        injector_.get<dataStorage::IDataStorage>()->beginTransaction(this);
    const Finally save([&] { transaction->release(); });
    uncaught::guard([&] { result_->complete(result); });
    uncaught::guard([&] { completed_->release(); });
    if (result->success()) {
        uncaught::guard([this] { credit_->release(); });
        uncaught::guard([this] { payWin(); });
        uncaught::guard([this] { advanceSequence(); });
    } else {
        uncaught::guard([this] { credit_->apply(); });
    }
    // The reservation is kept on the device. It must be gone from there before the tables tell the
    // result, or a game that is killed now would charge it once more.
    uncaught::guard(Settings::saveAll);
}

void Math3GameStatusMediator::payWin() {
    injector_.ensure<WinPayment>();
    injector_.get<WinPayment>()->pay();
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
