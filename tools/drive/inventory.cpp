#include "inventory.h"

#include "game.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "utils/text/format.h"

namespace {

Ref<model::inventory::IInventoryItem> readItem(Scenario& scenario, std::istream& arguments) {
    const auto items = injectorOf(scenario).get<model::inventory::InventoryItemAssetsList>();
    return items->getInventoryAsset(Scenario::readWord(arguments))->itemInstance();
}

void buyItem(Scenario& scenario, std::istream& arguments) {
    const auto exchange = injectorOf(scenario).get<model::inventoryExchange::IInventoryExchange>();
    readItem(scenario, arguments)->buy(*exchange, 1);
}

void useItem(Scenario& scenario, std::istream& arguments) {
    readItem(scenario, arguments)->useItem();
}

void expectOwned(Scenario& scenario, std::istream& arguments) {
    const int owned = readItem(scenario, arguments)->amount();
    if (owned != int(Scenario::readNumber(arguments))) {
        throw Error(utils::format("The player has %d", owned));
    }
}

}  // namespace

void addInventoryCommands(Scenario& scenario) {
    scenario.add("buy", buyItem);
    scenario.add("use", useItem);
    scenario.add("expect owned", expectOwned);
}
