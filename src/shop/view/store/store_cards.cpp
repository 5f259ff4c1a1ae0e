/*
 * Draws the cards of the store and of the chest's slots, and turns taps on them into buying,
 * using, extracting or selling. Cards are reused for other data, so what was bound to the old item
 * is released before or while the new one is set. For goods, subscribe() fills in what stays fixed
 * for an item, and show() redraws what can change; the item's signal, its timer and taps all lead
 * back to show(). Chest slots don't use that mediator: they bind to the slot's content and call a
 * notification when tapped.
 */
#include "shop/view/store/store_cards.h"

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "rewards/model/chests/chests.h"

namespace view::store {

using model::chests::ITimedChestInventoryItem;
using model::inventory::InventoryCategory;
using model::inventory::InventoryItemAsset;

// ---- Goods.

StoreItemMediator::StoreItemMediator(Inject in)
    : card_(in), exchange_(in), badges_(in), locked_(in), textures_(in), clock_(in) {}

void StoreItemMediator::init() {
    card_->clipBinding().offer_button()->clicked.add(this, [this] { tapped(); });
    card_->registerDataSubscribtional(this);
}

// Data that is no inventory item leaves the card as it was.
void StoreItemMediator::subscribe(const Value& data) {
    const Ref<IInventoryItem> item = data.object<IInventoryItem>();
    if (!item) return;
    ui::offer_item& clip = card_->clipBinding();
    const InventoryItemAsset& asset = *item->asset();
    clip.product_icon()->setSource(asset.imageSource());
    clip.price()->setPriceValue(asset.price());
    clip.lock_text()->setTextEnv(item->asset());
    const std::string marker = asset.markerIcon();
    clip.infoIcon()->setVisible(!marker.empty());
    if (!marker.empty()) clip.infoIcon()->setTexture(textures_->getTexture(marker));
    // The callback keeps a plain pointer to the item, so unsubscribe() has to remove it before the
    // card serves another.
    changes_ = item->propertyChangedSignal().add(this, [this, item = item.get()] { show(*item); });
    // Must come before show(), which reads wait_ to decide between the timer and the use icon.
    if (const auto* chest = data.object<ITimedChestInventoryItem>()) follow(chest->openTimeout());
    show(*item);
}

void StoreItemMediator::follow(const Ref<model::timers::ITimerView>& wait) {
    wait_ = wait;
    card_->clipBinding().time_lock_text()->setLocalizableText(
        make<model::timers::TimerText>(clock_, wait, toHHMMorMMSS));
    // When the timer starts or stops, the panel and the use icon have to change though the item
    // itself reports nothing.
    waiting_->connect([this] { show(*card_->inventoryItem()); }).to(wait, "isRunning");
}

void StoreItemMediator::unsubscribe(const Value&) {
    changes_.remove();
    waiting_->release();
    // Without this the next item on the card would be taken for one that waits.
    wait_ = nullptr;
    card_->clipBinding().time_lock_text()->setLocalizableText(nullptr);
}

void StoreItemMediator::show(const IInventoryItem& item) {
    ui::offer_item& clip = card_->clipBinding();
    const bool here = item.isRightLocation();
    clip.notify_icon()->setVisible(badges_->isMarker(*item.asset()));
    const bool waits = wait_ && wait_->isRunning();
    clip.time_lock_panel()->setVisible(waits);
    // A counted card shows its amount, and then the price stays hidden even if the item can be
    // bought.
    clip.price()->setVisible(item.canBuy() && !clip.amount()->visible());
    clip.lock_panel()->setVisible(item.locked());
    // Take a usable item that belongs to another location. Not in use, it gets a faint use icon;
    // in use, that icon goes and a faint used icon takes its place. At the right location both may
    // show, at full strength.
    clip.use_icon()->setVisible(item.canUsed() && !waits && (here || !item.isUsed()));
    clip.used_icon()->setVisible(item.isUsed() && (here || item.canUsed()));
    for (DisplayObject* each : {clip.use_icon(), clip.used_icon()}) each->setAlpha(here ? 1 : 0.3);
}

void StoreItemMediator::tapped() {
    const Ref<IInventoryItem> item = card_->inventoryItem();
    if (!item) return;
    // A locked item only raises the notice: it is neither marked as viewed nor bought.
    if (item->locked()) return locked_->call(*item);
    badges_->inventoryItemViewed(*item->asset());
    // Redraws at once, so that the badge reflects the viewing just recorded.
    show(*item);
    // Buying comes before using: an item that allows both is bought by this tap, and onSuccess
    // isn't called.
    if (item->canBuy()) {
        item->buy(*exchange_, 1);
    } else if (item->canUsed()) {
        item->useItem();
        card_->invokeSuccess();
    }
}

void CountedItemView::setData(const Value& data) {
    // Otherwise the previous item's count could still write into this card.
    amount_->release();
    StoreItemView::setData(data);
    // show() looks at this visibility, so it also keeps later updates from bringing the price
    // back.
    clipBinding().amount()->setVisible(inventoryItem() != nullptr);
    if (!inventoryItem()) return;
    clipBinding().price()->setVisible(false);
    amount_->connect(clipBinding().amountValue(), &assets::ITextField::setText)
        .withConverter(BindingConverter::STRING)
        .to(Ref(inventoryItem()), "amount");
}

void ChestSlotAppendItemView::init() {
    StoreItemView::init();
    clipBinding().decor()->setVisible(false);
}

// ---- The chest's slots.

void ChestSlotItemView::init() {
    ListRow::init();
    addChild(clip_->clip());
    // show() never touches these three, so hiding them once is enough.
    for (DisplayObject* each : std::initializer_list<DisplayObject*>{
             clip_->price(), clip_->used_icon(), clip_->notify_icon()}) {
        each->setVisible(false);
    }
    // The slot is looked up at the time of the tap, so one handler serves whatever slot the row
    // holds by then. An empty slot ignores the tap.
    clip_->offer_button()->clicked.add(this, [this] {
        if (slot() && slot()->itemClass()) extract_->call(*slot());
    });
    clip_->sell_button()->clicked.add(this, [this] {
        if (slot() && slot()->itemClass()) sell_->call(*slot());
    });
    show(nullptr);
}

void ChestSlotItemView::setData(const Value& data) {
    bindings_->release();
    ListRow::setData(data);
    if (!slot()) return show(nullptr);
    // The slot can be filled or emptied while it is on the screen, and the card follows.
    bindings_->connect([this](const Ref<InventoryItemAsset>& item) { show(item.get()); })
        .to(Ref(slot()), "itemClass");
}

void ChestSlotItemView::show(const InventoryItemAsset* item) {
    clip_->product_icon()->setSource(item ? item->imageSource() : std::string());
    clip_->use_icon()->setVisible(item != nullptr);
    // The null test comes first, as an empty slot has no price to ask. Premium things can't be
    // sold even if their price allows it.
    clip_->sell_button()->setVisible(item && item->price()->sellable() &&
                                     item->category() != InventoryCategory::PREMIUM);
}

}  // namespace view::store
