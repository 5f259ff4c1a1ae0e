#pragma once

#include <functional>
#include <utility>

#include "utils/package.h"
#include "utils/workflow/suspended.h"

namespace model::profile {

/// An amount that is reserved now and settled later, such as the life that a level costs: `apply`
/// charges it, `release` doesn't. The first of the two calls decides.
class ICredit : public virtual ISuspendedTransaction {
public:
    /// Whether anything could be reserved.
    virtual bool success() const = 0;
    virtual double amount() const = 0;
};

/// A reservation that a function settles. It is told whether to charge.
class CreditFromFunction final : public ICredit {
public:
    CreditFromFunction(double amount, std::function<void(bool charged)> consumer)
        : amount_(amount), consumer_(std::move(consumer)) {}

    bool success() const override { return true; }
    double amount() const override { return amount_; }
    void apply() override { settle(true); }
    void release() override { settle(false); }

private:
    void settle(bool charged) {
        if (const auto consumer = std::exchange(consumer_, nullptr)) consumer(charged);
    }

    const double amount_;
    std::function<void(bool)> consumer_;
};
/// What `IProfilePropertyScale::takeCredit` reserves of a scale.
using ProfileCredit = CreditFromFunction;

/// Nothing was reserved.
class NoCredit final : public ICredit {
public:
    bool success() const override { return false; }
    double amount() const override { return 0; }
    void apply() override {}
    void release() override {}
};

}  // namespace model::profile
