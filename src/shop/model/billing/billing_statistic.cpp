/*
 * Keeps the server's count of what the player has bought, with a copy in the local settings. At
 * the start the remembered figures are shown, then the server is asked, and asked again whenever a
 * bank product has been produced. A reply with a result replaces both the figures and the copy.
 */
#include "shop/model/billing/billing_statistic.h"

#include "shop/model/bank/bank.h"

namespace model::billing {
namespace {

// These names are both the fields of the server's reply and the keys in the settings.
constexpr const char* LAST_PRODUCT = "lastProductId";
constexpr const char* ORDERS = "ordersAmount";
constexpr const char* PAID = "totalPaid";

}  // namespace

BillingStatistic::BillingStatistic(Inject in)
    : injector_(in.injector()), service_(in.optional()), settings_(in) {}

void BillingStatistic::init() {
    ordersAmount_->setValue(settings_->readIntDef(ORDERS, 0));
    totalPaid_->setValue(settings_->readFloatDef(PAID, 0));
    injector_.get<bank::NtfBankProductProduced>()->add(this, [this](auto&&...) { reload(); });
    reload();
}

std::string BillingStatistic::lastProductId() const {
    return settings_->readStringDef(LAST_PRODUCT, "");
}

void BillingStatistic::reload() {
    // With no service to ask, the remembered figures stand.
    if (!service_) return ready_->setTriggerValue(true);
    const auto query = service_->resource("billing/statistic")->get();
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this](const Value&, const Value& reply) {
            if (const ValueRecord* result = service::resultOf(reply)) take(*result);
            ready_->setTriggerValue(true);
        });
}

void BillingStatistic::take(const ValueRecord& result) {
    const Value last = result.get(LAST_PRODUCT);
    settings_->write(LAST_PRODUCT, last.isText() ? last : Value());
    ordersAmount_->setValue(result.get(ORDERS).toInt());
    const double paid = result.get(PAID).toNumber();
    // A sum that isn't a number is shown and stored as 0.
    totalPaid_->setValue(std::isnan(paid) ? 0 : paid);
    settings_->writeInt(ORDERS, ordersAmount_->value());
    settings_->writeFloat(PAID, totalPaid_->value());
    const ValueRecord* orders = result.get("lastOrders").record();
    // A reply without orders gives an empty record, so the field isn't null once the trigger below
    // is set.
    lastOrders_ = make<ValueRecord>(orders ? orders->fields() : std::vector<ValueRecord::Field>());
    lastOrdersReady_->setTriggerValue(true);
}

}  // namespace model::billing
