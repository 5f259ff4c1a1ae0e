#pragma once

#include <string>

#include "platform/core/context.h"
#include "services/model/service/service.h"
#include "services/model/settings/typed_settings.h"
#include "shop/model/bank/bank.h"
#include "shop/model/billing/billing_statistic.h"

namespace model::dataStorage {
class DataStorage;
}
namespace model::variables {
class Variables;
}

namespace model::socialWebBilling {

/// The purchases of which nobody knows yet whether the game server accepts them. Each is written
/// down before it is sent; its goods, the note that they were given and the end of its record are
/// saved as one step. So a purchase outlives the end of the game at any moment, and is given once.
class UnchekedTransactions final : public virtual Object {
public:
    static constexpr const char* LIST = "unchekedTransactionsList";
    static constexpr const char* CHARGED = "chargedTransactions";

    explicit UnchekedTransactions(Inject in);
    void init() override;

    Ref<ITrigger> hasUncheked() const { return hasUncheked_; }

    /// Succeeds when the player has seen his goods. It fails when the server refuses the purchase,
    /// and when it doesn't answer: then the purchase is kept and checked again. Without an order id
    /// it gets one. `waiting` is held while the player has to wait.
    Ref<IAsyncResult> addTransaction(const Ref<ISuspendable>& waiting,
                                     const bank::IBankTransaction& transaction, std::string orderId,
                                     const ValueRecord& signature);
    /// Checks all that are kept. Fails only when none of them could be checked.
    Ref<IAsyncResult> forcedCheckAll(const Ref<ISuspendable>& waiting);

private:
    /// Succeeds with whether the server has accepted it.
    Ref<IAsyncResult> check(const Ref<ISuspendable>& waiting, const std::string& orderId);
    void validate(const Ref<ValueRecord>& record, const Ref<bank::IBankProduct>& product,
                  const Ref<ISuspendable>& waiting, const Ref<IPromise>& promise);
    void take(const Ref<ValueRecord>& record, const Ref<bank::IBankProduct>& product,
              const Value& reply, const Ref<IPromise>& promise);
    Ref<IAsyncResult> pay(const ValueRecord& record, const Ref<bank::IBankProduct>& product,
                          const ValueRecord& answer);

    /// Orders that only the server remembers.
    void takeLastOrders();
    int find(const std::string& orderId) const;
    void remove(const std::string& orderId);
    void update() { hasUncheked_->setTriggerValue(records_->length() > 0); }

    Injector& injector_;
    Ref<settings::SettingsList> records_;
    Ref<variables::Variables> charged_;
    Ref<bank::IBank> bank_;
    Ref<service::IService> service_;
    Ref<billing::IBillingStatistic> statistic_;
    Ref<dataStorage::DataStorage> storage_;
    const Ref<Trigger> hasUncheked_ = make<Trigger>();
};
using IUnchekedTransactions = UnchekedTransactions;

class SocialWebBillingConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::socialWebBilling
