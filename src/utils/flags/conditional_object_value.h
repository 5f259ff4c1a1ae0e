#pragma once

#include <functional>
#include <string>
#include <utility>

#include "platform/core/observable.h"
#include "utils/trigger/trigger.h"

namespace utils {

/// A value that accepts a new one only while a condition allows it: the result of a window that
/// must not close yet. What is refused is lost, not put off.
class ConditionalObjectValue : public ObservableValue<Value> {
public:
    ConditionalObjectValue(Value value, std::function<bool()> condition)
        : ObservableValue(std::move(value)), condition_(std::move(condition)) {}

protected:
    Value store(Value value) override;
    Value storeAndNotify(Value value, bool forced) override;

private:
    std::function<bool()> condition_;
};

/// A value that can be held: it refuses new ones while somebody does. Made with
/// `activateWhileSuspended`, it accepts them only then.
class SuspendedObjectValue final : public ConditionalObjectValue, public ISuspendable {
public:
    explicit SuspendedObjectValue(Value value, bool activateWhileSuspended = false)
        : ConditionalObjectValue(std::move(value), [this] { return accepts_->triggerValue(); }),
          accepts_(make<SuspendedTrigger>(activateWhileSuspended)) {}

    Ref<ISuspended> suspend(Object* owner) override { return accepts_->suspend(owner); }
    std::string toString() const override;

private:
    Ref<SuspendedTrigger> accepts_;
};

/// One listener as a release handle, to be kept with the other handles of its owner.
class SuspendedSlot final : public ISuspended {
public:
    explicit SuspendedSlot(Slot slot) : slot_(std::move(slot)) {}
    void release() override { std::exchange(slot_, Slot()).remove(); }

private:
    Slot slot_;
};

/// Observable values give slots, too.
using SuspendedConnection = SuspendedSlot;

}  // namespace utils
