/*
 * Adds three commands to a scenario: one sets an environment variable, one changes a stored
 * setting and kills the game, one hands the running game a next version. The setting is written
 * before the kill, so that the next start can find it.
 */
#include "analytics.h"

#include <cstdlib>

#include "analytics/model/platformUpdate/platform_update.h"
#include "game.h"
#include "platform/system/settings.h"

namespace {

using model::platformUpdate::PlatformUpdate;

void becomeNewer(Scenario& scenario, std::istream&) {
    const std::string store = classOf<PlatformUpdate>()->qualifiedName() + "$";
    Settings::open(Settings::Kind::Plain, store)->write("prevActiveVersion", Bytes{'1'});
    scenario.wait(0.1);
    killGame(scenario);
}

void announceUpdate(Scenario& scenario, std::istream& arguments) {
    // Any word but "important" makes the update optional.
    const bool important = Scenario::readWord(arguments) == "important";
    injectorOf(scenario).get<PlatformUpdate>()->setNextVersion(1e6, important);
}

}  // namespace

void addAnalyticsCommands(Scenario& scenario) {
    scenario.add("store page", [](Scenario&, std::istream&) {
        setenv("POMKI_STORE_PAGE", "https://store.example/pomki", 1);
    });
    scenario.add("updated", becomeNewer);
    scenario.add("announce update", announceUpdate);
}
