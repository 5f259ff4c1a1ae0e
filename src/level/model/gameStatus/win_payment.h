#pragma once

#include "board/model/gameLevels/level_id.h"
#include "board/model/profile/game_complete_coins_reward.h"
#include "player/model/profile/profile.h"

namespace model::gameStatus {

/// The coins of a won level, and how many of them the player has got. The reward may still grow
/// after the winning move, so it is paid in parts, and what the screen shows is what was paid.
///
/// The container gives it from the win until the level closes.
class WinPayment final : public virtual Object {
public:
    explicit WinPayment(Inject in) : profile_(in), reward_(in), level_(in) {}

    const profile::IGameCompleteCoinsReward& reward() const { return *reward_; }
    /// Gives what is still owed.
    void pay();
    /// Keeps what was paid off the counters of the screen until the handle is released.
    Ref<ISuspended> holdBack() const;

private:
    void payUpTo(profile::Currency* currency, int owed, int& paid);

    Ref<profile::IProfile> profile_;
    Ref<profile::IGameCompleteCoinsReward> reward_;
    Ref<gameLevels::ILevelId> level_;
    int common_ = 0;
    int special_ = 0;
};

}  // namespace model::gameStatus
