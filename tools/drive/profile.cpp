/*
 * Commands that change the player's state without touching the screen. One builds a small script
 * from the words of its line and runs it in the game's script context, two move the virtual clock,
 * and one sends out the signal of a changed reward.
 */
#include "profile.h"

#include "datafiles/model/script/script_context.h"
#include "game.h"
#include "level/model/profile/coins_reward.h"
#include "platform/core/time.h"
#include "player/model/profile/profile.h"
#include "services/model/journal/event_context.h"

namespace {

Ref<model::journal::IEventContext> scenarioContext() {
    return make<model::journal::IEventContext>("scenario");
}

void runScriptCall(Scenario& scenario, std::istream& arguments) {
    std::string xml = "<Script on='use'><Command call='" + Scenario::readWord(arguments) + "'>";
    // Each further word becomes an argument of its own, so an argument can't hold a space.
    for (std::string each; arguments >> each;) xml += "<Arg>" + each + "</Arg>";
    Injector& game = injectorOf(scenario);
    const auto script = game.get<assets::AssetEnvironmentRoot>()->read<model::script::ScriptAsset>(
        scenario.path(), *XmlElement::parse(xml + "</Command></Script>"));
    game.get<model::script::IScriptContext>()->execute(script, scenarioContext());
}

void moveDeviceClock(double minutes) {
    // Throws std::bad_cast unless the current time source is the virtual one.
    auto& time = dynamic_cast<VirtualTime&>(TimeSource::current());
    time.setUtcMs(time.utcMs() + minutes * 60'000);
}

// With 0.05 lives a minute, 2 lives take 2 / 0.05 = 40 minutes, and the clock moves by 41.
void waitForLives(Scenario& scenario, std::istream& arguments) {
    const auto lives =
        injectorOf(scenario).get<model::profile::IProfile>()->propertyByName("health");
    // They grow in steps of a minute, the first of which may have just begun.
    moveDeviceClock(Scenario::readNumber(arguments) / lives->restPerUnit() + 1);
}

void announceBonus(Scenario& scenario, std::istream& arguments) {
    // The old value comes first in the line, then the new one. Only the signal is sent; no value
    // is set here.
    const int last = int(Scenario::readNumber(arguments));
    const int current = int(Scenario::readNumber(arguments));
    injectorOf(scenario).get<model::profile::ILumCoinsReward>()->valueChanged.dispatch(
        {last, current});
}

}  // namespace

void addProfileCommands(Scenario& scenario) {
    scenario.add("script", runScriptCall);
    scenario.add("clock", [](Scenario&, std::istream& arguments) {
        moveDeviceClock(Scenario::readNumber(arguments));
    });
    scenario.add("clock lives", waitForLives);
    scenario.add("open bonus", announceBonus);
}
