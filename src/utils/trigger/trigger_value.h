#pragma once

#include <utility>

#include "utils/trigger/trigger.h"

namespace utils {

/// A trigger as a property "value", for bindings.
class TriggerValue final : public INotifyPropertyChanged, public ISuspended {
public:
    explicit TriggerValue(Ref<ITrigger> trigger) : trigger_(std::move(trigger)) {}
    void init() override;

    bool value() const { return trigger_ && trigger_->triggerValue(); }
    NotifyPropertyChangedSignal& propertyChangedSignal() override { return propertyChanged_; }

    /// Lets go of the trigger when the last listener leaves.
    Ref<TriggerValue> weaky();
    void release() override;

    const PropertyTable* properties() const override;

private:
    Ref<ITrigger> trigger_;
    Slot slot_;
    WeakySignal<INotifyPropertyChanged&, std::string_view, const Value&> propertyChanged_;
};

}  // namespace utils
