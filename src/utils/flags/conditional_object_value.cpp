#include "utils/flags/conditional_object_value.h"

namespace utils {

Value ConditionalObjectValue::store(Value value) {
    return condition_() ? ObservableValue::store(std::move(value)) : this->value();
}

Value ConditionalObjectValue::storeAndNotify(Value value, bool forced) {
    return condition_() ? ObservableValue::storeAndNotify(std::move(value), forced) : this->value();
}

std::string SuspendedObjectValue::toString() const {
    return "SuspendedObjectValue(" + value().toText() + ", suspended=" + accepts_->toString() + ")";
}

}  // namespace utils
