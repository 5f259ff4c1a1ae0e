/*
 * Follows a level in play and passes its outcome on to the player's rank. init() fixes the rank
 * and pattern, then subscribes to finished boosters, which gather in used_, and to the completion
 * trigger, which calls record(). The counting methods go through used_ afresh at each call, while
 * record() only asks whether it is empty.
 */
#include "level/model/gameStatistic/current_game_statistic.h"

#include <algorithm>

#include "board/powerups/booster_item.h"
#include "match3/level/level_scope.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"

namespace model::gameStatistic {

using match3::BonusType;
using match3::IGameBonus;

CurrentGameStatistic::CurrentGameStatistic(Inject in)
    : ranks_(in), levelId_(in), level_(in), status_(in) {}

void CurrentGameStatistic::init() {
    rank_ = ranks_->getRank(*levelId_);
    const match3::LevelAsset& file = level_->asset();
    if (!file.generatorPatterns.empty()) pattern_ = file.getPattern(rank_).id;
    level_->signal<match3::NtfPowerupActivateComplete>().add(
        this, [this](IGameBonus* bonus) { used_.push_back(bonus); });
    status_->isGameCompleted()->triggerSignal().add(this, [this] {
        if (status_->isGameCompleted()->triggerValue()) record();
    });
}

int CurrentGameStatistic::powerupsUsedFlags() const {
    int flags = 0;
    // A kind used twice sets the same bit again: orders 0, 3 and 3 give 1 | 8 = 9.
    for (const Ref<IGameBonus>& each : used_) flags |= 1 << static_cast<int>(each->type());
    return flags;
}

int CurrentGameStatistic::powerupsUsed(BonusType type) const {
    return static_cast<int>(std::ranges::count(used_, type, &IGameBonus::type));
}

int CurrentGameStatistic::powerupsUsedByCategory(BonusType type,
                                                 match3::PowerupCategory category) const {
    return static_cast<int>(std::ranges::count_if(used_, [&](const Ref<IGameBonus>& each) {
        // Bonuses that aren't boosters give null here and aren't counted.
        const auto booster = cast<view::games::IBoosterItem>(each);
        return booster && booster->type() == type && booster->powerupCategory() == category;
    }));
}

void CurrentGameStatistic::record() {
    // Both the completion trigger and UnregisterCurrentGameStatistic come here, so the second call
    // must do nothing; otherwise one loss would count as two attempts.
    if (std::exchange(recorded_, true)) return;
    if (!level_->find<match3::GameTasksList>()) return;  // the board never started
    if (level_->tasks().isCompleted()) {
        ranks_->completeLevel(*levelId_, !used_.empty());
    } else if (level_->stepsCounter().stepsComleted() > 0) {
        ranks_->faultLevel(*levelId_, level_->asset(), !used_.empty());
    }
}

}  // namespace model::gameStatistic
