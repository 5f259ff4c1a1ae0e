/*
 * Runs the one benchmark named on the command line and prints its figures. Each benchmark enters
 * itself in a shared list as it is constructed, so the global ones are there when `main` looks for
 * the name.
 */
#include <algorithm>
#include <exception>
#include <iostream>

#include "bench.h"
#include "usage.h"

Benchmark::Benchmark(std::string command, Run measure) : name(std::move(command)), run(measure) {
    all().push_back(this);
}

// Being local, the list is created at the first call, whichever file's benchmarks are constructed
// first.
std::vector<const Benchmark*>& Benchmark::all() {
    static std::vector<const Benchmark*> benchmarks;
    return benchmarks;
}

int main(int count, char** arguments) {
    const auto& all = Benchmark::all();
    std::string usage = "usage: pomki-bench";
    for (const Benchmark* each : all) usage += (each == all.front() ? " " : "|") + each->name;
    usage += " [FOLDER]\nhome and level play on in that player's folder, and change it.\n";
    if (answersHelp(count, arguments, usage)) return 0;

    // Without a command `count` is 1, and the range is empty instead of starting past the end.
    const Benchmark::Options options(arguments + std::min(count, 2), arguments + count);
    const auto wanted = std::ranges::find_if(
        all, [&](const Benchmark* each) { return count > 1 && each->name == arguments[1]; });
    if (wanted == all.end()) {
        std::cerr << usage;
        return 2;
    }
    try {
        std::cout << (*wanted)->run(options) << std::endl;
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
