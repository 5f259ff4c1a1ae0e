#include <iostream>

#include "analytics.h"
#include "drawn_levels.h"
#include "editor.h"
#include "gallery.h"
#include "game.h"
#include "home.h"
#include "inventory.h"
#include "level_player.h"
#include "level_windows.h"
#include "pet.h"
#include "profile.h"
#include "pupil.h"
#include "quests.h"
#include "rewards.h"
#include "road.h"
#include "scenario.h"
#include "server.h"
#include "story.h"
#include "windows.h"

namespace {

/// What a scenario can play. It is the game unless the scenario says otherwise.
Scenario::Program programOf(const std::string& name,
                            const std::vector<config::StartSwitch>& switches, bool lessons,
                            const std::string& petForm) {
    if (name == "gallery") return showGallery;
    if (name == "drawing") return showDrawing;
    if (name == "controls") return showControls;
    return playGame(name, switches, lessons, petForm);
}

}  // namespace

/// pomki-drive FILE: plays a scenario without a screen. The exit code tells whether all went well.
int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "pomki-drive FILE\n";
        return 2;
    }
    std::string program = "normal";
    std::vector<config::StartSwitch> switches;
    bool lessons = false;
    std::string petForm;
    Scenario scenario(programOf(program, switches, lessons, petForm));
    const auto restart = [&] {
        scenario.setProgram(programOf(program, switches, lessons, petForm));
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
        scenario.add(std::string(each.name), [&, each](Scenario&, std::istream&) {
            switches.push_back(each);
            restart();
        });
    }
    scenario.add("effects", [](Scenario& game, std::istream&) { showEffects(injectorOf(game)); });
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
    return scenario.play(arguments[1]) ? 0 : 1;
}
