#pragma once

#include "player/model/inventory/inventory_item.h"
#include "player/model/inventoryNotify/inventory_notify.h"
#include "rewards/model/chest/chest.h"
#include "rewards/view/offers/offer_cards.h"
#include "screens/model/display/screen_assets_group.h"
#include "services/model/timers/timer_views.h"
#include "shop/model/store/store.h"
#include "ui/chest_slot_item.h"
#include "utils/binding/binding_converter.h"
#include "utils/binding/binding_group.h"

namespace view::store {

using model::chest::IChestSlot;
using model::inventory::IInventoryItem;

/// A card of the store: whatever can be owned, bought or used. `onSuccess` is called when using it
/// leads the player elsewhere.
class StoreItemView : public offers::OfferItemView {
public:
    explicit StoreItemView(Inject in, std::function<void()> onSuccess = {})
        : OfferItemView(in), onSuccess_(std::move(onSuccess)) {}

    IInventoryItem* inventoryItem() const { return data().object<IInventoryItem>(); }
    void invokeSuccess() const {
        if (onSuccess_) onSuccess_();
    }

private:
    const std::function<void()> onSuccess_;
};

/// Shows what the player can do with the thing on a card, and does it when he taps.
class StoreItemMediator final : public Mediator, public ISubscriptional {
public:
    explicit StoreItemMediator(Inject in);
    void init() override;

    void subscribe(const Value& data) override;
    void unsubscribe(const Value& data) override;

protected:
    void onDestroy() override { card_->unregisterDataSubscribtional(this); }

private:
    void show(const IInventoryItem& item);
    void follow(const Ref<model::timers::ITimerView>& wait);
    void tapped();

    Ref<StoreItemView> card_;
    Ref<model::inventoryExchange::IInventoryExchange> exchange_;
    Ref<model::inventoryNotify::IInventoryNotify> badges_;
    Ref<model::store::NtfItemBuyLockedFailed> locked_;
    Ref<model::display::IScreenAssetsGroup> textures_;
    Ref<model::time::ITime> clock_;
    Slot changes_;
    /// The time that is left until the item opens; null for all that don't have to wait.
    Ref<model::timers::ITimerView> wait_;
    BindingGroup* const waiting_ = hold(make<BindingGroup>());
};

/// The card of something that is counted, as ingredients and keys are: in place of the price it
/// says how many the player has.
class CountedItemView final : public StoreItemView {
public:
    using StoreItemView::StoreItemView;
    void setData(const Value& data) override;

private:
    BindingGroup* const amount_ = hold(make<BindingGroup>());
};

/// The card that adds a slot to the chest.
class ChestSlotAppendItemView final : public StoreItemView {
public:
    using StoreItemView::StoreItemView;
    void init() override;
};

/// A slot of the chest: a tap puts what lies in it back into the home.
class ChestSlotItemView final : public ListRow {
public:
    explicit ChestSlotItemView(Inject in)
        : clip_(ui::chest_slot_item::create(in.injector())), extract_(in), sell_(in) {}
    void init() override;
    void setData(const Value& data) override;

private:
    IChestSlot* slot() const { return data().object<IChestSlot>(); }
    void show(const model::inventory::InventoryItemAsset* item);

    const Ref<ui::chest_slot_item> clip_;
    Ref<model::chest::NtfChestSlotExtractClicked> extract_;
    Ref<model::chest::NtfChestSlotSellClicked> sell_;
    BindingGroup* const bindings_ = hold(make<BindingGroup>());
};

}  // namespace view::store
