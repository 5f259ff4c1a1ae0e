/*
 * Keeps a rule's value current: each signal from a followed source asks the rule's question again,
 * and listeners are told only when the answer differs from the last one.
 */
#include "datafiles/model/rules/rule.h"

namespace model::rules {

Ref<Rule> Rule::follow(const Ref<INotifyPropertyChanged>& source, std::string_view property) {
    following_.push_back(source->propertyChangedSignal().add(
        this, [this, property = std::string(property)](INotifyPropertyChanged&,
                                                       std::string_view name, const Value&) {
            if (property.empty() || property == name) updateRuleStatus(holds_());
        }));
    return this;
}

Ref<Rule> Rule::follow(const Ref<ITrigger>& source) {
    following_.push_back(source->triggerSignal().add(this, [this] { updateRuleStatus(holds_()); }));
    return this;
}

void Rule::onDestroy() {
    // The handlers hold a bare `this`, so they must be gone before the rule is.
    for (Slot& each : following_) each.remove();
    if (atEnd_ == AtEnd::BecomeFalse) updateRuleStatus(false);
}

void Rule::updateRuleStatus(bool value) {
    if (value == value_) return;
    // Stored before the dispatch, so that listeners who ask triggerValue see the new value.
    value_ = value;
    signal_.dispatch(*this);
}

}  // namespace model::rules
