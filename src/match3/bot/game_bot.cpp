#include "match3/bot/game_bot.h"

#include <algorithm>
#include <numeric>

#include "match3/assets/xml/games/level_files.h"
#include "match3/bot/bot_move_search.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "platform/core/time.h"
#include "utils/workflow/finally.h"

namespace match3 {
namespace {

/// Each game has its own chance, so it is the same whichever others are played with it.
uint64_t seedOf(const BotRunParameters& run, int playIndex) {
    const auto mix = [](uint64_t seed, auto more) {
        return seed * 0x100000001b3 + static_cast<uint64_t>(more);
    };
    return mix(std::accumulate(run.levelId.begin(), run.levelId.end(), run.seed, mix), playIndex);
}

BotOneRunStatistic runNextPlay(LevelAsset& asset, const BotRunParameters& run, int playIndex) {
    const uint64_t seed = seedOf(run, playIndex);
    const auto search = make<BotMoveSearch>(asset, run.depth, ~seed);
    const Finally endSearch([&] { search->destroy(); });
    const auto level =
        make<LevelScope>(Ref<LevelAsset>(&asset), make<Match3Signals>(), make<Random>(seed));
    const Finally close([&] { level->destroy(); });
    startWithoutScreen(*level);
    level->stepsCounter().addSteps(run.movesCount - level->stepsCounter().maxStepsCount(), false);

    BotOneRunStatistic game{playIndex};
    while (const std::optional<BotMove> move = search->chooseMove(*level)) {
        move->play(*level);
        ++game.movesCount;
        game.gameProgress = level->tasks().preciseProgress();
    }
    if (level->tasks().isCompleted()) game.gameResult = GameResult::WIN;
    return game;
}

}  // namespace

BotSummaryStatistics GameBot::execute(const BotRequestParameters& request,
                                      const LevelFiles& files) {
    BotSummaryStatistics summary;
    for (const std::filesystem::path& file : request.levels) {
        for (const std::optional<int>& pattern : request.patterns) {
            try {
                summary.ditailedStatistics.push_back(start(*files.load(file, pattern), request));
            } catch (const std::exception& error) {
                refused.dispatch(file, error.what());
                continue;
            }
            completed.dispatch(summary.ditailedStatistics.back());
        }
    }
    return summary;
}

BotStatistics GameBot::start(LevelAsset& level, const BaseBotParameters& common) {
    BotRunParameters run{common, level.id, level.generator ? level.generator->id : 0};
    if (run.movesCountFromLevel) run.movesCount = level.movesLimit;
    const int gamesPerNotice = std::max(1, run.playCount / 100);
    const double startMs = TimeSource::current().uptimeMs();

    std::vector<BotOneRunStatistic> games;
    for (int played = 1; played <= std::max(1, run.playCount); ++played) {
        games.push_back(runNextPlay(level, run, played));
        if (played % gamesPerNotice == 0) progressed.dispatch(run, played);
    }
    return {std::move(run), std::move(games), TimeSource::current().uptimeMs() - startMs};
}

}  // namespace match3
