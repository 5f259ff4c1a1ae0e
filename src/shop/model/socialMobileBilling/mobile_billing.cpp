#include "shop/model/socialMobileBilling/mobile_billing.h"

#include <algorithm>

#include "board/screen/game_view.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/system/machine.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/config/build_settings.h"
#include "services/config/config_environment.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/dataStorage/save_request.h"
#include "shop/model/serviceZendra/zendra.h"
#include "shop/model/socialWebBilling/uncheked_transactions.h"
#include "standalone/store/stand_in_store.h"
#include "utils/async/async_results.h"
#include "utils/trigger/on_triggered.h"

namespace model::socialMobileBilling {
namespace {

using bank::BankItemCategory;
using bank::BankProductAsset;

/// How long the game waits for a player who is in the store. An answer that comes later counts,
/// too.
constexpr int STORE_PATIENCE_MS = 60'000;

/// A text of the store, as it is now: the player may have changed his language.
class StoreText final : public text::ITextItem, public ObservableObject {
public:
    // One class serves all the texts: the pointer to a member says which string of the product to
    // read, such as &StoreProduct::price.
    StoreText(Ref<StoreBilling> store, std::string productId, std::string StoreProduct::*field)
        : store_(std::move(store)), id_(std::move(productId)), field_(field) {}

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override {
        // The product is looked up by its id at each rendering, so a new list in the store is seen
        // at once. One that is no longer listed gives an empty text.
        const std::vector<StoreProduct> products = store_->products();
        const auto found = std::ranges::find(products, id_, &StoreProduct::id);
        return found == products.end() ? "" : (*found).*field_;
    }

private:
    const Ref<StoreBilling> store_;
    const std::string id_;
    std::string StoreProduct::*const field_;
};

/// A product of the store with the goods that the game gives for it.
class BankProduct final : public bank::IBankProduct {
public:
    // MobileBilling::take creates it through the injector and passes only the goods; the other
    // parts are injected.
    BankProduct(Inject in, Ref<BankProductAsset> goods)
        : injector_(in.injector()),
          service_(in),
          store_(in),
          transactions_(in),
          client_(in),
          goods_(std::move(goods)) {}

    std::string bankId() const override { return goods_->bankId; }
    std::string productId() const override { return goods_->name(); }
    bank::BankTag* tag() const override {
        // Where nobody pays, nothing is cheaper than the rest.
        return cast<standalone::StandInStore>(store_) ? bank::BankTag::BASIC : goods_->tag;
    }
    bool inCategory(const BankItemCategory* category) const override {
        return goods_->inCategory(category);
    }
    Ref<text::ITextItem> title() const override { return said(&StoreProduct::title); }
    Ref<text::ITextItem> description() const override { return said(&StoreProduct::description); }
    Ref<text::ITextItem> price() const override { return said(&StoreProduct::price); }
    Ref<text::ITextItem> currency() const override { return said(&StoreProduct::currency); }
    Ref<displayImage::IImage> image() const override { return goods_->productImage; }
    bank::VirtualPrice virtualPrice() const override { return goods_->virtualPrice; }
    Ref<rewards::IDisplayRewards> displayRewards() const override { return goods_->displayRewards; }
    // Such a product is created only after the store has listed it, so it can be bought from the
    // start, and forceToAvailable has nothing to do.
    Ref<ITrigger> available() const override { return StaticTrigger::TRUE; }
    int subscriptionDuration() const override { return goods_->subscriptionDuration; }
    int subscriptionBonus() const override { return goods_->subscriptionBonus; }
    std::string filter() const override { return goods_->filter; }
    Ref<ISuspendable> forceToAvailable() const override { return NoSuspendable::INSTANCE; }

    /// Nobody pays while the server that has to check it is out of reach.
    Ref<IAsyncResult> requestPurchase(const Ref<ISuspendable>& waiting) override {
        const auto promise = make<PromiseResult>();
        // This hold covers only the question to the server. It is released before buy, which takes
        // a hold of its own for the time in the store.
        const Ref<ISuspended> asking = waiting->suspend(this);
        make<service::ServiceAsyncResult>(service_->resource("server/status")->get())
            ->handle(this, [=, this](const Value& error, const Value&) {
                asking->release();
                if (!error.isNone()) return promise->error(error);
                buy(waiting, promise);
            });
        return promise;
    }

private:
    Ref<text::ITextItem> said(std::string StoreProduct::*field) const {
        return make<StoreText>(store_, productId(), field);
    }

    void buy(const Ref<ISuspendable>& waiting, const Ref<IPromise>& promise) {
        const Ref<ISuspended> paying = waitForStore(waiting, promise);
        // The callback holds a Ref to the product, which therefore lives until the store answers,
        // even if a new load has cleared the bank's list meanwhile.
        store_->purchase(productId(), "Product",
                         [=, self = Ref(this)](const StoreBilling::Answer& answer) {
                             paying->release();
                             self->take(answer, waiting, promise);
                         });
    }

    /// Until this is released the player has patience, but not for ever.
    Ref<ISuspended> waitForStore(const Ref<ISuspendable>& waiting, const Ref<IPromise>& promise) {
        const Ref<ISuspended> held = waiting->suspend(this);
        // Running out of patience frees the player and fails the promise, but doesn't cancel the
        // call to the store: its callback still runs, and a purchase in it still goes on to check.
        const auto patience = Timers::once(this, STORE_PATIENCE_MS, [held, promise] {
            held->release();
            promise->error("Timeout");
        });
        // One handle for the timer and the hold, so that the store's answer ends both with a
        // single release.
        return make<SuspendedCollection>(patience, held);
    }

    void take(const StoreBilling::Answer& answer, const Ref<ISuspendable>& waiting,
              const Ref<IPromise>& promise) {
        // Two facts decide what follows. With no purchase, the message "already owned" leads to
        // recover and any other message is the error. With a purchase, the transaction is made in
        // either case, and "already owned" only adds the consuming of the old one.
        const bool owned = answer.message == store_->alreadyOwnedMessage();
        if (!answer.purchase) {
            if (owned) return recover(waiting, promise);
            return promise->error(answer.message.empty() ? "error" : answer.message);
        }
        // The transaction is added before the save is requested below; the other way round, the
        // save could miss it and the store would forget a purchase that the disk doesn't have.
        const auto checked = check(waiting, answer.status, *answer.purchase, answer.message,
                                   answer.purchase->purchaseToken);
        // Once the disk has the old purchase, the store may forget it, and the product can be
        // bought again.
        if (owned) {
            // Whether the consuming worked isn't looked at: if it didn't, the store still says
            // "already owned" at the next attempt, and that comes through here or through recover
            // again.
            injector_.get<dataStorage::NtfRequestSave>()->thenDo(
                nullptr,
                [self = Ref(this)] { self->store_->forceConsume(self->productId(), [](bool) {}); },
                [] {});
        }
        // The publisher's kit hears only of purchases whose transaction succeeded, and after the
        // buyer has his answer.
        checked->handle(this, [=, this](const Value& error, const Value&) {
            if (!error.isNone()) return promise->error(error);
            promise->complete(true);
            tellPublisher(*answer.purchase);
        });
    }

    /// The game ended before the store could answer: what was paid then is given now.
    void recover(const Ref<ISuspendable>& waiting, const Ref<IPromise>& promise) {
        // The order differs from that in take: the store gave no purchase that could be saved
        // first, so the product is consumed, and only a success leads to a transaction. The wait
        // for the store is limited here too.
        const Ref<ISuspended> consuming = waitForStore(waiting, promise);
        store_->forceConsume(productId(), [=, self = Ref(this)](bool consumed) {
            consuming->release();
            if (!consumed) return promise->error("doConsume Error");
            // The publisher isn't told on this path, because there is no purchase to describe.
            self->check(waiting, 1, {}, "restored", {})->handle(nullptr, handleToPromise(promise));
        });
    }

    /// Without a purchase, the store only said that there is one.
    Ref<IAsyncResult> check(const Ref<ISuspendable>& waiting, int status,
                            const std::optional<StorePurchase>& purchase,
                            const std::string& message, const std::string& orderId) {
        // These details go along with the transaction. The loop sets the same keys in both cases,
        // to null when there is no purchase, so the record keeps its shape.
        const auto about = make<ValueRecord>(
            std::vector<ValueRecord::Field>{{"status", status}, {"message", message}});
        for (const char* key : {"billingType", "developerPayload", "purchaseState", "purchaseTime",
                                "purchaseToken"}) {
            about->set(key, purchase ? purchase->toRecord().record()->get(key) : Value(nullptr));
        }
        const std::string prefix = injector_.value<config::BuildSettings>().storePackagePrefix;
        StorePurchase known = purchase.value_or(StorePurchase());
        // A transaction needs an order id even when the store gave none. A fresh one is made each
        // time, so that two recovered purchases don't share it.
        if (!purchase) {
            known.orderId = machine::uniqueId();
            known.purchaseState = 1;
        }
        // The application id is made of the build's prefix and a second part: with the prefix
        // "shop." and the client's id "game" it is "shop.game" for a known purchase and
        // "shop.pass" without one. The remaining fields come from `known`, which holds default
        // values where nothing was set above.
        const ValueRecord signature({
            {"applicationId", prefix + (purchase ? client_->applicationId : "pass")},
            {"status", status},
            {"billingType", known.billingType},
            {"orderId", known.orderId},
            {"developerPayload", known.developerPayload},
            {"purchaseState", known.purchaseState},
            {"purchaseTime", known.purchaseTime},
        });
        const auto transaction = make<bank::BankTransaction>(known.orderId, this, about);
        // Two ids travel here. The transaction carries the order id of the purchase, or the one
        // made above, while `orderId` is what the caller passed: the purchase token from take, an
        // empty string from recover.
        return transactions_->addTransaction(waiting, *transaction, orderId, signature);
    }

    void tellPublisher(const StorePurchase& purchase) {
        // The kit is mapped only in builds that have its config, so it must be looked for before
        // it is asked for.
        if (!store_->isAndroid() || !injector_.has<serviceZendra::ZendraExtension>()) return;
        const auto kit = injector_.get<serviceZendra::ZendraExtension>();
        if (kit->initialized()) kit->sendPaymentInfo(purchase);
    }

    Injector& injector_;
    Ref<service::IService> service_;
    Ref<StoreBilling> store_;
    Ref<socialWebBilling::IUnchekedTransactions> transactions_;
    Ref<config::IClientVersion> client_;
    const Ref<BankProductAsset> goods_;
};

// Loads the goods of both stores, whatever the device; bankItemsIds and getBankItemAsset rely on
// having both lists.
class LoadBankProductsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<bank::GooglePlayBankProductAssetsList>(
            assets().xmlDataFile("bank_android.xml"));
        appendXMLStorage<bank::ITunesBankProductAssetsList>(assets().xmlDataFile("bank_ios.xml"));
    }
};

// Loads the applications' assets, from which MobileBilling::load takes the key that it gives to
// the store.
class LoadMobileBillingStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<ApplicationAssetsList>(
            assets().xmlDataFile("social/googlePlayServices.xml"));
    }
};

/// The store's answer to whoever wants products.
class LoadMobileBankItems final : public Command {
public:
    explicit LoadMobileBankItems(Inject in) : request_(in), billing_(in), store_(in.optional()) {}

    void execute() override {
        // A build without a store adds nothing and doesn't hold up the request.
        if (!store_) return;
        const std::vector<std::string> ids = billing_->bankItemsIds();
        const auto wanted = [this](const std::string& id) { return request_->filter(id); };
        // The store isn't asked at all when the request wants none of the ids. A single wanted id
        // is enough to have the whole list added below.
        if (std::ranges::none_of(ids, wanted)) return;
        // Keeps the request open until the items have been added, since the store answers later.
        const Ref<ISuspended> time = request_->suspend(this);
        // The callback captures the request and the hold, not the command, which needn't live
        // until the answer.
        billing_->getBankItems()->handle(
            nullptr, [request = request_, time](const Value&, const Value& found) {
                for (const Value& each : found.list()->items) {
                    request->addItem(each.object<bank::IBankProduct>());
                }
                time->release();
            });
    }

private:
    Ref<bank::IBankProductsRequest> request_;
    Ref<IMobileBilling> billing_;
    Ref<StoreBilling> store_;
};

/// A player on a level may soon need crystals.
class PreloadBankOnGameLoaded final : public Command, public IAsyncQueueTask {
public:
    explicit PreloadBankOnGameLoaded(Inject in) : request_(in), billing_(in) {}
    // Only registers the command as a task for entering the game view; the loading begins in
    // start.
    void execute() override { request_->register_<view::games::GameView>(this); }

    int priority() const override { return 0; }
    void start(const Ref<ISuspended>& done) override {
        // The result isn't used: the call is made to start the loading, so that the bank finds its
        // products ready. The task is done at once, and entering the level doesn't wait for the
        // store.
        billing_->getBankItems();
        done->release();
    }

private:
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<IMobileBilling> billing_;
};

}  // namespace

MobileBilling::MobileBilling(Inject in)
    : injector_(in.injector()),
      logger_(in),
      client_(in),
      store_(in.optional()),
      applications_(in),
      android_(in),
      ios_(in) {}

void MobileBilling::init() {
    injector_.get<service::NtfInternetStatusChanged>()->add(this, [this] {
        if (!loaded_->triggerValue() || !items_.empty()) return;
        loaded_->setTriggerValue(false);
        load();
    });
}

// The order matters: take sorts the products by it. The same ids are also what load asks the store
// for.
std::vector<std::string> MobileBilling::bankItemsIds() const {
    std::vector<std::string> ids;
    for (const Ref<BankProductAsset>& each : android_->list()) ids.push_back(each->name());
    for (const Ref<BankProductAsset>& each : ios_->list()) ids.push_back(each->name());
    return ids;
}

Ref<BankProductAsset> MobileBilling::getBankItemAsset(const std::string& productId) const {
    // An id that is in both files gets the goods of the Android one.
    if (android_->hasAsset(productId)) return android_->getAsset(productId);
    if (ios_->hasAsset(productId)) return ios_->getAsset(productId);
    return nullptr;
}

Ref<IAsyncResult> MobileBilling::getBankItems() {
    // Callers who come while a load is running share it and don't start another.
    if (!loaded_->triggerValue() && !loading_) load();
    return make<AsyncResult>([this](const Ref<IPromise>& promise) {
        // The list is built when the trigger is set, not when the products are asked for, so it
        // has what the load has brought.
        onTriggered(this, loaded_, [this, promise] {
            promise->complete(Value::makeList({items_.begin(), items_.end()}));
        });
    });
}

void MobileBilling::load() {
    // Without a store the bank is loaded at once and empty, so nobody waits for it.
    if (!store_) return loaded_->setTriggerValue(true);
    loading_ = true;
    const std::string& id = client_->applicationId;
    const std::string key =
        applications_->hasAsset(id) ? applications_->getAsset(id)->openRSA : std::string();
    store_->setDebug(client_->developerMode);
    store_->initialize(key, bankItemsIds(), [self = Ref(this)](int status, const std::string& why) {
        // Cleared for success and failure alike; otherwise getBankItems would never start another
        // load.
        self->loading_ = false;
        // A failure leaves loaded_ unset. Promises already given keep waiting, and the next
        // getBankItems tries again; if that works, they complete as well.
        if (status == 0) {
            self->logger_->warn("Fail: {0} {1}", {status, why});
        } else {
            self->take();
        }
    });
}

void MobileBilling::take() {
    const std::vector<StoreProduct> products = store_->products();
    if (products.empty()) return;
    std::vector<Ref<BankProductAsset>> known;
    for (const StoreProduct& each : products) {
        // The store may list a product that the data files don't know. There are no goods to give
        // for it, so it is left out with a warning.
        if (const auto asset = getBankItemAsset(each.id)) {
            known.push_back(asset);
        } else {
            logger_->warn("Product {0} not found", {each.id});
        }
    }
    // As the files have them: first the one store's, then the other's.
    const std::vector<std::string> order = bankItemsIds();
    // Each product's key is its place in the files. With "a" and "b" in the first file and "c" in
    // the second, a store that lists "c", "a" gives the keys 2 and 0, and the bank shows "a", "c".
    std::ranges::stable_sort(known, {}, [&](const Ref<BankProductAsset>& each) {
        return std::ranges::find(order, each->name()) - order.begin();
    });
    // The list is replaced as a whole before loaded_ is set, because the waiting promises read it
    // as soon as that happens.
    items_.clear();
    for (const Ref<BankProductAsset>& each : known) {
        items_.push_back(injector_.create<BankProduct>(each));
    }
    loaded_->setTriggerValue(true);
}

// Brings only the data files of the products. SocialMobileBillingConfig doesn't include it, though
// MobileBilling needs those lists, so a build wants both, as in StandInBillingConfig.
void SocialBillingConfig::configure() {
    command<NtfRequestStaticData, LoadBankProductsStaticData>();
}

void SocialMobileBillingConfig::configure() {
    Config::configure<service::ServiceConfig, bank::BankConfig,
                      socialWebBilling::SocialWebBillingConfig>();
    command<NtfRequestStaticData, LoadMobileBillingStaticData>();
    command<bank::NtfRequestBankProducts, LoadMobileBankItems>();
    command<displayScreen::NtfRequestScreenEnterTasks, PreloadBankOnGameLoaded>();
    map<IMobileBilling>().toSingleton();
}

void StandInBillingConfig::configure() {
    context().addConfigHandler<config::ConfigEnvironment>(
        [&injector = injector()](config::ConfigEnvironment& env) {
            if (!env.servicesRoot().empty() || injector.has<StoreBilling>()) return;
            // A function and not a finished text: the text storage is looked up when the function
            // is called, not while the game is being configured.
            const auto free = [&injector] {
                return data::Ui::bank_free_text(*injector.get<text::ITextStorage>())->render();
            };
            injector.map<StoreBilling>().toValue(make<standalone::StandInStore>(free));
        });
    Config::configure<SocialBillingConfig, SocialMobileBillingConfig>();
}

}  // namespace model::socialMobileBilling
