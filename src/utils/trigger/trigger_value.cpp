/*
 * Turns the signals of a trigger into changes of the property "value", which can also be read
 * through the property table.
 */
#include "utils/trigger/trigger_value.h"

namespace utils {

void TriggerValue::init() {
    slot_ = trigger_->triggerSignal().add(this, [this](ITrigger& trigger) {
        propertyChanged_.dispatch(*this, "value", trigger.triggerValue());
    });
}

Ref<TriggerValue> TriggerValue::weaky() {
    propertyChanged_.onClearListeners([this] { release(); });
    return this;
}

void TriggerValue::release() {
    // From here on `value` reads false, and a further release does nothing.
    const auto trigger = std::exchange(trigger_, nullptr);
    if (!trigger) return;
    const Turn turn;
    trigger->triggerSignal().remove(slot_);
    propertyChanged_.removeAll();
}

const PropertyTable* TriggerValue::properties() const {
    static const PropertyTable table = PropertyTable().add<&TriggerValue::value>("value");
    return &table;
}

}  // namespace utils
