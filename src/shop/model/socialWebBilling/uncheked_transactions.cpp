/*
 * Keeps paid purchases as JSON records in a saved list until the game server has settled them, and
 * gives the goods for the accepted ones. A purchase comes into the list through addTransaction(),
 * or through takeLastOrders() when the server reports an order that the game has no note of. From
 * there check() waits for the product, validate() asks the server, take() reads the answer and
 * pay() gives the goods. `records_` holds what is open and `charged_` the ids that are paid, so
 * the two are changed together inside a storage transaction. The task on the way home and the red
 * sign both start the same check of the whole list.
 */
#include "shop/model/socialWebBilling/uncheked_transactions.h"

#include <algorithm>

#include "data/ui.h"
#include "home/model/panelNotifies/panel_notifies.h"
#include "home/view/home/home_view.h"
#include "platform/core/encoding/json.h"
#include "platform/system/machine.h"
#include "player/model/profile/profile.h"
#include "screens/model/display/error_message.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/time/pause.h"
#include "services/model/variables/variables.h"
#include "shop/model/socialWebBilling/web_billing.h"
#include "shop/model/subscriptions/subscriptions.h"
#include "utils/async/async_results.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/workflow/finally.h"

namespace model::socialWebBilling {
namespace {

using bank::BankItemCategory;
using bank::IBankProduct;

// How long check() waits for a product to become ready. After these 15 seconds the check fails and
// the record stays in the list.
constexpr int PRODUCT_TIMEOUT_MS = 15'000;
constexpr double CHECK_INTERVAL_MS = 30 * 60'000;
/// Marks that the set of paid orders was begun. Orders from before count as paid.
constexpr const char* EXISTS = "@exists";

/// Checks what is left, behind a line that asks for patience.
Ref<IAsyncResult> checkAll(Injector& injector) {
    const auto text =
        data::Ui::payment_checking_description_text(*injector.get<text::ITextStorage>());
    // The waiting window goes along as `waiting`, and validate() suspends it for the length of
    // each request.
    return injector.get<IUnchekedTransactions>()->forcedCheckAll(
        injector.get<display::IWaitingWindow>()->toSuspendable(text));
}

/// On the way home, every half an hour at most.
class CheckSocialWebBilling final : public Command, public IAsyncQueueTask {
public:
    explicit CheckSocialWebBilling(Inject in)
        : injector_(in.injector()), request_(in), settings_(in), clock_(in) {}

    void execute() override { request_->register_<view::HomeView>(this); }

    int priority() const override { return 10; }
    // Each way out releases `done`, because the tasks behind this one wait for it.
    void start(const Ref<ISuspended>& done) override {
        constexpr const char* lastCheck = "last_social_billing_check";
        if (!time::isPauseOver(*clock_, settings_->readFloatDef(lastCheck, 0), CHECK_INTERVAL_MS)) {
            return done->release();
        }
        // Written before the look at the list, so an empty list uses up the half hour too. After a
        // visit at 12:00 with nothing to check, a purchase left open at 12:10 is looked at by this
        // task from 12:30 on; the red sign can check it earlier.
        settings_->writeFloat(lastCheck, clock_->ms());
        if (!injector_.get<IUnchekedTransactions>()->hasUncheked()->triggerValue()) {
            return done->release();
        }
        // Success and failure are treated alike: a failed check must not keep the player from the
        // home screen. The copy of `done` in the handler keeps it until the answer comes.
        checkAll(injector_)->handle(nullptr, [done](auto&&...) { done->release(); });
    }

private:
    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<settings::ILocalSettings> settings_;
    Ref<time::ITime> clock_;
};

/// A red sign at the side of the home screen while a purchase waits for its check.
class UnchekedTransactionsNotifyMeditor final : public Mediator {
public:
    explicit UnchekedTransactionsNotifyMeditor(Inject in)
        : injector_(in.injector()), panel_(in), transactions_(in) {}

    void init() override {
        follower_ = make<TriggerHandler>(transactions_->hasUncheked(),
                                         [this](bool waits) { waits ? show() : hide(); });
    }

protected:
    void onDestroy() override {
        // The handler calls into this mediator, so it has to end with it. It is null when init()
        // hasn't run.
        if (follower_) follower_->release();
    }

private:
    void show() {
        const auto sign =
            make<displayImage::JustImage>(injector_.get<IGameAssets>(), "ui_red_alert_small.png");
        icon_ = panel_->display(sign, nullptr, -1);
        icon_->setAlarm(true);
        // The click doesn't take the sign away. That happens through hasUncheked() once the list
        // is empty, so the sign stays while a purchase is still open.
        icon_->notifyClickedSignal().add(this, [this] {
            checkAll(injector_)->handle(this, [this](const Value& error, const Value&) {
                // forcedCheckAll() fails when not one check got through, hence the message about
                // the connection. A refused purchase is a result, not an error, and shows nothing
                // here.
                if (error.isNone()) return;
                injector_.get<display::IErrorMessage>()->requestNoInternet(true);
            });
        });
    }
    void hide() {
        // The field is emptied before the release, so a second hide() finds null and does nothing.
        if (icon_) std::exchange(icon_, nullptr)->release();
    }

    Injector& injector_;
    Ref<panelNotifies::IPanelNotifyView> panel_;
    Ref<IUnchekedTransactions> transactions_;
    Ref<TriggerHandler> follower_;
    Ref<panelNotifies::IPanelNotifyHandle> icon_;
};

}  // namespace

// LIST and CHARGED name two separate sets of variables, which SocialWebBillingConfig maps under
// these same names.
UnchekedTransactions::UnchekedTransactions(Inject in)
    : injector_(in.injector()),
      records_(make<settings::SettingsList>(in.named(LIST).get<variables::IVariables>())),
      charged_(in.named(CHARGED)),
      bank_(in),
      service_(in),
      statistic_(in),
      storage_(in) {}

void UnchekedTransactions::init() {
    // Purchases left from the last run have to show at once, without waiting for the server's list
    // of orders.
    update();
    onTriggered(this, statistic_->lastOrdersReady(), [this] { takeLastOrders(); });
}

Ref<IAsyncResult> UnchekedTransactions::addTransaction(const Ref<ISuspendable>& waiting,
                                                       const bank::IBankTransaction& transaction,
                                                       std::string orderId,
                                                       const ValueRecord& signature) {
    const IBankProduct& product = *transaction.bankItem;
    // The order id is the key by which find(), take() and remove() reach the record, so it can't
    // stay empty.
    if (orderId.empty()) orderId = machine::uniqueId();
    // A new record, because the fields added below must not turn up in the caller's signature.
    // validate() sends all of them as query parameters.
    const auto signedWith = make<ValueRecord>(signature.fields());
    if (product.inCategory(BankItemCategory::SUBSCRIPTION)) {
        signedWith->set("x-isSubscription", true);
        signedWith->set("x-subscriptionDuration", product.subscriptionDuration());
    }
    const bank::VirtualPrice price = product.virtualPrice();
    // JSON has no NaN, so a product without a price in virtual currency is written with 0.
    signedWith->set("x-virtualPrice", std::isnan(price.price) ? 0 : price.price);
    signedWith->set("x-virtualCurrency", price.currency);
    {
        // The end of the transaction saves the purchase at once.
        const auto written = storage_->beginTransaction(this);
        // Releases the transaction at the end of this block, also when an exception leaves it. The
        // block ends before check(), so the record is saved before the server is asked.
        const Finally save([&] { written->release(); });
        records_->addItem(toJson(Value::makeRecord({{"bankId", product.bankId()},
                                                    {"productId", product.productId()},
                                                    {"additionalArgs", transaction.additionalArgs},
                                                    {"orderId", orderId},
                                                    {"signature", signedWith},
                                                    {"salt", machine::uniqueId()}})));
    }
    const auto result = make<PromiseResult>();
    // check() can end well and still say false: for a refused purchase and for a product that
    // isn't available. The caller who waits for goods gets an error in both cases.
    check(waiting, orderId)->handle(this, [result](const Value& error, const Value& accepted) {
        if (!error.isNone()) return result->error(error);
        if (!accepted.toBool()) return result->error("The purchase was refused");
        result->complete(true);
    });
    return result;
}

Ref<IAsyncResult> UnchekedTransactions::forcedCheckAll(const Ref<ISuspendable>& waiting) {
    struct Outcome final : virtual Object {
        size_t open = 0;
        std::vector<Value> results;
        std::vector<Value> errors;
    };
    const auto outcome = make<Outcome>();
    const auto all = make<PromiseResult>();
    // A copy of the list, since finished checks remove their records from it.
    const std::vector<Value> records = records_->toArray();
    // With no records the loop below doesn't run and nobody else would complete the promise.
    if (records.empty()) all->complete(Value::makeList());
    // Set to the full number before the first check starts. Counted up inside the loop, it would
    // fall from 1 to 0 if the first of three checks ended at once, and the promise would complete
    // with two still to go.
    outcome->open = records.size();
    for (const Value& each : records) {
        const std::string orderId = parseJson(each.toText()).record()->get("orderId").toText();
        check(waiting, orderId)
            ->handle(nullptr, [outcome, all](const Value& error, const Value& result) {
                (error.isNone() ? outcome->results : outcome->errors)
                    .push_back(error.isNone() ? result : error);
                if (--outcome->open > 0) return;
                // One result is enough for success. With three records, two errors and one refusal
                // complete with a list of one value, false, and the errors are dropped. Results
                // stand in the order in which the checks ended, not in that of the records.
                if (!outcome->results.empty() || outcome->errors.empty()) {
                    all->complete(Value::makeList(outcome->results));
                } else {
                    all->error(Value::makeList(outcome->errors));
                }
            });
    }
    return all;
}

Ref<IAsyncResult> UnchekedTransactions::check(const Ref<ISuspendable>& waiting,
                                              const std::string& orderId) {
    const auto promise = make<PromiseResult>();
    // Before anybody else hears of the outcome.
    const auto result = make<AsyncResultProxy>(promise, this, [this](auto&&...) { update(); });
    const int index = find(orderId);
    if (index < 0) {
        promise->error("Transaction not found");
        return result;
    }
    // Parsed into an object of its own, which stays valid when another check removes the entry
    // from the list in the meantime.
    const Ref<ValueRecord> record = parseJson(records_->getItemAt(index).toText()).record();
    const auto product = bank_->getProduct(record->get("productId").toText());
    const auto found = AsyncResult::onTriggered(true, product->ready());
    make<AsyncResultWithTimeout>(found, PRODUCT_TIMEOUT_MS)
        ->handle(this, [=, this](const Value& error, const Value&) {
            if (!error.isNone()) return promise->error(error);
            // The purchase stays, until the store has the product again.
            if (!product->available()->triggerValue()) return promise->complete(false);
            // An order that can't be asked about mustn't hold those who wait for its check.
            promiseCall(promise, [&](const Ref<IPromise>&) {
                validate(record, product, waiting, promise);
            })();
        });
    return result;
}

void UnchekedTransactions::validate(const Ref<ValueRecord>& record,
                                    const Ref<IBankProduct>& product,
                                    const Ref<ISuspendable>& waiting,
                                    const Ref<IPromise>& promise) {
    const auto text = [&](const char* key) { return record->get(key).toText(); };
    // Records made by takeLastOrders() have neither salt nor signature. They are sent with this
    // fixed word in the path and without parameters.
    const std::string salt = record->hasProperty("salt") ? text("salt") : "pass";
    const auto query = service_->resource("billing")
                           ->segment(text("bankId"))
                           ->resource("validate")
                           ->segment(text("productId"))
                           ->segment(text("orderId"))
                           ->segment(salt)
                           ->get()
                           ->forced();
    if (const ValueRecord* signature = record->get("signature").record()) query->params(*signature);
    // Held for the request alone; the wait for the product before it doesn't suspend the player.
    const Ref<ISuspended> hold = waiting->suspend(this);
    make<service::ServiceAsyncResult>(query)->handle(
        this, [=, this](const Value& error, const Value& reply) {
            // Released before the answer is looked at, so an error ends the wait as well.
            hold->release();
            if (!error.isNone()) return promise->error(error);
            promiseCall(promise,
                        [&](const Ref<IPromise>&) { take(record, product, reply, promise); })();
        });
}

void UnchekedTransactions::take(const Ref<ValueRecord>& record, const Ref<IBankProduct>& product,
                                const Value& reply, const Ref<IPromise>& promise) {
    const ValueRecord* answer = service::resultOf(reply);
    // A missing answer leaves an empty value here, which is no bool. It ends as an error like the
    // text "true" would, and the record is kept for another check.
    const Value success = answer ? answer->get("success") : Value();
    // Only a plain yes or no settles a purchase.
    if (!success.isBool()) return promise->error("The purchase wasn't checked");

    const std::string orderId = record->get("orderId").toText();
    if (!success.toBool()) {
        remove(orderId);
        return promise->complete(false);
    }
    // Two checks of one purchase may run at once.
    if (find(orderId) < 0) return promise->complete(true);
    pay(*record, product, *answer)->handle(nullptr, handleToPromise(promise));
}

Ref<IAsyncResult> UnchekedTransactions::pay(const ValueRecord& record,
                                            const Ref<IBankProduct>& product,
                                            const ValueRecord& answer) {
    const std::string orderId = record.get("orderId").toText();
    // A server that names no id of its own knows the order by ours.
    const Value named = answer.get("metaId");
    // With the order id "a1", an answer without `metaId` is noted under "a1", and one with "m7"
    // under "m7". takeLastOrders() therefore has to look for both ids.
    const std::string metaId = named.isNone() || named == "" ? orderId : named.toText();
    const auto together = storage_->beginTransaction(this);
    const Finally save([&] { together->release(); });
    // Paid earlier under this id: the record goes and the goods are not given a second time.
    if (charged_->readBoolDef(metaId, false)) {
        remove(orderId);
        return SuccessedAsyncResult::TRUE;
    }

    const ValueRecord* args = record.get("additionalArgs").record();
    const ValueRecord* order = answer.get("orderData").record();
    // Turns missing fields into an empty record. Orders from takeLastOrders() have no
    // `additionalArgs`.
    const auto copy = [](const ValueRecord* fields) {
        return make<ValueRecord>(fields ? fields->fields() : std::vector<ValueRecord::Field>());
    };
    const Ref<IAsyncResult> given =
        bank_->produce(make<bank::BankTransaction>(orderId, product, copy(args)), copy(order));
    // Only now are the goods owed. Had that failed, the purchase would stay here.
    charged_->writeBool(metaId, true);
    remove(orderId);
    if (const int bonus = product->subscriptionBonus(); bonus > 0) {
        const auto& crystals =
            injector_.get<profile::IProfile>()->coins(profile::Currency::SPECIAL);
        injector_.get<drop::IDrop>()->displayDropWindow(
            make<subscriptions::SubscriptionRewardEventContext>(),
            {make<drop::DropSourceInfoFromCurrency>(crystals, bonus)});
    }
    // take() passes this value on to those who asked for the check, and they read it as a bool, so
    // the bank's own result is replaced by true.
    return make<MappedAsyncResult>(given, [](const Value&) { return true; });
}

void UnchekedTransactions::takeLastOrders() {
    const auto together = storage_->beginTransaction(this);
    const Finally save([&] { together->release(); });
    // On the first run the server's orders are noted as paid and no goods are given. On later runs
    // an unknown order becomes a record to check.
    const bool begun = charged_->readBoolDef(EXISTS, false);
    if (!begun) charged_->writeBool(EXISTS, true);
    for (const auto& [metaId, value] : statistic_->lastOrders()->fields()) {
        const ValueRecord* order = value.record();
        if (!order || charged_->readBoolDef(metaId, false)) continue;
        // The three names become path segments in validate(), so an order that lacks one as
        // non-empty text can't be asked about and is passed over.
        const auto names = [&](const char* key) {
            const Value name = order->get(key);
            return name.isText() && name != "";
        };
        if (!names("orderId") || !names("bankId") || !names("productId")) continue;
        const std::string orderId = order->get("orderId").toText();
        // Already in this list: it is paid when its check comes back.
        if (charged_->readBoolDef(orderId, false) || find(orderId) >= 0) continue;
        if (!begun) {
            charged_->writeBool(metaId, true);
        } else {
            // This just queues the order. The update() below raises the sign, and the check comes
            // from the sign or from the task on the way home.
            records_->addItem(toJson(Value::makeRecord({{"orderId", order->get("orderId")},
                                                        {"bankId", order->get("bankId")},
                                                        {"productId", order->get("productId")}})));
        }
    }
    update();
}

int UnchekedTransactions::find(const std::string& orderId) const {
    for (int i = 0; i < records_->length(); ++i) {
        const std::string text = records_->getItemAt(i).toText();
        // A cheap search in the text saves parsing most records. It may hit too much: "12" is also
        // found in the record of order "123", so the parsed id decides.
        if (text.find(orderId) == std::string::npos) continue;
        if (parseJson(text).record()->get("orderId") == orderId) return i;
    }
    return -1;
}

// An unknown id changes nothing. The trigger isn't touched here; the proxy in check() updates it
// afterwards.
void UnchekedTransactions::remove(const std::string& orderId) {
    const int index = find(orderId);
    if (index >= 0) records_->removeItemAt(index);
}

void SocialWebBillingConfig::configure() {
    Config::configure<bank::BankConfig, service::ServiceConfig>();
    variables::VariablesProvider::mapToInjector(injector(), UnchekedTransactions::LIST);
    variables::VariablesProvider::mapToInjector(injector(), UnchekedTransactions::CHARGED);
    // The task, the sign and the billing must share one object, since the trigger lives in it.
    map<IUnchekedTransactions>().toSingleton();
    map<IWebBilling>().toSingleton();
    mediator<panelNotifies::IPanelNotifyView, UnchekedTransactionsNotifyMeditor,
             panelNotifies::IsRightPanel>();
    command<displayScreen::NtfRequestScreenEnterTasks, CheckSocialWebBilling>();
}

}  // namespace model::socialWebBilling
