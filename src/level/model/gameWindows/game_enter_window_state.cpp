/*
 * Keeps the marks in the local settings, as a boolean under each item's name; a missing key reads
 * as unmarked. The `enter_game` offer says which items `clear` and `selectedPowerups` go through.
 */
#include "level/model/gameWindows/game_enter_window_state.h"

#include "player/model/inventory/inventory_item.h"

namespace model::gameWindows {

std::vector<Ref<offers::OfferItemAsset>> GameEnterWindowState::offered() const {
    return offers_->getOfferAsset(data::Offers::enter_game)->items->list();
}

bool GameEnterWindowState::isActive(const inventory::InventoryItemAsset& item) const {
    return settings_->readBoolDef(item.name(), false);
}

void GameEnterWindowState::setAsActive(const inventory::InventoryItemAsset& item) {
    settings_->writeBool(item.name(), true);
    notifyAll();
}

void GameEnterWindowState::removeFroActive(const inventory::InventoryItemAsset& item) {
    settings_->deleteKey(item.name());
    notifyAll();
}

void GameEnterWindowState::clear() {
    // Observers are notified once per offered item, marked or not.
    for (const auto& each : offered()) removeFroActive(*each->displayItem());
}

notify::GameScreenRequest::Bonuses GameEnterWindowState::selectedPowerups() const {
    notify::GameScreenRequest::Bonuses selected;
    for (const auto& each : offered()) {
        const Ref<inventory::IInventoryItem> item = each->displayItem()->itemInstance();
        const auto bonus = cast<match3::IGameBonus>(item);
        // A mark can outlast the stock: an item whose amount fell to 0 stays marked but isn't
        // selected. Neither is an offered item that is no `IGameBonus`.
        if (bonus && isActive(*item->asset()) && item->amount() > 0) selected.push_back(bonus);
    }
    return selected;
}

}  // namespace model::gameWindows
