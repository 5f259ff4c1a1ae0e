#pragma once

#include <string>

#include "utils/binding/notify_property_changed.h"

/// A small model to be watched.
class Purse final : public utils::ObservableObject {
public:
    explicit Purse(int coins, std::string name = {}) : coins_(coins), name_(std::move(name)) {}

    int coins() const { return coins_; }
    void setCoins(int coins) { notify("coins", coins_ = coins); }

    const std::string& name() const { return name_; }
    void setName(const std::string& name) { notify("name", name_ = name); }

    const Ref<Purse>& owner() const { return owner_; }
    void setOwner(const Ref<Purse>& owner) { notify("owner", owner_ = owner); }

    using ObservableObject::notifyAll;

    const PropertyTable* properties() const override {
        static const PropertyTable table = PropertyTable()
                                               .add<&Purse::coins, &Purse::setCoins>("coins")
                                               .add<&Purse::name, &Purse::setName>("name")
                                               .add<&Purse::owner, &Purse::setOwner>("owner");
        return &table;
    }

private:
    int coins_;
    std::string name_;
    Ref<Purse> owner_;
};
