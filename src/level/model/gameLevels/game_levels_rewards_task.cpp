/*
 * Pays out level rewards in two steps. The factory walks a sequence, reads the statistics of each
 * level and collects those that were won but not yet rewarded; the task then marks them in one
 * storage transaction and gives their rewards. The rewarded field of a row is what the two share,
 * and the task checks it again because time may pass between them.
 */
#include "level/model/gameLevels/game_levels_rewards_task.h"

#include "level/model/gameStatistic/player_rank.h"
#include "player/model/profile/game_results.h"
#include "rewards/model/rewards/display_rewards.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::gameLevels {
namespace {

using gameStatistic::GameLevelStatisticsStorage;

bool isRewardOwed(const GameLevelStatisticsStorage::Row& row) {
    return row.completed > 0 && row.rewarded == 0;
}

class GameLevelsRewardsTask final : public IAsyncQueueTask {
public:
    GameLevelsRewardsTask(Inject in, std::vector<Ref<ILevelId>> levels)
        : statistics_(in), storage_(in), drop_(in), levels_(std::move(levels)) {}

    int priority() const override { return 0; }

    /// A drop saves what it owes as soon as it is made, so the transaction needn't wait for its
    /// window.
    void start(const Ref<ISuspended>& done) override {
        const auto allGiven = make<SuspendedTrigger>();
        const Ref<ISuspended> transaction = storage_->beginTransaction(this);
        // Runs on every way out of the function, so the transaction can't stay open. The task is
        // tied to allGiven only after the loop, when each gift has put its hold on it; tied
        // earlier, it could end before the first gift.
        const Finally commit([&] {
            transaction->release();
            unsuspendOnTriggered(allGiven, done);
        });
        for (const Ref<ILevelId>& level : levels_) {
            const auto row = statistics_->of(*level);
            if (!isRewardOwed(*row)) continue;
            // Marked before anything is given, so that a level listed twice is paid once. A level
            // without rewards is marked too and isn't collected again.
            row->rewarded = 1;
            const Ref<rewards::IDisplayRewards> rewards = level->levelInfo().displayRewards();
            if (!rewards) continue;
            const Ref<IAsyncResult> giving =
                rewards->give(make<profile::LevelCompleteEventContext>(0), *drop_);
            giving->handle(nullptr, unsuspendAndCall(allGiven->suspend(giving.get())));
        }
    }

private:
    Ref<GameLevelStatisticsStorage> statistics_;
    Ref<dataStorage::IDataStorage> storage_;
    Later<drop::IDrop> drop_;
    const std::vector<Ref<ILevelId>> levels_;
};

}  // namespace

Ref<IAsyncQueueTask> GameLevelsRewardsTaskFactory::of(ILevelsSequence& sequence) const {
    const Ref<GameLevelStatisticsStorage> statistics = injector_.get<GameLevelStatisticsStorage>();
    std::vector<Ref<ILevelId>> owed;
    for (int index = 1; index <= sequence.maxLevelIndex(); ++index) {
        const Ref<ILevelId> level = sequence.levelFromIndex(index);
        const auto row = statistics->of(*level);
        // A level that wasn't won ends the walk only from the current index on. At index 5, an
        // unfinished level 3 is passed over, but an unfinished level 5 stops it.
        if (row->completed == 0 && index >= sequence.currentIndex().value()) break;
        if (isRewardOwed(*row)) owed.push_back(level);
    }
    if (owed.empty()) return make<CompletedAsyncQueueTask>(0);
    return injector_.create<GameLevelsRewardsTask>(std::move(owed));
}

}  // namespace model::gameLevels
