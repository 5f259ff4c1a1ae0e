#pragma once

#include "board/model/gameStatus/game_status.h"
#include "player/model/inventoryExchange/buy_confirm_window.h"

namespace view::gameWindows {

/// Asks before boosters are bought: shows them in the sun, with their price on the button. In a
/// level it closes when that is over.
class ShowPowerupBuyConfirmWindow final
    : public model::inventoryExchange::ShowInventoryItemBuyConfirmWindowAbstract {
public:
    ShowPowerupBuyConfirmWindow(Inject in, model::inventoryExchange::Purchase purchase)
        : ShowInventoryItemBuyConfirmWindowAbstract(in, std::move(purchase)), status_(in) {}

protected:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    void onWindowShow(IWindow& window) override;

private:
    Ref<model::gameStatus::IGameStatus> status_;
};

}  // namespace view::gameWindows
