#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"

namespace assets {

/// One of the items among which chance decides.
class RandomItemAsset final : public AssetItem {
public:
    RandomItemAsset(IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          itemName_(getFirst("item")),
          chance_(getFirstNumber("chance")) {}

    const std::string& itemName() const { return itemName_; }
    /// A weight: those of a list need not add up to 1.
    double chance() const { return chance_; }

    /// The item's record in the inventory's list.
    template <class Inventory>
    Ref<typename Inventory::Asset> item() const {
        return env().injector().template get<Inventory>()->getAsset(itemName_);
    }

private:
    std::string itemName_;
    double chance_;
};

/// The random items of a record, read over the record's own element.
class RandomItems final : public AssetStorage<RandomItemAsset> {
public:
    RandomItems(IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "RandomItem") {}
};

}  // namespace assets
