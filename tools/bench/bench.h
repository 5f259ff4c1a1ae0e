#pragma once

#include <ctime>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

/// A sub-command of `pomki-bench`: it measures something and gives its figures, which are printed
/// as one line of JSON. Each has a file of its own and is known as soon as that is linked:
///
///     const Benchmark core("core", [](const auto& options) { … return figures; });
class Benchmark {
public:
    using Figures = nlohmann::ordered_json;
    using Options = std::vector<std::string>;
    using Run = Figures (*)(const Options& options);

    Benchmark(std::string command, Run measure);

    const std::string name;
    const Run run;

    static std::vector<const Benchmark*>& all();
};

/// The folder with a player's files, which may be named after the command: `pomki-bench home DIR`.
/// Otherwise he has never played before. He plays, so his files change.
inline std::string playerOf(const Benchmark::Options& options) {
    return options.empty() ? "" : options.front();
}

/// Milliseconds of work that this thread has done, waiting left out.
inline double threadMs() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}
