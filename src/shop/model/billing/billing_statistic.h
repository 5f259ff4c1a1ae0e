#pragma once

#include <string>

#include "platform/core/observable.h"
#include "services/model/service/service.h"
#include "services/model/settings/local_settings.h"

namespace model::billing {

/// What the player has bought with real money, as the game server counts it. The device remembers
/// the figures until the server has answered.
class BillingStatistic final : public virtual Object {
public:
    explicit BillingStatistic(Inject in);
    void init() override;

    ObservableValue<int>& ordersAmount() const { return *ordersAmount_; }
    ObservableValue<double>& totalPaid() const { return *totalPaid_; }
    bool paying() const { return !lastProductId().empty(); }
    /// Empty for a player who has bought nothing.
    std::string lastProductId() const;

    /// The server has answered, or can't.
    Ref<ITrigger> readyStatus() const { return ready_; }
    /// By the server's ids of the orders; null until `lastOrdersReady`.
    const Ref<ValueRecord>& lastOrders() const { return lastOrders_; }
    Ref<ITrigger> lastOrdersReady() const { return lastOrdersReady_; }

private:
    void reload();
    void take(const ValueRecord& result);

    Injector& injector_;
    Ref<service::IService> service_;
    Ref<settings::ILocalSettings> settings_;
    const Ref<ObservableValue<int>> ordersAmount_ = make<ObservableValue<int>>();
    const Ref<ObservableValue<double>> totalPaid_ = make<ObservableValue<double>>();
    Ref<ValueRecord> lastOrders_;
    const Ref<Trigger> ready_ = make<Trigger>();
    const Ref<Trigger> lastOrdersReady_ = make<Trigger>();
};
using IBillingStatistic = BillingStatistic;

}  // namespace model::billing
