#include "home.h"

#include "game.h"
#include "home/model/location/current_location.h"

namespace {

/// Opens it, with what its price and its waiting time would have opened, and goes there.
void openPlace(Scenario& scenario, std::istream& name) {
    Injector& game = injectorOf(scenario);
    const auto world = game.get<model::location::ICurrentLocation>();
    const auto place = game.get<model::location::LocationAssetsList>()->getAsset(
        "world_1_location_" + Scenario::readWord(name));
    const auto status = world->getStatus(place);
    status->unlock();
    status->open();
    world->setLocation(place);
}

}  // namespace

void addHomeCommands(Scenario& scenario) {
    scenario.add("open place", openPlace);
}
