#include "match3/bot/game_bot.h"

#include "match3/assets/xml/games/level_files.h"
#include "match3/bot/bot_run.h"
#include "utils/workflow/finally.h"

namespace match3 {

BotSummaryStatistics GameBot::execute(const BotRequestParameters& request,
                                      const LevelFiles& files) {
    BotSummaryStatistics summary;
    summary.parameters = request;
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
    const auto run = make<BotRun>(level, common);
    const Finally end([&] { run->destroy(); });
    run->progressed.add(run.get(),
                        [&](int played) { progressed.dispatch(run->parameters(), played); });
    while (!run->finished()) run->step();
    return run->statistics();
}

}  // namespace match3
