#include "match3/bot/bot_run.h"

#include <algorithm>
#include <numeric>

#include "match3/level/level_asset.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "platform/core/time.h"

namespace match3 {
namespace {

/// Each game has its own chance, so it is the same whichever others are played with it.
uint64_t seedOf(const BotRunParameters& run, int playIndex) {
    const auto mix = [](uint64_t seed, auto more) {
        return seed * 0x100000001b3 + static_cast<uint64_t>(more);
    };
    return mix(std::accumulate(run.levelId.begin(), run.levelId.end(), run.seed, mix), playIndex);
}

}  // namespace

BotRun::BotRun(LevelAsset& level, const BaseBotParameters& common)
    : asset_(&level),
      parameters_{common, level.id, level.generator ? level.generator->id : 0},
      startMs_(TimeSource::current().uptimeMs()) {
    if (common.movesCountFromLevel) parameters_.movesCount = level.movesLimit;
}

bool BotRun::step() {
    if (!level_) startNextPlay();
    if (search_->tryNext()) return false;
    const std::optional<BotMove> move = search_->bestMove();
    if (!move) {
        onePlayComplete();
        return true;
    }
    move->play(*level_);
    ++game_.movesCount;
    game_.gameProgress = level_->tasks().preciseProgress();
    search_->begin(*level_);
    return false;
}

void BotRun::startNextPlay() {
    game_ = {static_cast<int>(games_.size()) + 1};
    const uint64_t seed = seedOf(parameters_, game_.playIndex);
    search_ = make<BotMoveSearch>(*asset_, parameters_.depth, ~seed);
    level_ = make<LevelScope>(asset_, make<Match3Signals>(), make<Random>(seed));
    startWithoutScreen(*level_);
    auto& moves = level_->stepsCounter();
    moves.addSteps(parameters_.movesCount - moves.maxStepsCount(), false);
    search_->begin(*level_);
}

void BotRun::onePlayComplete() {
    if (level_->tasks().isCompleted()) game_.gameResult = GameResult::WIN;
    games_.push_back(game_);
    closeGame();
    const int gamesPerNotice = std::max(1, parameters_.playCount / 100);
    if (game_.playIndex % gamesPerNotice == 0) progressed.dispatch(game_.playIndex);
}

void BotRun::closeGame() {
    if (level_) std::exchange(level_, nullptr)->destroy();
    if (search_) std::exchange(search_, nullptr)->destroy();
}

BotStatistics BotRun::statistics() const {
    return {parameters_, games_, TimeSource::current().uptimeMs() - startMs_};
}

}  // namespace match3
