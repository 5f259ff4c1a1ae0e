#pragma once

#include "board/model/gameLevels/levels_sequence.h"

namespace model::gameLevels {

/// Whether a level can be entered. A player who is short of what it costs is offered more first.
/// It succeeds with true or fails with a `GameEnterError`, and reserves nothing.
class LevelEnterAttempt final : public AbstractAsyncResult {
public:
    LevelEnterAttempt(Ref<ILevelsSequence> sequence, Ref<ILevelId> level, bool fromGameScreen)
        : sequence_(std::move(sequence)),
          level_(std::move(level)),
          fromGameScreen_(fromGameScreen) {}
    void init() override;

private:
    Ref<IAsyncResult> offerMore() const;
    void decide();

    const Ref<ILevelsSequence> sequence_;
    const Ref<ILevelId> level_;
    const bool fromGameScreen_;
};

}  // namespace model::gameLevels
