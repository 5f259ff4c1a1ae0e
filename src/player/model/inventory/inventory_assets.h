#pragma once

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "match3/powerups/bonus_type.h"

namespace model::inventory {

/// An `inventoryItem` of inventory.xml that is a booster.
class GameBonusInventoryItemAsset final : public assets::AssetItem {
public:
    GameBonusInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          bonusType(match3::parse<match3::BonusType>(getFirst("type"))),
          unlockLevel(getFirstInt("unlockLevel", 0)),
          price(getFirstInt("price", 0)),
          stock(Value(getDictionary("Config", "name")["stock"]).toInt()) {}

    const match3::BonusType bonusType;
    /// The player's level from which it can be used.
    const int unlockLevel;
    const int price;
    /// So many are given to each player, once.
    const int stock;
};

class InventoryItemAssetsList final : public assets::AssetStorage<GameBonusInventoryItemAsset> {
public:
    InventoryItemAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "inventoryItem") {}
};

}  // namespace model::inventory
