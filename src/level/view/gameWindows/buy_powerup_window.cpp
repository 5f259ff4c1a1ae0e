#include "level/view/gameWindows/buy_powerup_window.h"

#include "player/model/inventory/inventory_items.h"
#include "shop/view/store/special_buy_window.h"
#include "utils/trigger/on_triggered.h"

namespace view::gameWindows {
namespace {

class BuyPowerupWindowView final : public store::SpecialBuyWindowConfirmView {
public:
    using SpecialBuyWindowConfirmView::SpecialBuyWindowConfirmView;

    void init() override {
        SpecialBuyWindowConfirmView::init();
        // Boosters that are sold singly mustn't promise three.
        clip().plus3Image()->setVisible(inventoryItem()->asset()->provider() ==
                                        model::inventory::PowerupPackInventoryItem::PROVIDER);
    }
};

}  // namespace

Ref<IWindow> ShowPowerupBuyConfirmWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return make<BuyPowerupWindowView>(ui::game_powerup_buy_confirm::create(injector()),
                                      purchase().item, purchase().description);
}

void ShowPowerupBuyConfirmWindow::onWindowShow(IWindow& window) {
    // In the start window that follows a lost level it is over already.
    if (status_->isGameCompleted()->triggerValue()) return;
    onTriggered(&window, status_->isGameCompleted(), [&window] { window.close(); });
}

}  // namespace view::gameWindows
