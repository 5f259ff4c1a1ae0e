/*
 * Carries out what follows a level's result. execute() closes the board to the player and hands
 * over to show(), which goes on through callbacks once animations or windows are done. The
 * callbacks hold a reference to their command, so that it lives until they are called.
 */
#include "level/model/gameStatus/end_actions.h"

#include "level/model/gameLevels/level_enter_attempt.h"
#include "level/model/gameWindows/game_screen_commands.h"
#include "screens/model/display/screen_suspender.h"
#include "utils/trigger/on_triggered.h"

namespace model::gameStatus {

void EndAction::execute() {
    board_->suspendUserInteraction(this);
    board_->setSelectedCell(nullptr);
    show();
}

void DoCompleteGame::show() {
    // The animation and the hold on the screen end with this command, which ends with its board at
    // the latest.
    const Ref<ITrigger> over =
        hold(injector_.create<gameWindows::IGameCompleteAnimation>())->execute();
    const Ref<ISuspended> screen = hold(injector_.get<display::IScreenSuspender>()->suspend(this));
    onTriggered(board_.get(), over, unsuspendAndCall(screen, [self = Ref(this)] {
                    self->sequence().navigateToRootScreen();
                }));
}

/// Waits until the last things have landed on their goals.
void DoLeaveGame::show() {
    onTriggered(board_.get(), board_->animationQueue().animationsReadyToRelease(),
                [self = Ref(this)] { self->showLine(); });
}

void DoLeaveGame::showLine() {
    const auto next = [self = Ref(this)] {
        // A goOn() that throws mustn't leave the player on a board he can't touch, so he is sent
        // to the root screen instead.
        if (!uncaught::guard([&] { self->goOn(); })) self->sequence().navigateToRootScreen();
    };
    Ref<view::IOfferHandle> line;
    uncaught::guard([&] {
        line = injector_.get<gameWindows::IGameFaultWindow>()->display(credit_->amount() > 0);
    });
    // There is no handle if display() threw or gave none, and so no answer to wait for.
    if (!line) return next();
    line->result()->handle(board_.get(), [next](const Value&, const Value&) { next(); });
}

void DoRestartGame::goOn() {
    // Once the sequence is over no new attempt is made; the player just leaves.
    if (sequence().over()->triggerValue()) return DoLeaveGame::goOn();
    // The outcome of the attempt is ignored: offerAgain() follows a failure as well.
    make<gameLevels::LevelEnterAttempt>(request_->levelsSequence, request_->levelID, true)
        ->handle(board_.get(),
                 [self = Ref(this)](const Value&, const Value&) { self->offerAgain(); });
}

void DoRestartGame::offerAgain() {
    if (!sequence().canSpendResource(*request_->levelID)) return sequence().navigateToRootScreen();
    injector_.get<gameWindows::IGameEnterWindow>()->display(request_->levelsSequence, true, true);
}

}  // namespace model::gameStatus
