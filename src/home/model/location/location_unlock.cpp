/*
 * Handles a request to unlock a place: it takes the price, starts the wait, and then offers to buy
 * the rest of that wait. Guards choose the command by the state of the place, so one signal serves
 * both locked and waiting places. A successful unlocking raises NtfLocationUnlocked, which brings
 * up the offer without a second request. Failures travel as an operation with a result, and
 * HelpWithCurrency answers those about missing currency with a window.
 */
#include "home/model/location/location_unlock.h"

#include "home/model/location/current_location.h"
#include "home/model/location/location_windows.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/profile/coins_are_short.h"
#include "player/model/profile/profile.h"
#include "screens/controller/show_confirm_window.h"
#include "screens/view/application/notify.h"
#include "services/model/dataStorage/data_storage.h"
#include "shop/model/store/buy_wait.h"
#include "shop/view/store/special_buy_window.h"

namespace model::location {
namespace {

/// What the commands and guards for one place share.
class OfLocation {
protected:
    explicit OfLocation(Inject in) : location_(in), world_(in), failure_(in) {}

    // Asked anew at each call, so a command that has waited for the player sees the present state
    // and not the one it began with.
    ILocationStatus& status() const { return *world_->getStatus(location_); }
    void fail(LocationPurchaseResult* result) const {
        failure_->call(make<LocationUnlockOpenOperation>(location_, result));
    }

    const Ref<LocationAsset> location_;
    const Ref<ICurrentLocation> world_;

private:
    const Ref<NtfLocationUnlockOpenFailure> failure_;
};

class IsLocationNotUnlocked final : public Guard, OfLocation {
public:
    explicit IsLocationNotUnlocked(Inject in) : OfLocation(in) {}
    bool approve() override { return !status().unlocked(); }
};

/// Approves when a place is unlocked, and the rest of its wait can be bought.
class IsLocationOnItsWay final : public Guard, OfLocation {
public:
    explicit IsLocationOnItsWay(Inject in) : OfLocation(in) {}
    // An opened place still counts as unlocked here; onWindowResult() checks for that before
    // anything is bought.
    bool approve() override { return status().unlocked() && location_->resetTimerItem(); }
};

class UnlockLocation final : public Command, OfLocation {
public:
    explicit UnlockLocation(Inject in) : OfLocation(in), profile_(in), storage_(in) {}

    void execute() override {
        // The price and the place are saved as one step.
        const Ref<ISuspended> transaction = storage_->beginTransaction(this);
        // Releases the transaction on each way out, including the early return when the coins do
        // not suffice. Listeners called by unlock() or fail() still run inside it.
        const Finally saved([transaction] { transaction->release(); });
        // A place without a price skips this block and is unlocked for nothing.
        if (const Ref<price::PriceAsset>& price = location_->unlockPrice) {
            const Ref<profile::ICoins>& coins = profile_->coins(price->currency());
            // Checked before anything is taken: on a refusal the coins stay untouched, the place
            // stays locked, and only the failure is reported.
            if (!coins->canTake(price->amount())) {
                return fail(LocationPurchaseResult::NOT_ENOUGH_COMMON_CURRENCY);
            }
            coins->take(price->amount(), make<UnlockLocationEventContext>(*location_));
        }
        status().unlock();
    }

private:
    Ref<profile::IProfile> profile_;
    Ref<dataStorage::DataStorage> storage_;
};

/// Offers to open a place at once, for what the rest of its time costs, and takes the player there.
class ShowBuyLocationOpenWindow final : public controller::ShowConfirmWindow, OfLocation {
public:
    explicit ShowBuyLocationOpenWindow(Inject in)
        : ShowConfirmWindow(in), OfLocation(in), home_(in) {}

protected:
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override {
        const Ref<inventory::InventoryItemAsset> item = location_->resetTimerItem();
        // The window receives the live timer of the place, not a fixed number of minutes.
        return injector().create<view::store::BuyWaitWindowView>(
            item->itemInstance(), item->description(), status().openTimeout());
    }

    void onWindowResult(const Value& result) override {
        if (result != view::WindowResult::SUCCESS) return;
        // The wait may have run out while the window was open; then there is nothing left to sell,
        // and the item is not bought.
        if (status().opened()) return fail(LocationPurchaseResult::LOCATION_IS_OPENED);
        store::buyWait(injector(), location_->resetTimerItem()->itemInstance(),
                       status().openTimeout(), [self = Ref(this)] {
                           // The guard let only an unlocked place through, so open() finishes the
                           // wait here; on a locked one it would merely start it. The place is
                           // opened and made current before the home screen is asked for.
                           self->status().open();
                           self->world_->goHome(self->location_);
                           self->home_->call();
                       });
    }

private:
    Ref<view::NtfRequestHomeScreen> home_;
};

/// Tells the player where the coins come from that he lacks.
class HelpWithCurrency final : public Command {
public:
    explicit HelpWithCurrency(Inject in) : failure_(in), nuts_(in), bank_(in) {}

    void execute() override {
        using Result = LocationPurchaseResult;
        // Other results, such as LOCATION_IS_OPENED, match neither line and bring up no window.
        if (failure_->result() == Result::NOT_ENOUGH_COMMON_CURRENCY) nuts_->call();
        if (failure_->result() == Result::NOT_ENOUGH_SPECIAL_CURRENCY) bank_->call();
    }

private:
    Ref<ILocationUnlockOpenOperation> failure_;
    Ref<inventoryExchange::NtfRequestNutsWindow> nuts_;
    Ref<bank::NtfRequestBankWindow> bank_;
};

}  // namespace

void LocationUnlockConfig::configure() {
    // The offer is mapped ahead of the unlocking. For a locked place its guard refuses,
    // UnlockLocation runs, and NtfLocationUnlocked shows the offer once. Were the guard asked
    // after the unlocking, it would approve as well, and the same request would show the offer a
    // second time.
    command<NtfRequestLocationUnlock, ShowBuyLocationOpenWindow, IsLocationOnItsWay>();
    command<NtfRequestLocationUnlock, UnlockLocation, IsLocationNotUnlocked>();
    command<NtfLocationUnlockOpenFailure, HelpWithCurrency>();
    // Places without a timer item fail this guard, so unlocking them brings up no offer.
    command<NtfLocationUnlocked, ShowBuyLocationOpenWindow, IsLocationOnItsWay>();
    map<ILockedLocationWindow>().toSingleton();
    map<IPowerTutorialWindow>().toSingleton();
}

}  // namespace model::location
