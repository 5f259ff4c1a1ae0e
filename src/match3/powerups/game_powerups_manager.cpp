/*
 * Handles bonuses along two paths. One used during play arrives by signal and arms a hammer or
 * shuffles the board. Those to be placed wait in pending_ until checkGameObjectsToCreate finds
 * spare items to replace. In between, takeNextBonus takes a unit out of the inventory and leaves
 * its powerups in current_, which is used up before the next bonus is taken. What finds no cell
 * stays for a later check.
 */
#include "match3/powerups/game_powerups_manager.h"

#include <algorithm>

#include "match3/core/draw.h"
#include "match3/creators/item_replacement.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

void GamePowerupsManager::init() {
    scope_.get<PrestepCompleteGameObjectCreatorManager>().register_(*this);
    scope_.signal<NtfPowerupUsed>().add(this, [this](IGameBonus* bonus) { use(*bonus); });
}

void GamePowerupsManager::onDestroy() {
    // No unit has left the inventory for the entries that are still in pending_.
    if (!pending_.empty()) scope_.signal<NtfPowerupsNotActivated>().dispatch(this);
}

// ---- During the level ----

std::vector<Ref<IGameBonus>> GamePowerupsManager::gamePowerups() const {
    std::vector<Ref<IGameBonus>> hammers;
    for (const Ref<IGameBonus>& each : inventory_) {
        if (each->type() == BonusType::HAMMER || each->type() == BonusType::SUPER_HAMMER) {
            hammers.push_back(each);
        }
    }
    return hammers;
}

void GamePowerupsManager::use(IGameBonus& bonus) {
    switch (powerups(bonus.type()).front()) {
        case PowerupType::HAMMER:
        case PowerupType::SUPER_HAMMER:
            // Arming completes nothing yet; the hammer reports completion itself once it has
            // struck.
            scope_.get<ActivePowerupSelector>().setActiveBonus(&bonus);
            break;
        case PowerupType::TORNADO:
            scope_.field().shuffleGameCells();
            // The tornado needs no cell, so it is finished within this call and completion is
            // announced right after the shuffle.
            scope_.signal<NtfPowerupActivateComplete>().dispatch(&bonus);
            scope_.signal<NtfCheckCompleteGameConditionsRequest>().dispatch();
            break;
        default:  // bombs and blenders come onto the board by themselves
            break;
    }
}

// ---- Onto the board ----

void GamePowerupsManager::addBonuses(const std::vector<Ref<IGameBonus>>& bonuses) {
    for (const Ref<IGameBonus>& each : bonuses) {
        // The first powerup decides for the whole bonus. One that can't be placed is reported and
        // skipped, and the rest are still added.
        const std::string_view first = nameOf(powerups(each->type()).front());
        if (getComponentTypeByID(first)) {
            pending_.push_back(each);
        } else {
            uncaught::report(std::make_exception_ptr(
                Error(format("%s can't be placed on a board", nameOf(each->type())))));
        }
    }
    // Newcomers are sorted together with those still waiting. Equal prices keep their order, so 5,
    // 9, 5 becomes 9 and then the two 5s as they came.
    std::stable_sort(pending_.begin(), pending_.end(),
                     [](const auto& a, const auto& b) { return a->price() > b->price(); });
    checkGameObjectsToCreate();
}

void GamePowerupsManager::checkGameObjectsToCreate() {
    if (current_.empty() && pending_.empty()) return;
    std::vector<GameCell*> cells = cellsWithSpareItems(scope_);
    std::vector<GameComponentCreationParams> placed;
    // Cells are tested first, so no unit is taken when there is no room. With one cell and a bonus
    // of two bombs, the second bomb stays in current_ and costs no further unit later.
    while (!cells.empty() && (!current_.empty() || takeNextBonus())) {
        GameCell& cell = *draw(cells, scope_.random());
        placed.push_back(getCreationParams(cell, nameOf(current_.front())));
        current_ = current_.subspan(1);
    }
    replaceItems(scope_, std::move(placed), DestroyerType::POWERUP_CREATOR, creatorType());
}

/// Takes a unit of the next bonus out of the inventory before any item has to make room for it. One
/// that the inventory doesn't give is passed over.
bool GamePowerupsManager::takeNextBonus() {
    while (!pending_.empty()) {
        const Ref<IGameBonus> bonus = pending_.front();
        // Removed before take() is tried, so a bonus that fails is dropped from the queue and the
        // loop comes to an end.
        pending_.erase(pending_.begin());
        if (!uncaught::guard([&] { bonus->take(); })) continue;
        current_ = powerups(bonus->type());
        scope_.signal<NtfPowerupActivateComplete>().dispatch(bonus.get());
        return true;
    }
    return false;
}

}  // namespace match3
