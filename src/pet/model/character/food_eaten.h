#pragma once

#include "player/model/inventory/inventory_item_asset.h"

namespace model::character {

/// The pet has eaten this.
class NtfFoodEaten final : public Notice<inventory::FoodInventoryItemAsset&> {};

}  // namespace model::character
