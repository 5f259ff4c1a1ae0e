#pragma once

#include "player/model/inventoryExchange/buy_confirm_window.h"
#include "rewards/model/chest/chest.h"
#include "screens/view/windows/confirm_window.h"
#include "screens/view/windows/window_roles.h"
#include "ui/window_sell_confirm.h"
#include "ui/window_store_confirm.h"

namespace view::store {

/// What the player is about to buy, how many, and for how much. Decor shows its power.
class BuyConfirmWindowView final : public ConfirmWindowView, public IWindowWithFlags {
public:
    BuyConfirmWindowView(Injector& injector, const Ref<ui::window_store_confirm>& clip,
                         model::inventoryExchange::Purchase purchase);
    void init() override;

    Ref<ISet> windowFlags() override { return flags_; }

private:
    Injector& injector_;
    const Ref<ui::window_store_confirm> clip_;
    const model::inventoryExchange::Purchase purchase_;
    const Ref<ISet> flags_;
};

/// Asks before decor, keys and other things of the store are bought.
class ShowInventoryItemBuyConfirmWindow final
    : public model::inventoryExchange::ShowInventoryItemBuyConfirmWindowAbstract {
public:
    ShowInventoryItemBuyConfirmWindow(Inject in, model::inventoryExchange::Purchase purchase)
        : ShowInventoryItemBuyConfirmWindowAbstract(in, std::move(purchase)) {}

protected:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
};

/// What the player gets for the decor that lies in a slot of the chest.
class SellChestItemConfirmWindowView final : public ConfirmWindowView, public IWindowWithFlags {
public:
    SellChestItemConfirmWindowView(Injector& injector, const Ref<ui::window_sell_confirm>& clip,
                                   Ref<model::inventory::InventoryItemAsset> item,
                                   const Ref<model::price::IPrice>& price);
    void init() override;

    Ref<ISet> windowFlags() override { return flags_; }

private:
    Injector& injector_;
    const Ref<ui::window_sell_confirm> clip_;
    const Ref<model::inventory::InventoryItemAsset> item_;
    const Ref<model::price::IPrice> price_;
    const Ref<ISet> flags_;
};

/// Sells what lies in a slot, if the player agrees: for four fifths of its price.
class ShowSellChestItemConfirmWindow final : public controller::ShowConfirmWindow {
public:
    static constexpr double SHARE = 0.8;

    explicit ShowSellChestItemConfirmWindow(Inject in);

protected:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    void onWindowResult(const Value& result) override;

private:
    const Ref<model::chest::IChestSlot> slot_;
    const Ref<model::inventory::InventoryItemAsset> item_;
    const Ref<model::price::IPrice> price_;
};

}  // namespace view::store
