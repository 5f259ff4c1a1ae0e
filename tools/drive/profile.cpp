#include "profile.h"

#include "datafiles/model/script/script_context.h"
#include "game.h"
#include "platform/core/time.h"
#include "player/model/profile/profile.h"

namespace {

Ref<model::journal::IEventContext> scenarioContext() {
    return make<model::journal::IEventContext>("scenario");
}

void runScriptCall(Scenario& scenario, std::istream& arguments) {
    std::string xml = "<Script on='use'><Command call='" + Scenario::readWord(arguments) + "'>";
    for (std::string each; arguments >> each;) xml += "<Arg>" + each + "</Arg>";
    Injector& game = injectorOf(scenario);
    const auto script = game.get<assets::AssetEnvironmentRoot>()->read<model::script::ScriptAsset>(
        scenario.path(), *XmlElement::parse(xml + "</Command></Script>"));
    game.get<model::script::IScriptContext>()->execute(script, scenarioContext());
}

void moveDeviceClock(Scenario&, std::istream& arguments) {
    auto& time = dynamic_cast<VirtualTime&>(TimeSource::current());
    time.setUtcMs(time.utcMs() + Scenario::readNumber(arguments) * 60'000);
}

}  // namespace

void addProfileCommands(Scenario& scenario) {
    scenario.add("script", runScriptCall);
    scenario.add("clock", moveDeviceClock);
}
