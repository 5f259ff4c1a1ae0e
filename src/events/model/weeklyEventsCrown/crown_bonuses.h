#pragma once

#include <string>

#include "board/screen/moves_counter.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "player/model/inventory/abstract_inventory_item.h"
#include "utils/async/async_result.h"

// What the crowns bring to the start of a level. Each of these is an item of inventory.xml that
// nobody ever holds: it takes effect at once.

namespace model::weeklyEventsCrown {

using match3::IGamePowerupsManager;
using match3::IGameStepsCounter;
using view::games::GameStepsMediator;

class ICrownBonus : public virtual Object {
public:
    /// Succeeds once the level has it.
    virtual Ref<IAsyncResult> activate(IGameStepsCounter& gameSteps,
                                       IGamePowerupsManager& gamePowerupsManager,
                                       GameStepsMediator& gameStepsView) = 0;
};

/// "crown_bonus_item": puts a booster, its `item`, onto the board.
class CrownBonusItemAsset final : public inventory::InventoryItemAsset, public ICrownBonus {
public:
    static constexpr const char* PROVIDER = "crown_bonus_item";

    CrownBonusItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element), item_(getFirst("item")) {}

    Ref<IAsyncResult> activate(IGameStepsCounter&, IGamePowerupsManager& gamePowerupsManager,
                               GameStepsMediator&) override;

private:
    const std::string item_;
};

/// "crown_bonus_moves": adds `moves`, which the counter shows one after another.
class CrownBonusMovesAsset final : public inventory::InventoryItemAsset, public ICrownBonus {
public:
    static constexpr const char* PROVIDER = "crown_bonus_moves";

    CrownBonusMovesAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element), moves_(getFirstInt("moves")) {}

    Ref<IAsyncResult> activate(IGameStepsCounter& gameSteps, IGamePowerupsManager&,
                               GameStepsMediator& gameStepsView) override;

private:
    const int moves_;
};

using CrownBonusItemFactory =
    inventory::InventoryItemFactory<inventory::VirtualInventoryItem, CrownBonusItemAsset>;
using CrownBonusMovesFactory =
    inventory::InventoryItemFactory<inventory::VirtualInventoryItem, CrownBonusMovesAsset>;

/// Which bonuses go with how many crowns.
class CrownBonusSet final : public virtual Object {
public:
    explicit CrownBonusSet(Inject in) : items_(in) {}

    /// Gives all bonuses of so many crowns at once. Succeeds when the last one has arrived.
    Ref<IAsyncResult> getBonus(int crowns, IGameStepsCounter& gameSteps,
                               IGamePowerupsManager& gamePowerupsManager,
                               GameStepsMediator& gameStepsView);

private:
    Ref<inventory::InventoryItemAssetsList> items_;
};
using ICrownBonusSet = CrownBonusSet;

}  // namespace model::weeklyEventsCrown
