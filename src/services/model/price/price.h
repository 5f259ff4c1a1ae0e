#pragma once

#include "services/model/profile/currency.h"
#include "utils/binding/notify_property_changed.h"

namespace model::price {

using profile::Currency;

/// What something costs.
class IPrice : public virtual INotifyPropertyChanged {
public:
    /// Whether it can be bought at all.
    virtual bool sellable() const = 0;
    virtual Currency* currency() const = 0;
    /// To be asked only of what is sellable.
    virtual int amount() const = 0;
};

class SimplePrice final : public IPrice, public ObservableObject {
public:
    SimplePrice(Currency* currency, int amount) : currency_(currency), amount_(amount) {}

    bool sellable() const override { return true; }
    Currency* currency() const override { return currency_; }
    int amount() const override { return amount_; }

private:
    Currency* const currency_;
    const int amount_;
};

/// Not for sale.
class NoSell final : public IPrice, public ObservableObject {
public:
    static const Ref<NoSell> INSTANCE;

    bool sellable() const override { return false; }
    Currency* currency() const override { return Currency::COMMON; }
    int amount() const override { throw Error("NonSellable price"); }
};
inline const Ref<NoSell> NoSell::INSTANCE = make<NoSell>();

}  // namespace model::price
