#pragma once

#include "platform/core/observable.h"

namespace model::billing {

/// What the player has bought with real money, as far as the bank has said.
class BillingStatistic final : public virtual Object {
public:
    ObservableValue<int>& ordersAmount() const { return *ordersAmount_; }
    ObservableValue<double>& totalPaid() const { return *totalPaid_; }

private:
    const Ref<ObservableValue<int>> ordersAmount_ = make<ObservableValue<int>>();
    const Ref<ObservableValue<double>> totalPaid_ = make<ObservableValue<double>>();
};
using IBillingStatistic = BillingStatistic;

}  // namespace model::billing
