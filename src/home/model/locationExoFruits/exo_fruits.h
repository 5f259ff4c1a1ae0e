#pragma once

#include "player/model/inventory/inventory_item_asset.h"

namespace model::locationExoFruits {

/// The fruit tree of a place.
class ILocationExoFruits : public virtual Object {
public:
    virtual int fruitsCount() const = 0;
};

class IExoFruitsFacade : public virtual Object {
public:
    /// Null for food that grows on no tree.
    virtual Ref<ILocationExoFruits> getFruitsLocations(
        const inventory::InventoryItemAsset& food) = 0;
};

}  // namespace model::locationExoFruits
