#pragma once

#include "player/model/inventoryExchange/buy_confirm_window.h"

namespace view::gameWindows {

/// Asks before boosters are bought: shows them in the sun, with their price on the button.
class ShowPowerupBuyConfirmWindow final
    : public model::inventoryExchange::ShowInventoryItemBuyConfirmWindowAbstract {
public:
    ShowPowerupBuyConfirmWindow(Inject in, model::inventoryExchange::Purchase purchase)
        : ShowInventoryItemBuyConfirmWindowAbstract(in, std::move(purchase)) {}

protected:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
};

}  // namespace view::gameWindows
