#pragma once

#include <functional>

#include "player/model/inventory/inventory_item.h"

namespace model::store {

/// Buys one of an item that stands for the end of a wait. `end` is called in the step that takes
/// the coins, so that nobody pays and waits all the same. With a `question` the player is asked
/// before.
Ref<inventory::IBuyRequest> buyWait(Injector& injector, const Ref<inventory::IInventoryItem>& item,
                                    std::function<void()> end,
                                    const Ref<text::ITextItem>& question = nullptr);

}  // namespace model::store
