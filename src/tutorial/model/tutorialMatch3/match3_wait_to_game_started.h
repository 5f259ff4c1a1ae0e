#pragma once

#include "board/model/gameStatus/game_status.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "utils/trigger/on_triggered.h"

namespace model::tutorial {

/// Holds a lesson of a level back until the player may move. A lesson that isn't over when the
/// level closes comes again with the next visit.
class Match3WaitToGameStarted final : public Command {
public:
    Match3WaitToGameStarted(Inject in, StepCommand lesson)
        : injector_(in.injector()), handle_(in), level_(in), lesson_(std::move(lesson)) {}

    void execute() override {
        onTriggered(this, notTrue(level_->inGame()), [this] { handle_->abort(); });
        onTriggered(this, level_->isPlayPhase(), [this] {
            hold(lesson_.make(injector_, Given().put<ITutorialHandle>(handle_)))->execute();
        });
    }

private:
    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const Ref<gameStatus::IGameStatus> level_;
    const StepCommand lesson_;
};

}  // namespace model::tutorial
