/*
 * Starts a test server for a scenario, points the game to it through environment variables, and
 * compares or changes the saved tables. The server has to be started before the saved data can be
 * compared with it.
 */
#include "server.h"

#include <cstdlib>
#include <memory>

#include "game.h"
#include "server/test_server.h"
#include "services/model/dataStorage/data_storage.h"

namespace {

model::dataStorage::DataProxy& tablesOf(Scenario& scenario) {
    return injectorOf(scenario).get<model::dataStorage::IDataStorage>()->proxy();
}

void setSavedCoins(Scenario& scenario, std::istream& arguments) {
    using model::dataStorage::UserCoinsRecord;
    const std::string currency = Scenario::readWord(arguments);
    auto row = tablesOf(scenario).selectFirst<UserCoinsRecord>(
        [&](const UserCoinsRecord& each) { return each.currency == currency; });
    // A currency without a row gets one at 0, which the next line overwrites with the number
    // given.
    if (!row) row = tablesOf(scenario).insert<UserCoinsRecord>(currency, 0);
    row->amount = static_cast<int>(Scenario::readNumber(arguments));
}

}  // namespace

void addServerCommands(Scenario& scenario) {
    // Both commands share this slot, so "expect saved" sees a server that is made later, and a
    // second "server" replaces the first.
    const auto server = std::make_shared<Ref<TestServer>>();
    scenario.add("server", [server](Scenario&, std::istream& arguments) {
        *server = make<TestServer>();
        (*server)->country = Scenario::readWord(arguments);
        const std::string address = (*server)->listen();
        setenv("POMKI_GAME_SERVER", address.c_str(), 1);
        setenv("POMKI_GEOLOCATION", (address + "/geo").c_str(), 1);
        setenv("POMKI_PRIVACY_POLICY", (address + "/privacy").c_str(), 1);
    });
    scenario.add("expect saved", [server](Scenario& game, std::istream&) {
        if (!*server) throw Error("there is no server");
        // An empty difference means that both agree; otherwise its text becomes the error.
        const std::string difference = (*server)->differenceTo(tablesOf(game));
        if (!difference.empty()) throw Error(difference);
    });
    scenario.add("device", [](Scenario& game, std::istream& arguments) {
        startOnDevice(game, Scenario::readWord(arguments));
    });
    scenario.add("saved coins", setSavedCoins);
}
