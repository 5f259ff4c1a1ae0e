#include "level/view/gameWindows/buy_powerup_window.h"

#include "player/model/inventory/inventory_items.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/profile/profile_progress_view.h"
#include "screens/view/windows/window_roles.h"
#include "ui/game_powerup_buy_confirm.h"

namespace view::gameWindows {
namespace {

class BuyPowerupWindowView final : public LayoutWindow,
                                   public IWindowWithFlags,
                                   public ISunAnimationWindow {
public:
    BuyPowerupWindowView(const Ref<ui::game_powerup_buy_confirm>& clip,
                         model::inventoryExchange::Purchase purchase)
        : LayoutWindow(clip), clip_(clip), purchase_(std::move(purchase)) {}

    void init() override {
        const model::inventory::InventoryItemAsset& item = *purchase_.item->asset();
        clip_->title()->setLocalizableText(item.title());
        clip_->description()->setLocalizableText(purchase_.description);
        clip_->timingDescriptionContainer()->setVisible(false);
        hold(item.qualityImage()->display(clip_->itemImage()))->withBounds();
        // Boosters that are sold singly mustn't promise three.
        clip_->plus3Image()->setVisible(item.provider() ==
                                        model::inventory::PowerupPackInventoryItem::PROVIDER);
        clip_->button_confirm()->setVisible(false);
        clip_->button_confirm_special()->setPrice(item.price());
        clip_->button_confirm_special()->clicked.add(this,
                                                     CloseWindowWith(*this, WindowResult::SUCCESS));
        clip_->button_close()->clicked.add(this, CloseWindowWith(*this, WindowResult::CLOSE));
    }

    void destroyWindow() override { destroy(); }
    Ref<ISet> windowFlags() override { return flags_; }
    Container* sunContainer() override { return clip_->sunContainer(); }

private:
    const Ref<ui::game_powerup_buy_confirm> clip_;
    const model::inventoryExchange::Purchase purchase_;
    const Ref<ISet> flags_ = make<Set>(classOf<IProfileProgressView>());
};

}  // namespace

Ref<IWindow> ShowPowerupBuyConfirmWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return make<BuyPowerupWindowView>(ui::game_powerup_buy_confirm::create(injector()), purchase());
}

}  // namespace view::gameWindows
