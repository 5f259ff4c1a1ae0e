#pragma once

#include <string>
#include <string_view>

#include "datafiles/assets/xml/interval_asset.h"
#include "home/model/location/location_assets.h"
#include "rewards/model/drop/drop_item_assets.h"

namespace model::dropBush {

/// A `Bush` of bushes.xml. It stands on the scene of its location, whose layout has a button of its
/// name.
class BushAsset final : public assets::AssetItem {
public:
    BushAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// What is bought to end a rest at once.
    Ref<inventory::InventoryItemAsset> resetTimerItem() const;
    Ref<location::LocationAsset> location() const;

    const Ref<assets::IntervalAsset> restInterval;
    /// It is locked until these hold.
    const Ref<rules::RuleAssetsList> rules;

private:
    const std::string resetTimerItem_;
    const std::string location_;
};

class BushAssetsList final : public assets::AssetStorage<BushAsset> {
public:
    BushAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Bush") {}
};

/// What falls out of them; `targetName` is the name of a bush.
class BushDropAssetsList final : public drop::DropItemAssetsList {
public:
    BushDropAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : DropItemAssetsList(container, document, "BushDrop") {}
};

}  // namespace model::dropBush
