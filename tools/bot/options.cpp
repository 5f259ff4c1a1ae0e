/*
 * Turns the command line into a request for the bot, a number of processes and a folder for
 * statistics. The constructor reads the arguments as pairs of name and value, from left to right
 * over the defaults, and two small parsers turn the values into numbers and ranges. Whatever
 * doesn't fit throws an Error, so an Options object that exists names at least one level.
 */
#include "options.h"

#include <charconv>
#include <thread>

namespace {

// The whole text has to be the number: "5x", an empty text, an overflow and a value below `least`
// all throw.
template <class Number>
Number numberOf(std::string_view text, Number least = 1) {
    Number number{};
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    if (error != std::errc() || end != text.end() || number < least) {
        throw Error("\"" + std::string(text) + "\" is no number from " + std::to_string(least));
    }
    return number;
}

/// "3-7", or "3" alone.
std::pair<int, int> rangeOf(std::string_view text) {
    const size_t dash = text.find('-');
    const int first = numberOf<int>(text.substr(0, dash));
    // The second half is read with the first as its least value, so "3-7" gives 3 and 7 while
    // "7-3" throws. "-3" has failed before, since nothing stands in front of its dash.
    return {first, dash == text.npos ? first : numberOf(text.substr(dash + 1), first)};
}

}  // namespace

const char* const Options::usage =
    "usage: pomki-bot --levels A-B | --file PATH\n"
    "  --games N         games of each level (100)\n"
    "  --depth D         moves that the bot looks ahead (1)\n"
    "  --seed S          the same seed gives the same games (1)\n"
    "  --moves M         instead of each level's own limit\n"
    "  --patterns A-B    generator patterns, instead of each level's own for rank 0\n"
    "  --statistics DIR  writes every game into files there\n"
    "  --jobs J          processes (one for each core)\n";

// The number of cores is 0 where it can't be told; one process is the least.
Options::Options(std::span<char* const> arguments, const match3::LevelFiles& files)
    : jobs(static_cast<int>(std::max(1U, std::thread::hardware_concurrency()))) {
    request.playCount = 100;
    for (size_t i = 0; i < arguments.size(); i += 2) {
        const std::string name = arguments[i];
        if (i + 1 == arguments.size()) throw Error(name + " needs a value");
        const std::string_view value = arguments[i + 1];
        if (name == "--levels") {
            const auto [first, last] = rangeOf(value);
            for (int level = first; level <= last; ++level)
                request.levels.push_back(files.fileOf(level));
        } else if (name == "--file") {
            request.levels.emplace_back(value);
        } else if (name == "--games") {
            request.playCount = numberOf<int>(value);
        } else if (name == "--depth") {
            request.depth = numberOf(value, 0);
        } else if (name == "--seed") {
            request.seed = numberOf<uint64_t>(value, 0);
        } else if (name == "--moves") {
            request.movesCountFromLevel = false;
            request.movesCount = numberOf<int>(value);
        } else if (name == "--patterns") {
            const auto [first, last] = rangeOf(value);
            // A later range replaces the patterns, whereas --levels and --file add to the levels.
            request.patterns.clear();
            for (int id = first; id <= last; ++id) request.patterns.emplace_back(id);
        } else if (name == "--statistics") {
            statistics = value;
        } else if (name == "--jobs") {
            jobs = numberOf<int>(value);
        } else {
            throw Error("There is no option " + name);
        }
    }
    if (request.levels.empty()) throw Error("Which levels?");
}
