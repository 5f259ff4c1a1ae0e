/*
 * Implements timed chests, golden chests and keys as inventory items. A timed chest is kept until
 * its timer ends or the rest of the wait is bought, and opening it takes the item and applies its
 * drops in one transaction. A golden chest applies its drops as soon as it is given. Both then
 * send NtfChestOpened. Keys have no count of their own but read the profile's coins, and where
 * keys can't be bought or are too few, a lesson takes the place of the confirm window.
 */
#include "rewards/model/chests/chests.h"

#include "level/view/gameWindows/buy_powerup_window.h"
#include "player/model/inventory/inventory_contexts.h"
#include "player/model/inventoryExchange/buy_confirm_window.h"
#include "player/model/profile/profile.h"
#include "rewards/model/chests/chest_opened.h"
#include "rewards/model/chests/chest_tutorials.h"
#include "services/model/dataStorage/data_storage.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/special_buy_window.h"
#include "utils/date/interval_units.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace model::chests {
namespace {

using view::gameWindows::ShowPowerupBuyConfirmWindow;

/// "3 hour", in milliseconds.
double durationOf(const InventoryItemAsset& item, const std::string& key) {
    const std::string text = item.config().firs(key);
    const size_t space = text.find(' ');
    // An empty text has no space either, so a missing duration stops the construction of the item.
    if (space == std::string::npos) throw Error(format("%s is no duration", text));
    // In "3 hour" the space is at index 1: "3" is the count and "hour" the unit, which makes
    // 10,800,000.
    return IntervalUnits::parse(text.substr(space + 1))->toMS(Value(text.substr(0, space)).toInt());
}

/// Sells the rest of the wait for the chest.
class ShowTimedChestItemBuyConfirmWindow final
    : public inventoryExchange::ShowInventoryItemBuyConfirmWindowAbstract {
public:
    ShowTimedChestItemBuyConfirmWindow(Inject in, const inventoryExchange::Purchase& purchase)
        : ShowInventoryItemBuyConfirmWindowAbstract(in, purchase) {}

protected:
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override {
        // The window gets the live timer of the chest, so the purchased item must be a timed
        // chest; only TimedChestItem asks for this window.
        const auto chest = cast<ITimedChestInventoryItem>(purchase().item);
        return injector().create<view::store::BuyWaitWindowView>(
            purchase().item, purchase().description, chest->openTimeout());
    }
};

/// Tells where keys come from, instead of a purchase.
Ref<IBuyRequest> explainKeys(Injector& injector) {
    // Runs the lesson directly and returns its request, which carries CANCEL, so the purchase
    // doesn't go on.
    const auto lesson = injector.create<ShowChestKeysTutorialWindow>();
    lesson->execute();
    return lesson->getBuyRequest();
}

}  // namespace

// ---- The timed chest.

TimedChestItem::TimedChestItem(Inject in, const Ref<InventoryItemAsset>& asset)
    : InventoryItem(in, asset),
      timeoutMs_(durationOf(*asset, "timeout")),
      wait_(in.get<timers::ITimers>()->getTimer(asset->name())) {}

// The count is ignored, since one chest is the most a player holds. The result tells whether
// anything changed: a chest was added, or a wait was ended.
bool TimedChestItem::give(int, const EventContext& context) {
    if (amount() == 0) {
        if (!InventoryItem::give(1, context)) return false;
        // Started only once the chest has really been added; a refused one leaves the timer alone.
        wait_->restart(timeoutMs_, IntervalUnits::MS);
        return true;
    }
    // While the player has a timed chest, a purchase of another one buys the rest of its wait.
    const bool bought = context && cast<inventory::BuyInventoryItemContext>(context) &&
                        context->args()->get("item") == asset()->name();
    // A second chest that was won rather than bought is refused and doesn't shorten the wait. Nor
    // is there anything to buy once the wait is over.
    if (!bought || !wait_->isRunning()) return false;
    // The amount stays at 1. The chest isn't opened here but in useItem, whose handler finds the
    // timer stopped.
    wait_->complete();
    return true;
}

void TimedChestItem::useItem() {
    if (amount() == 0) return;
    if (!wait_->isRunning()) return open();
    buy(*injector().get<inventoryExchange::IInventoryExchange>(), 1)
        ->handle(this, [this](inventoryExchange::IPurchaseResult& result) {
            // Success alone isn't enough: the chest opens only if the purchase has really ended
            // the wait.
            if (result.success() && !wait_->isRunning()) open();
        });
}

void TimedChestItem::open() {
    const auto together = storage().beginTransaction(this);
    // Releases the transaction on every way out, also when a drop throws.
    const Finally save([&] { together->release(); });
    // Calls the base class by name, because this class's own take refuses everything.
    InventoryItem::take(1, make<inventory::UseInventoryItemContext>(*asset()));
    injector().get<TimedChestDropAssetsList>()->applyDrop(make<TimedChestDropRequestGroup>(),
                                                          asset()->name(), social::Owner::MY,
                                                          *injector().get<drop::IDrop>());
    injector().get<NtfChestOpened>()->call();
}

Ref<IBuyRequest> TimedChestItem::showBuyConfirm(const Purchase& purchase) {
    return ask<ShowTimedChestItemBuyConfirmWindow>(purchase);
}

// ---- The golden chest.

bool GoldenChestItem::give(int count, const EventContext& context) {
    if (!VirtualInventoryItem::give(count, context)) return false;
    const auto drops = injector().get<GoldenChestDropAssetsList>();
    // Each chest rolls for itself, but the notice is sent once: three chests make three drops and
    // one notice.
    for (int opened = 0; opened < count; ++opened) {
        drops->applyDrop(make<GoldenChestDropRequestGroup>(), asset()->name(), social::Owner::MY,
                         *injector().get<drop::IDrop>());
    }
    injector().get<NtfChestOpened>()->call();
    return true;
}

Ref<IBuyRequest> GoldenChestItem::showBuyConfirm(const Purchase& purchase) {
    const price::IPrice& price = *asset()->price();
    const auto& keys = injector().get<profile::IProfile>()->coins(price.currency());
    // Asks the profile for the currency of the price. The purchase is confirmed only if the keys
    // suffice; otherwise the lesson is shown and the purchase cancelled.
    if (keys->canTake(price.amount())) return ask<ShowPowerupBuyConfirmWindow>(purchase);
    return explainKeys(injector());
}

// ---- Keys.

KeyItem::KeyItem(Inject in, const Ref<InventoryItemAsset>& asset, profile::Currency* currency)
    : VirtualInventoryItem(in, asset), keys_(in.get<profile::IProfile>()->coins(currency)) {}

void KeyItem::init() {
    VirtualInventoryItem::init();
    keys_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            // The count lives in the coins, so their change is passed on as the item's own;
            // otherwise listeners of the item would miss it.
            if (property == "amount") notify("amount", amount());
        });
}

int KeyItem::amount() const {
    return keys_->amount();
}

// The price decides this, not the class of the key.
Ref<IBuyRequest> KeyItem::showBuyConfirm(const Purchase& purchase) {
    // Silver keys aren't for sale.
    if (!asset()->price()->sellable()) return explainKeys(injector());
    return ask<view::store::ShowInventoryItemBuyConfirmWindow>(purchase);
}

}  // namespace model::chests
