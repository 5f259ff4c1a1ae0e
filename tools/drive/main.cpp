/*
 * Reads the command line and runs the game in one of two ways: from a scenario file, or with a
 * player who acts alone (a journey, a monkey or one who is killed). playScenario registers all
 * commands first and then plays the file; playCopy does the same on a temporary copy of the
 * player's files. The exit code is 0 when all went well, 1 when the play itself reports a failure,
 * and 2 when an exception reaches main.
 */
#include <filesystem>
#include <iostream>
#include <map>

#include "analytics.h"
#include "deaths.h"
#include "drawn_levels.h"
#include "editor.h"
#include "gallery.h"
#include "game.h"
#include "home.h"
#include "inventory.h"
#include "journey.h"
#include "level_player.h"
#include "level_windows.h"
#include "monkey.h"
#include "pet.h"
#include "platform/system/file.h"
#include "profile.h"
#include "pupil.h"
#include "quests.h"
#include "rewards.h"
#include "road.h"
#include "scenario.h"
#include "server.h"
#include "services/model/assets/image_resource.h"
#include "story.h"
#include "utils/workflow/finally.h"
#include "windows.h"

namespace {

/// What a scenario can play. It is the game unless the scenario says otherwise.
Scenario::Program programOf(const std::string& name,
                            const std::vector<config::StartSwitch>& switches, bool lessons,
                            const std::string& petForm, const std::string& files) {
    // The three shows take no settings, so switches, lessons, form and files matter only to the
    // game. A name that isn't one of them is passed on to playGame.
    if (name == "gallery") return showGallery;
    if (name == "drawing") return showDrawing;
    if (name == "controls") return showControls;
    return playGame(name, switches, lessons, petForm, files);
}

constexpr const char* USAGE =
    "pomki-drive FILE [--data DIR]   plays a scenario, with a copy of a player's files\n"
    "pomki-drive --journey LEVEL     a player of touches alone, until he has won that level\n"
    "pomki-drive --monkey N          does N things at random\n"
    "pomki-drive --kills N           plays, and is killed N times at random moments\n"
    "    --seed S      the same seed gives the same play (1)\n"
    "    --data DIR    the player's files, or he has never played before; only a journey changes "
    "them\n"
    "    --visits LIST a journey's levels at a visit and hours away, gone round: 7:13,5:27 "
    "(6:4.1)\n"
    "    --story LEVEL until then its player only presses play (1)\n"
    "    --losses N    so many games of three he loses (0)\n"
    "    --shots DIR   pictures of what a journey sees for the first time, or where a monkey is "
    "stuck\n";

/// The exit code tells whether all went well.
int playAlone(std::map<std::string, std::string> options) {
    // Takes the option out of the map, so that whatever is left at the end is an option nobody
    // knows.
    const auto take = [&](const char* name, const char* byDefault = "") {
        const auto found = options.extract(name);
        return found ? found.mapped() : std::string(byDefault);
    };
    const std::string level = take("--journey"), acts = take("--monkey"), kills = take("--kills");
    const uint64_t seed = std::stoull(take("--seed", "1"));
    const std::string files = take("--data"), shots = take("--shots");
    const Habits habits{Habits::readVisits(take("--visits", "6:4.1")),
                        std::stoi(take("--story", "1")), std::stoi(take("--losses", "0"))};
    // Exactly one kind of player must be chosen, so two of the three have to be empty. With
    // --monkey alone the sum is 1 + 0 + 1 = 2; with --monkey and --kills it is 1, with none of
    // them 3, and both give the usage.
    if (!options.empty() || level.empty() + acts.empty() + kills.empty() != 2) throw Error(USAGE);
    const bool well = !acts.empty() ? Monkey{std::stoi(acts), seed, files, shots}.play()
                      : !kills.empty()
                          ? Deaths{std::stoi(kills), seed, files}.suffer()
                          : Journey{std::stoi(level), seed, files, shots, habits}.make();
    return well ? 0 : 1;
}

int playScenario(const std::string& path, const std::string& files) {
    // These settings are declared before the scenario because its commands hold references to them
    // and change them while it plays.
    std::string program = "normal";
    std::vector<config::StartSwitch> switches;
    bool lessons = false;
    std::string petForm;
    Scenario scenario(programOf(program, switches, lessons, petForm, files));
    // Builds the program anew from all settings so far, so commands add up: "form" after "lessons"
    // keeps the lessons on.
    const auto restart = [&] {
        scenario.setProgram(programOf(program, switches, lessons, petForm, files));
    };
    scenario.add("show", [&](Scenario&, std::istream& rest) {
        program = Scenario::readWord(rest);
        restart();
    });
    scenario.add("lessons", [&](Scenario&, std::istream&) {
        lessons = true;
        restart();
    });
    scenario.add("form", [&](Scenario&, std::istream& rest) {
        petForm = Scenario::readWord(rest);
        restart();
    });
    for (const config::StartSwitch& each : config::START_SWITCHES) {
        // Each start switch becomes a command of its own name. Using one appends it to the list,
        // so several can be on together.
        scenario.add(std::string(each.name), [&, each](Scenario&, std::istream&) {
            switches.push_back(each);
            restart();
        });
    }
    scenario.add("effects", [](Scenario& game, std::istream&) { showEffects(injectorOf(game)); });
    // The player and the pupil stay on this stack until play() has returned, as their commands
    // need them for that long.
    LevelPlayer player(scenario);
    player.addCommands();
    Pupil pupil(scenario, player);
    pupil.addCommands();
    addDrawnLevels(scenario, player);
    addWindowCommands(scenario);
    addRewardCommands(scenario);
    addStoryCommands(scenario);
    addHomeCommands(scenario);
    addEditorCommands(scenario, player);
    addProfileCommands(scenario);
    addPetCommands(scenario);
    addInventoryCommands(scenario);
    addQuestCommands(scenario);
    addServerCommands(scenario);
    addAnalyticsCommands(scenario);
    addRoadCommands(scenario, player);
    addLevelWindowCommands(scenario, player);
    // Comes last, since the file can use only commands that have been added by then.
    return scenario.play(path) ? 0 : 1;
}

/// The scenario leaves the player's own files as they are.
int playCopy(const std::string& path, const std::string& files) {
    if (!std::filesystem::is_directory(files)) throw Error("There is no folder " + files);
    const File copy = File::makeTemporary();
    // Set up before the copying, so the temporary folder goes away even if the copying or the play
    // throws.
    const utils::Finally tidy([&] { copy.remove(); });
    // A folder that doesn't exist yet: the recursive copy creates it and puts the contents of
    // `files` straight into it.
    const std::string copied = copy.path() + "/player";
    std::filesystem::copy(files, copied, std::filesystem::copy_options::recursive);
    return playScenario(path, copied);
}

}  // namespace

/// Plays the game without a screen.
int main(int count, char** arguments) {
    // Set before any game is built, so that it holds for all images of the run.
    model::ImageResourceItem::decodeWhenDrawn();
    const std::vector<std::string> given(arguments + 1, arguments + count);
    try {
        if (given == std::vector<std::string>{"--help"}) {
            std::cout << USAGE;
            return 0;
        }
        // Only FILE and FILE --data DIR are played as scenarios. Other forms fall through to the
        // options: "a.txt --data" becomes an option named a.txt, which playAlone finds left over
        // and answers with the usage.
        if (!given.empty() && !given[0].starts_with("--")) {
            if (given.size() == 1) return playScenario(given[0], {});
            if (given.size() == 3 && given[1] == "--data") return playCopy(given[0], given[2]);
        }
        std::map<std::string, std::string> options;
        // Options come in pairs of name and value. No arguments at all pass this check, and
        // playAlone then gives the usage because no player is chosen.
        if (given.size() % 2 != 0) throw Error(USAGE);
        // If an option is given twice, the later value counts.
        for (size_t i = 0; i < given.size(); i += 2) options[given[i]] = given[i + 1];
        return playAlone(std::move(options));
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
}
