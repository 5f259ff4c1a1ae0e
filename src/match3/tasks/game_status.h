#pragma once

#include "match3/notify/match3_signals.h"
#include "platform/core/injector.h"

namespace match3::tasks {

/// Whether a level is being played. There is one for the whole game; quests ask it, so that the
/// fireworks after a win don't count for them.
class GameStatus final : public virtual Object {
public:
    explicit GameStatus(Inject in) : started_(in), won_(in), completed_(in) {}

    void init() override {
        started_->add(this, [this] { inGame_ = isPlayPhase_ = true; });
        won_->add(this, [this] { isPlayPhase_ = false; });
        completed_->add(this, [this] { inGame_ = isPlayPhase_ = false; });
    }

    /// A level's screen is open.
    bool inGame() const { return inGame_; }
    /// A level's moves still count for its goals.
    bool isPlayPhase() const { return isPlayPhase_; }

private:
    Ref<NtfGameStarted> started_;
    Ref<NtfGameAllTasksCompleted> won_;
    Ref<NtfGameCompleted> completed_;
    bool inGame_ = false;
    bool isPlayPhase_ = false;
};

using IGameStatus = GameStatus;

}  // namespace match3::tasks
