#pragma once

#include <string>
#include <utility>

#include "player/model/inventory/inventory_item.h"
#include "screens/view/windows/window_roles.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"
#include "ui/game_powerup_buy_confirm.h"

namespace view::store {

using model::inventory::IInventoryItem;

/// Asks before an item is bought for the price on its button: its large picture, a few words, and
/// the sun behind them. Closes with "success" or "close".
class SpecialBuyWindowConfirmView : public LayoutWindow,
                                    public IWindowWithFlags,
                                    public ISunAnimationWindow {
public:
    using Text = Ref<model::text::ITextItem>;

    SpecialBuyWindowConfirmView(const Ref<ui::game_powerup_buy_confirm>& clip,
                                Ref<IInventoryItem> item, Text description);
    void init() override;

    const Ref<IInventoryItem>& inventoryItem() const { return item_; }

    void destroyWindow() override { destroy(); }
    Ref<ISet> windowFlags() override { return flags_; }
    Container* sunContainer() override { return clip_->sunContainer(); }

protected:
    ui::game_powerup_buy_confirm& clip() const { return *clip_; }

private:
    const Ref<ui::game_powerup_buy_confirm> clip_;
    const Ref<IInventoryItem> item_;
    const Text description_;
    const Ref<ISet> flags_;
};

/// Sells the rest of a wait: a bush that sleeps, a chest that isn't open yet. It shows the time
/// that is left, and closes by itself when there is none.
class BuyWaitWindowView final : public SpecialBuyWindowConfirmView {
public:
    BuyWaitWindowView(Inject in, Ref<IInventoryItem> item, Text description,
                      Ref<model::timers::ITimerView> wait);
    void init() override;

private:
    Ref<model::time::ITime> clock_;
    const Ref<model::timers::ITimerView> wait_;
};

}  // namespace view::store
