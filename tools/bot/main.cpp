// Lets the bot play levels, and tells how it went: one line of JSON for each level and pattern.

#include <unistd.h>

#include <cmath>
#include <iostream>

#include "match3/bot/game_bot.h"
#include "options.h"
#include "platform/core/encoding/json.h"
#include "processes.h"
#include "usage.h"

namespace {

using namespace match3;
namespace fs = std::filesystem;

Value recordOf(std::vector<ValueRecord::Field> fields) {
    return make<ValueRecord>(std::move(fields));
}

// ---- A run on its way from the process that played it ----

Value pack(const BotStatistics& run) {
    // A game's number isn't sent: `unpack` derives it from the place in the list, counting from 1,
    // so the order has to be kept.
    const auto games = make<ValueList>();
    for (const BotOneRunStatistic& each : run.statistics()) {
        games->items.push_back(recordOf({{"moves", each.movesCount},
                                         {"progress", each.gameProgress},
                                         {"result", nameOf(each.gameResult)}}));
    }
    return recordOf({{"pattern", run.parameters().generatorPatternID},
                     {"moves", run.parameters().movesCount},
                     {"ms", run.totalTime()},
                     {"games", games}});
}

// The counterpart of `pack`, which has to use the same keys. The level's id comes from the file's
// name and the other settings from `common`, as the record holds neither. The `moves` of the run
// is a parameter of it, the `moves` of a game is how many were made.
BotStatistics unpack(const ValueRecord& run, const fs::path& file,
                     const BaseBotParameters& common) {
    BotRunParameters parameters{common, file.stem(), toInt32(run.get("pattern").toNumber())};
    parameters.movesCount = toInt32(run.get("moves").toNumber());
    std::vector<BotOneRunStatistic> games;
    for (const Value& each : run.get("games").list()->items) {
        const ValueRecord& game = *each.record();
        games.push_back({static_cast<int>(games.size()) + 1, toInt32(game.get("moves").toNumber()),
                         game.get("progress").toNumber(),
                         parse<GameResult>(game.get("result").toText())});
    }
    return {std::move(parameters), std::move(games), run.get("ms").toNumber()};
}

/// Plays one level with all patterns. Answers with a list: for each run its games, or why there are
/// none.
std::string play(const fs::path& file, BotRequestParameters request, const LevelFiles& files) {
    // The listeners fill it while `execute` runs: a record for a completed run, a plain text for a
    // refusal. `report` tells the two apart by that.
    const auto runs = make<ValueList>();
    GameBot bot;
    bot.completed.add(runs.get(),
                      [&](const BotStatistics& run) { runs->items.push_back(pack(run)); });
    bot.refused.add(runs.get(), [&](const fs::path&, const std::string& reason) {
        runs->items.emplace_back(reason);
    });
    if (isatty(STDERR_FILENO)) {
        // The \r goes back to the start of the line, so each count overwrites the last one. When
        // the errors go to a file or a pipe, no progress is written.
        bot.progressed.add(runs.get(), [](const BotRunParameters& run, int played) {
            std::cerr << format("%s: %5d of %s\r", run.levelId, played, run.playCount);
        });
    }
    // `request` is a copy, so the caller's full list of levels stays as it was.
    request.levels = {file};
    bot.execute(request, files);
    return toJson(runs);
}

// ---- What is printed ----

/// The number of "level_0012.xml"; the name of any other file.
Value levelOf(const fs::path& file) {
    const std::string name = file.stem();
    constexpr std::string_view prefix = "level_";
    const double number = name.starts_with(prefix) ? textToNumber(name.substr(prefix.size())) : 0;
    // "level_0012" gives 12. "level_0000" gives 0, which is below 1, so the name stays.
    return number >= 1 ? Value(number) : Value(name);
}

Value lineOf(const fs::path& file, const BotStatistics& run) {
    // A double, so that the average keeps its fraction: 37 moves in 3 games are 12.333, times 100
    // and rounded 1233, and so 12.33. Games that weren't won count as well.
    double moves = 0;
    for (const BotOneRunStatistic& each : run.statistics()) moves += each.movesCount;
    const auto games = static_cast<int>(run.statistics().size());
    return recordOf({{"level", levelOf(file)},
                     {"pattern", run.parameters().generatorPatternID},
                     {"games", games},
                     {"wins", run.summaryStatistics().wins},
                     {"average_moves", std::round(100 * moves / games) / 100},
                     {"seconds", std::round(run.totalTime()) / 1000}});
}

// Has the keys of a played run except the pattern, with zeros for the figures, so a reader of the
// lines finds the same fields and knows a refusal by `refused`.
Value lineOf(const fs::path& file, const std::string& reason) {
    return recordOf({{"level", levelOf(file)},
                     {"games", 0},
                     {"wins", 0},
                     {"average_moves", 0},
                     {"seconds", 0},
                     {"refused", reason}});
}

/// False when a level was refused.
bool run(const Options& options, const LevelFiles& files) {
    const std::vector<fs::path>& levels = options.request.levels;
    const bool saves = !options.statistics.empty();
    // Done before a level is played, so a folder that can't be made ends the run before time is
    // spent on it.
    if (saves) fs::create_directories(options.statistics);
    BotSummaryStatistics summary;
    bool allPlayed = true;

    const auto report = [&](const fs::path& file, const Value& answer) {
        if (!answer.record()) {
            allPlayed = false;
            std::cout << toJson(lineOf(file, answer.toText())) << std::endl;
            return;
        }
        const BotStatistics& played = summary.ditailedStatistics.emplace_back(
            unpack(*answer.record(), file, options.request));
        std::cout << toJson(lineOf(file, played)) << std::endl;
        if (saves) played.save(options.statistics);
    };
    // The first function plays and hands over nothing but text. The second reads that text, and it
    // alone changes `summary` and `allPlayed`: a change made in another process would be lost
    // here.
    inProcesses(
        levels.size(), options.jobs,
        [&](size_t i) { return play(levels[i], options.request, files); },
        [&](size_t i, const std::optional<std::string>& answer) {
            // No answer is treated like a refusal: the level gets its line, and the program ends
            // with 1.
            if (!answer) return report(levels[i], "The process that played it died");
            const Value runs = parseJson(*answer);
            for (const Value& each : runs.list()->items) report(levels[i], each);
        });
    if (saves) summary.save(options.statistics);
    return allPlayed;
}

}  // namespace

int main(int count, char** arguments) {
    if (answersHelp(count, arguments, Options::usage)) return 0;
    std::optional<Options> options;
    try {
        // Found from where the program itself lies, so it doesn't depend on the folder it is
        // started in.
        const LevelFiles files(
            fs::read_symlink("/proc/self/exe").parent_path() / "asseets/data/games/Match3Game",
            [](const std::string& remark) { std::cerr << remark << '\n'; });
        options.emplace(std::span(arguments + 1, arguments + count), files);
        // Ends with 0 when all was played, with 1 when a level was refused, and with 2 when an
        // exception stopped it.
        return run(*options, files) ? 0 : 1;
    } catch (const std::exception& error) {
        // The usage is added only if the options weren't read yet, so an error during play is
        // shown alone.
        std::cerr << error.what() << "\n" << (options ? "" : Options::usage);
        return 2;
    }
}
