#pragma once

#include <vector>

#include "board/notify/game/game_signals.h"
#include "platform/core/injector.h"
#include "rewards/model/offers/offers.h"
#include "services/model/settings/local_settings.h"

namespace model::gameWindows {

/// Which boosters the player has marked for his next level. The marks stay on the device until a
/// level is opened. Tells of each change, without naming a property.
class GameEnterWindowState final : public ObservableObject {
public:
    explicit GameEnterWindowState(Inject in) : settings_(in), offers_(in) {}

    /// What a level can begin with.
    std::vector<Ref<offers::OfferItemAsset>> offered() const;

    bool isActive(const inventory::InventoryItemAsset& item) const;
    void setAsActive(const inventory::InventoryItemAsset& item);
    void removeFroActive(const inventory::InventoryItemAsset& item);
    void clear();

    /// Those that are marked and that the player has.
    notify::GameScreenRequest::Bonuses selectedPowerups() const;

private:
    const Ref<settings::ILocalSettings> settings_;
    const Later<offers::OfferAssetsList> offers_;
};
using IGameEnterWindowState = GameEnterWindowState;

}  // namespace model::gameWindows
