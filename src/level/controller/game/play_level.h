#pragma once

#include "board/notify/game/game_signals.h"
#include "level/model/gameLevels/game_levels.h"

namespace controller {

/// Opens the level that the player is on. Who has won them all plays the last one again.
class PlayCurrentLevel final : public Command {
public:
    explicit PlayCurrentLevel(Inject in) : levels_(in), request_(in) {}

    void execute() override {
        const auto& sequence = levels_->mainSequence();
        request_->callLevel(sequence,
                            std::min(sequence->currentIndex().value(), sequence->maxLevelIndex()));
    }

private:
    Ref<model::gameLevels::IGameLevels> levels_;
    Ref<notify::NtfRequestGameScreen> request_;
};

}  // namespace controller
