// Makes levels of sketches, finds their moves, enters them into the game and plots how hard they
// are.

#include <algorithm>
#include <iostream>

#include "levels/drafting.h"
#include "levels/plot.h"
#include "usage.h"

namespace {

using namespace match3::design;

constexpr const char* usage =
    "usage: pomki-levels [--folder DIR] [--jobs J] COMMAND\n"
    "  draft FILE      makes level files of its sketches\n"
    "  tune LEVELS…    finds their moves anew: 41-60, 77, trip_1, trip_2/3\n"
    "  enter           adds the new main levels to levels.xml\n"
    "  plot FILE.svg   of the lines that pomki-bot pipes into it\n"
    "The folder is that of the game's levels, seen from the top of the project; 2 processes "
    "play.\n";

// Cuts the first such option and its value out of the words, so that the command and its own words
// can be counted later. The distance to the end is 0 when the option is absent and 1 when its
// value is missing. Both give the default, and a name without a value stays among the words.
std::string takeOption(std::vector<std::string>& words, const char* name, std::string otherwise) {
    const auto found = std::ranges::find(words, name);
    if (words.end() - found < 2) return otherwise;
    std::string value = found[1];
    words.erase(found, found + 2);
    return value;
}

int runCommand(std::vector<std::string> words) {
    const std::string folder = takeOption(words, "--folder", LevelShelf::gamesOwn);
    // atoi makes 0 of text that is no number, which the maximum lifts to one process.
    const int jobs = std::max(1, std::atoi(takeOption(words, "--jobs", "2").c_str()));
    const std::string command = words.empty() ? "" : words.front();

    // True from these functions means success, so it is negated into exit status 0, and false
    // becomes 1.
    if (command == "draft" && words.size() == 2) return !draft(LevelShelf(folder), words[1], jobs);
    if (command == "plot" && words.size() == 2)
        return !plot(LevelShelf(folder), std::cin, words[1]);
    if (command == "tune" && words.size() > 1) {
        const LevelShelf shelf(folder);
        return !retune(shelf, shelf.names(std::span(words).subspan(1)), jobs);
    }
    if (command == "enter" && words.size() == 1) {
        const int last = LevelShelf(folder).enterNewLevels();
        std::cout << "The last level is " << last << "\n";
        return 0;
    }
    // Reached by an unknown command and also by a known one with the wrong number of words, such
    // as `enter` with a file.
    std::cerr << usage;
    return 2;
}

}  // namespace

int main(int count, char** arguments) {
    if (answersHelp(count, arguments, usage)) return 0;
    try {
        return runCommand({arguments + 1, arguments + count});
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
}
