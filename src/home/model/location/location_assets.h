#pragma once

#include <optional>
#include <string>

#include "datafiles/assets/xml/interval_asset.h"
#include "datafiles/model/rules/rule_assets.h"
#include "player/model/price/prices.h"

namespace model::location {

/// A place of the player's world. Tables, timers and signals know a place by this record's name.
class LocationAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    const std::string displayName = getFirst("displayName");

    // ---- What it takes to get there.

    /// The goal of the story that must be reached.
    const std::optional<std::string> requestGoal = findFirst("requestGoal");
    const Ref<rules::RuleAssetsList> unlockRules =
        make<rules::RuleAssetsList>(*this, element(), "UnlockRule");
    const int unlockPower = getFirstInt("unlockPower");
    /// Only shown; the rules decide.
    const int unlockLevel = getFirstInt("unlockLevel", 1);
    /// Each of these three may be missing.
    const Ref<price::PriceAsset> unlockPrice =
        getFirstAssetItem<price::PriceAsset>("unlockPrice", Ref<price::PriceAsset>());
    const Ref<assets::IntervalAsset> openTimeout =
        getFirstAssetItem<assets::IntervalAsset>("openTimeout", Ref<assets::IntervalAsset>());
    const std::optional<std::string> resetTimerItem = findFirst("resetTimerItem");

    bool free() const { return !unlockPrice && !openTimeout && !resetTimerItem; }

    // ---- What it adds to each won level.

    const int coinsReward = getFirstInt("coinsReward");
    const int additionalCoinsPerStepReward = getFirstInt("additionalCoinsPerStepReward");
};

/// location.xml: the places in the order in which they are opened.
class LocationAssetsList final : public assets::AssetStorage<LocationAsset> {
public:
    LocationAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Location") {}

    /// Null after the last.
    Ref<LocationAsset> getNextLocation(const LocationAsset* location) const {
        const int next = getAssetIndex(location) + 1;
        return next > 0 && next < size() ? list()[static_cast<size_t>(next)] : nullptr;
    }
};

}  // namespace model::location
