#pragma once

#include <functional>

#include "player/model/inventory/inventory_item.h"
#include "services/model/timers/timer.h"

namespace model::store {

/// Buys one of an item that stands for the end of a wait. `end` is called in the step that takes
/// the coins, so that nobody pays and waits all the same. Who is still in the bank or at the
/// `question`, which is put to the player before, when the wait ends by itself pays nothing.
Ref<inventory::IBuyRequest> buyWait(Injector& injector, const Ref<inventory::IInventoryItem>& item,
                                    const Ref<timers::ITimerView>& wait, std::function<void()> end,
                                    const Ref<text::ITextItem>& question = nullptr);

}  // namespace model::store
