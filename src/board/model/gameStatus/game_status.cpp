/*
 * Forwards to whichever game is current. startGame connects the lasting triggers to that game, and
 * releasing the returned handle disconnects them. The game is held by a plain pointer, so it must
 * outlive the handle.
 */
#include "board/model/gameStatus/game_status.h"

#include "utils/errors.h"

namespace model::gameStatus {

IGame& GameStatus::current() const {
    if (!game_) throw IllegalOperationError("Game not started");
    return *game_;
}

Ref<IAsyncResult> GameStatus::result() const {
    if (game_) return game_->result();
    const auto none = make<PromiseResult>();
    // Callers get a failed result here, whereas current() throws.
    none->error(errorValue(Error("Game not started")));
    return none;
}

Ref<ISuspended> GameStatus::startGame(IGame& game) {
    if (game_) throw IllegalOperationError("Game already started");
    game_ = &game;
    started_->connect(game.isGameBeenStarted());
    completed_->connect(game.isGameCompleted());
    inGame_->setTriggerValue(true);
    return make<SuspendedWithCallback>([self = Ref(this)] {
        self->inGame_->setTriggerValue(false);
        self->started_->clear();
        self->completed_->clear();
        self->game_ = nullptr;
    });
}

}  // namespace model::gameStatus
