/*
 * Sells products of the bank at a discount for a limited time. An activation is first saved as a
 * count; once the bank offers the product, that count becomes a running timer, and a `Discount`
 * joins the list of running ones. The windows, the icons at the side and the reminders all work
 * from this list. A discount leaves it when its timer stops, whether the time has run out or the
 * product has been sold. Activations that can't start yet are tried again at start-up and when the
 * player comes home.
 */
#include "rewards/model/offersDiscount/discounts.h"

#include "data/ui.h"
#include "datafiles/assets/xml/platform_connection_type.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "home/view/home/home_view.h"
#include "rewards/model/offersDaily/daily.h"
#include "rewards/view/offersDiscount/discount_window.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "screens/view/application/application_view.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/profile/profile_services.h"
#include "services/model/timers/timer_views.h"
#include "services/model/variables/variables.h"
#include "shop/model/billing/billing_statistic.h"
#include "utils/async/async_results.h"
#include "utils/binding/value_handle.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace model::offersDiscount {
namespace {

// Joins two products of the bank into one card: the old price and the currency come from the base
// product, the title, the new price and the rewards from the discounted one. The bank may answer
// late, so the icon and the rewards are proxies that a view can hold from the beginning and that
// `init()` fills later.
class DiscountDescription final : public IDiscountDescription {
public:
    DiscountDescription(Inject in, Ref<DiscountAsset> asset)
        : injector_(in.injector()),
          asset_(std::move(asset)),
          base_(in.get<bank::IBank>()->getProduct(asset_->baseBankItemProductId)),
          discounted_(in.get<bank::IBank>()->getProduct(asset_->discountBankItemProductId)),
          ready_(make<AndTrigger>(base_->ready(), discounted_->ready())) {}

    void init() override {
        onTriggered(this, ready_, [this] {
            rewards_->setRewards(discounted_->displayRewards());
            // If the store doesn't sell the product, the picture from the asset stays.
            if (discounted_->available()->triggerValue()) icon_->setImage(discounted_->image());
        });
    }

    Ref<ITrigger> ready() const override { return ready_; }
    Ref<displayImage::IImage> mainItemIcon() const override { return asset_->mainItemIcon(); }
    Ref<displayImage::IImage> bankItemIcon() const override { return icon_; }
    Ref<displayImage::IImage> discountPercentIcon() const override {
        return asset_->discountPercentIcon();
    }
    Ref<text::ITextItem> title() const override { return discounted_->title(); }
    Ref<text::ITextItem> price() const override { return base_->price(); }
    Ref<text::ITextItem> discountPrice() const override { return discounted_->price(); }
    // One currency stands for both prices, so the two products have to be sold in the same one.
    Ref<text::ITextItem> currency() const override { return base_->currency(); }
    Ref<rewards::IDisplayRewards> displayRewards() const override { return rewards_; }
    Ref<text::ITextItem> discountPercent() const override {
        // Not worked out from the two prices: when either changes, the text in the file has to be
        // changed with it.
        return make<text::JustText>(asset_->discountValue);
    }

    // Fails at once when the product isn't available, which is also the case for a call before the
    // bank has answered. The discount isn't ended here: `Discounts` does that when the bank
    // reports the transaction.
    Ref<IAsyncResult> apply() override {
        if (!discounted_->available()->triggerValue()) {
            return make<FaultedAsyncResult>(format("Bank item with prodactId='%s' not exits",
                                                   asset_->discountBankItemProductId));
        }
        const auto patience = data::Ui::waiting_notification_line_description_text(
            *injector_.get<text::ITextStorage>());
        return discounted_->requestPurchase(
            injector_.get<display::IWaitingWindow>()->toSuspendable(patience));
    }

private:
    Injector& injector_;
    // The order of these fields matters, since they are initialised as they are declared: the
    // products and the icon are built from `asset_`, and `ready_` from both products.
    const Ref<DiscountAsset> asset_;
    const Ref<bank::IAsyncBankProduct> base_;
    const Ref<bank::IAsyncBankProduct> discounted_;
    const Ref<AndTrigger> ready_;
    const Ref<displayImage::ImageProxy> icon_ =
        make<displayImage::ImageProxy>(asset_->bankProductIcon());
    const Ref<rewards::DisplayRewardsProxy> rewards_ = make<rewards::DisplayRewardsProxy>();
};

// One running discount: the asset says what is sold, the timer how long it still lasts. A discount
// that is activated anew after its end gets a new object.
class Discount final : public IDiscount {
public:
    Discount(Inject in, Ref<DiscountAsset> asset, Ref<timers::ITimer> timer)
        : injector_(in.injector()),
          texts_(in),
          asset_(std::move(asset)),
          timer_(std::move(timer)) {}

    // The same name finds the asset, its timer, its texts and its saved keys. Renaming a discount
    // in the file therefore cuts it off from what players have saved.
    const std::string& id() const override { return asset_->name(); }
    Ref<text::ITextItem> title() const override {
        return texts_->getText("title", {"discount", id()});
    }
    Ref<text::ITextItem> bonusTitle() const override {
        return texts_->getText("bonusTitle", {"discount", id()});
    }
    Ref<displayImage::IImage> smallIcon() const override { return asset_->smallIcon(); }
    Ref<IDiscountDescription> getDescription() override {
        // Made on the first request and kept, so that all windows of this discount share one
        // description and the bank isn't asked for the products before somebody looks.
        if (!description_) description_ = injector_.create<DiscountDescription>(asset_);
        return description_;
    }
    Ref<social::IShared> notify() const override {
        return make<social::IShared>(*texts_, std::vector<std::string>{"shared_discount", id()});
    }
    const assets::IntervalAsset& notifyInterval() const override { return *asset_->notifyInterval; }
    Ref<timers::ITimerView> timer() const override { return timer_; }

private:
    Injector& injector_;
    Ref<text::ITextStorage> texts_;
    const Ref<DiscountAsset> asset_;
    const Ref<timers::ITimer> timer_;
    Ref<IDiscountDescription> description_;
};

// The key is there from the start of a discount until its window has been asked for: "sale" gives
// "sale.new".
std::string newKey(const std::string& id) {
    return id + ".new";
}

/// How often it was activated before it could start.
std::string dueKey(const std::string& id) {
    return id + ".due";
}

// ---- Where the player meets them.

class LoadDiscountsStaticData final : public LoadStaticDataAbstract {
public:
    explicit LoadDiscountsStaticData(Inject in) : LoadStaticDataAbstract(in), platform_(in) {}

protected:
    void prepareGroup(AssetsGroup&) override {
        // This list differs by platform, while the offers below are common to all. An offer can
        // thus name a discount that is absent here, and `find()` answers null for it.
        appendXMLStorage<DiscountAssetsList>(assets().xmlPlatformDataFile("discount.xml"));
        appendXMLStorage<DiscountOfferAssetsList>(assets().xmlDataFile("discount_offers.xml"));
        // Discounts read differently in each store: one gives more for the price, another one asks
        // for less.
        appendTextLibrary("text/%s/" + platform_->name() + "/discount.xml");
    }

private:
    const Ref<assets::PlatformConnectionType> platform_;
};

/// Reminds the player before the end of each discount.
class RegisterDiscountsNotify final : public Command {
public:
    explicit RegisterDiscountsNotify(Inject in) : request_(in), discounts_(in), clock_(in) {}
    void execute() override {
        for (const Ref<IDiscount>& each : discounts_->list().items()) {
            // With five hours left and a notify interval of one hour, the reminder comes in four
            // hours. With half an hour left the wait is negative: the moment has passed, and no
            // reminder is registered.
            const double wait =
                timers::msToCompletionTimer(*each->timer(), *clock_) - each->notifyInterval().ms();
            if (wait < 0) continue;
            request_->register_(Priority::HIGH, each->notify(), IntervalUnits::MS, wait);
        }
    }

private:
    Ref<localNotify::ILocalNotifyRequest> request_;
    Ref<IDiscounts> discounts_;
    Ref<time::ITime> clock_;
};

/// Shows each new discount once, when the player is at home.
class ShowDiscountsOnStart final : public Command, public IAsyncQueueTask {
public:
    explicit ShowDiscountsOnStart(Inject in)
        : injector_(in.injector()), request_(in), discounts_(in) {}
    void execute() override { request_->register_<view::HomeView>(this); }

    int priority() const override { return 30; }
    void start(const Ref<ISuspended>& done) override {
        // Comes before the list is read, so that a discount which can start right now is among
        // those shown.
        discounts_->startDue();
        const auto open = make<SuspendedTrigger>();
        auto& queue = injector_.get<view::IApplicationView>()->windowsQueue();
        for (const Ref<IDiscount>& each : discounts_->list().items()) {
            if (!discounts_->isNew(*each)) continue;
            // Each window holds the trigger back until it is done with. Each path below has to
            // release its hold, or the task would never end.
            const Ref<ISuspended> window = open->suspend(this);
            view::offersDiscount::showDiscount(injector_, each)
                ->result()
                ->handle(nullptr, [&queue, window, each](const Value&, const Value& result) {
                    auto* purchase = result.object<IAsyncResult>();
                    // The window was closed without a purchase, so there is nothing to wait for.
                    if (!purchase) return window->release();
                    // A discount that ends while he pays is kept until he has. Then he first sees
                    // what he got.
                    purchase->handle(nullptr, [&queue, window, each](auto&&...) {
                        onTriggered(nullptr, notTrue(queue.hasWindows()),
                                    [window] { window->release(); });
                    });
                });
            // Marked when the window is asked for and not when it closes. A player who quits with
            // it open won't be shown it again, but the icon at the side still leads to it.
            discounts_->setShown(*each);
        }
        // Has to follow the loop: before it nothing holds the trigger back, and the task would be
        // over before the windows were seen. With no new discounts it ends straight away.
        onTriggered(nullptr, open, [done] { done->release(); });
    }

private:
    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<IDiscounts> discounts_;
};

/// An icon for each discount at the side of the home screen, with the time that is left.
class OffersDiscountNotifyMeditor final : public Mediator {
public:
    explicit OffersDiscountNotifyMeditor(Inject in)
        : injector_(in.injector()), panel_(in), discounts_(in), clock_(in) {}

    void init() override {
        // Those already running get their icons here; the signals below cover the ones that start
        // or end while the panel exists.
        for (const Ref<IDiscount>& each : discounts_->list().items()) show(each);
        discounts_->list()->itemAdded().add(
            this, [this](IListView&, const Value& item, int) { show(item.object<IDiscount>()); });
        discounts_->list()->itemRemoved().add(this, [this](IListView&, const Value& item, int) {
            const auto found = icons_.find(item.object<IDiscount>());
            if (found == icons_.end()) return;
            found->second->release();
            icons_.erase(found);
        });
    }

protected:
    void onDestroy() override {
        // The map is emptied before the icons are released, so nothing that a release sets off can
        // find an icon in it that is already gone.
        for (const auto& [discount, icon] : std::exchange(icons_, {})) icon->release();
    }

private:
    void show(const Ref<IDiscount>& discount) {
        const auto icon =
            panel_->display(discount->smallIcon(),
                            make<timers::TimerText>(clock_, discount->timer(), toHHMMorMMSS));
        icon->setAlarm(true);
        icon->alarmOnce();
        // The handler holds a plain pointer and so doesn't keep the discount alive. That relies on
        // the icon being released when the discount leaves the list.
        icon->notifyClickedSignal().add(this, [this, discount = discount.get()] {
            view::offersDiscount::showDiscount(injector_, discount);
        });
        icons_[discount.get()] = icon;
    }

    Injector& injector_;
    Ref<panelNotifies::IPanelNotifyView> panel_;
    Ref<IDiscounts> discounts_;
    Ref<time::ITime> clock_;
    // Keyed by the object itself, not by its id. `itemRemoved` has to bring the same object that
    // `show()` was given.
    std::map<const IDiscount*, Ref<panelNotifies::IPanelNotifyHandle>> icons_;
};

// ---- The first one.

/// Once, a player who comes back on a second day in a row gets a discount that suits what he has
/// bought.
class FirstDiscountService final : public virtual Object {
public:
    static constexpr const char* VARIABLES_GROUP = "discountOffer";

    explicit FirstDiscountService(Inject in)
        : record_(in.named(VARIABLES_GROUP)),
          daily_(in),
          purchases_(in),
          discounts_(in),
          offers_(in),
          clock_(in) {}

    void init() override {
        constexpr const char* first = "first";
        const std::string id = std::string(first) + ".discountId";
        // A count of 1 is a first day, or the first after a break; from 2 on the player has come
        // back on the next day. The saved id marks that he has had his discount, whatever became
        // of it.
        if (daily_->continuousVisitDayCount() <= 1 || record_->hasKey(id)) return;
        if (!offers_->hasAsset(first)) return;
        const auto discount = offers_->getAsset(first)->getDiscount(*purchases_);
        // Nothing has been saved so far, so a player whom no case suits is looked at again the
        // next time.
        if (!discount) return;
        // Saved even if the bank can't start the discount yet. `activate()` keeps its own count
        // for that, so the choice isn't made again.
        record_->writeString(id, discount->name());
        record_->writeFloat(std::string(first) + ".registered", clock_->ms());
        discounts_->activate(discount);
    }

private:
    Ref<variables::IVariables> record_;
    Ref<offersDaily::IDaily> daily_;
    Ref<billing::IBillingStatistic> purchases_;
    Ref<IDiscounts> discounts_;
    Ref<DiscountOfferAssetsList> offers_;
    Ref<time::ITime> clock_;
};

class RegisterFirstDiscount final : public Command {
public:
    explicit RegisterFirstDiscount(Inject in) : request_(in) {}
    void execute() override { request_->mapSingleton<FirstDiscountService>(true); }

private:
    Ref<profile::IProfileServicesRequest> request_;
};

}  // namespace

Ref<DiscountAsset> DiscountOfferAsset::getDiscount(
    const billing::BillingStatistic& purchases) const {
    const std::string last = purchases.lastProductId();
    for (const Ref<DiscountCaseAsset>& each : cases_) {
        // The first case with the player's last product decides, so the order of the cases
        // matters. If its discount is missing on this platform, the result is null and later cases
        // aren't tried.
        if (each->lastPurchase != last) continue;
        return env().injector().get<DiscountAssetsList>()->find(each->discountId);
    }
    return nullptr;
}

Discounts::Discounts(Inject in)
    : injector_(in.injector()),
      logger_(in),
      timers_(in),
      assets_(in),
      variables_(in.named(VARIABLES_GROUP)),
      storage_(in),
      bank_(in) {}

void Discounts::init() {
    // Timers outlast the session, and their ids are the names of the discounts. `run()` skips
    // those that have stopped meanwhile.
    for (const std::string& id : timers_->timersList()) {
        if (const auto discount = assets_->find(id)) {
            run(discount);
        } else {
            logger_->warn("skip discount {0}", {id});
        }
    }
    // After the loop, because a discount started earlier could turn up among the timers as well
    // and be listed twice.
    startDue();
    // Listens to the bank itself, so a discount also ends when its product is bought in some other
    // way than through the window.
    bank_->onTransactionProduced.add(
        this, [this](bank::IBankTransaction& sold) { end(sold.bankItem->productId()); });
}

bool Discounts::isActive(const DiscountAsset& discount) const {
    return timers_->getTimer(discount.name())->isRunning();
}

void Discounts::activate(const Ref<DiscountAsset>& discount) {
    if (isActive(*discount)) {
        // A running discount is prolonged in place: with 5 hours left and an interval of 24 it has
        // 29. Its object, its icon and its place in the list stay.
        timers_->getTimer(discount->name())->appendInterval(*discount->interval);
        return;
    }
    const std::string key = dueKey(discount->name());
    // Counted before the bank is asked, so the activation isn't lost if the player leaves before
    // the answer. `startDue()` finds it by this key.
    variables_->writeInt(key, variables_->readIntDef(key, 0) + 1);
    start(discount);
}

// May be called at any time: a discount without a saved count is passed over, and one that was
// started meanwhile has lost its count.
void Discounts::startDue() {
    for (const Ref<DiscountAsset>& each : assets_->list()) {
        if (variables_->hasKey(dueKey(each->name()))) start(each);
    }
}

void Discounts::start(const Ref<DiscountAsset>& discount) {
    const auto product = bank_->getProduct(discount->discountBankItemProductId);
    onTriggered(this, product->ready(), [this, discount, product] {
        // Read when the bank answers, not when it is asked. Two activations before the answer make
        // a count of 2; the first callback uses both and deletes the key, the second reads 0 and
        // stops. If the product isn't available, the count stays for a later try.
        const int times = variables_->readIntDef(dueKey(discount->name()), 0);
        // The bank may have been asked more than once, and its first answer has started the
        // discount.
        if (times == 0 || !product->available()->triggerValue()) return;
        // The count, the mark for a new discount and the timer change together. Saved apart, a
        // break between them could lose the activation or let it start twice.
        const auto together = storage_->beginTransaction(this);
        const Finally save([&] { together->release(); });
        variables_->deleteKey(dueKey(discount->name()));
        variables_->writeBool(newKey(discount->name()), true);
        // With an interval of 24 hours and a count of 2 the timer runs for 48 hours.
        timers_->getTimer(discount->name())
            ->restart(times * discount->interval->ms(), IntervalUnits::MS);
        // Follows the restart, since `run()` ignores a timer that isn't running.
        run(discount);
    });
}

void Discounts::run(const Ref<DiscountAsset>& discount) {
    const auto timer = timers_->getTimer(discount->name());
    if (!timer->isRunning()) return;
    const Ref<IDiscount> running = injector_.create<Discount>(discount, timer);
    // The list's signal makes the icon on the home screen appear.
    running_->addItemAt(running, running_->length());
    // The one place where a discount leaves the list: both the end of its time and a sale stop the
    // timer and arrive here. The callback has a plain pointer, and the list holds the object until
    // then.
    onValueHandled(
        this, timer, "isRunning", [](bool runs) { return !runs; },
        [this, running = running.get()] { running_->removeItem(Ref(running)); });
}

/// Each discount is sold once. It ends together with the payment of the goods, so that it isn't there
/// again when the player leaves before he has seen them.
void Discounts::end(const std::string& soldProductId) {
    for (const Ref<DiscountAsset>& each : assets_->list()) {
        // Several discounts may sell the same product, so the search goes on after a match.
        // Inactive ones are passed over, as their timers have nothing to complete.
        if (each->discountBankItemProductId != soldProductId || !isActive(*each)) continue;
        timers_->getTimer(each->name())->complete();
    }
}

bool Discounts::isNew(const IDiscount& discount) const {
    // A missing key means that the discount has been shown or hasn't started.
    return variables_->readBoolDef(newKey(discount.id()), false);
}

void Discounts::setShown(const IDiscount& discount) {
    variables_->deleteKey(newKey(discount.id()));
}

void OffersDiscountConfig::configure() {
    using variables::VariablesProvider;
    map<IDiscounts>().toSingleton();
    // Discounts and the first offer keep their variables in separate groups. Each constructor asks
    // for its group by the same constant that is mapped here.
    VariablesProvider::mapToInjector(injector(), Discounts::VARIABLES_GROUP);
    VariablesProvider::mapToInjector(injector(), FirstDiscountService::VARIABLES_GROUP);
    command<NtfRequestStaticData, LoadDiscountsStaticData>();
    command<localNotify::NtfRequestLocalNotify, RegisterDiscountsNotify>();
    command<displayScreen::NtfRequestScreenEnterTasks, ShowDiscountsOnStart>();
    mediator<panelNotifies::IPanelNotifyView, OffersDiscountNotifyMeditor,
             panelNotifies::IsRightPanel>();
    command<profile::NtfRequestProfileServices, RegisterFirstDiscount>();
}

}  // namespace model::offersDiscount
