#pragma once

#include <functional>
#include <string_view>
#include <utility>

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::rules {

/// A rule that is followed: true while it holds. It asks its question anew whenever something that
/// it follows tells of a change.
class Rule final : public ITrigger {
public:
    /// What becomes of the value when the rule ends.
    enum class AtEnd { Keep, BecomeFalse };

    explicit Rule(std::function<bool()> holds, AtEnd atEnd = AtEnd::Keep)
        : holds_(std::move(holds)), atEnd_(atEnd) {}
    void init() override { value_ = holds_(); }

    /// An empty property means all.
    Ref<Rule> follow(const Ref<INotifyPropertyChanged>& source, std::string_view property = {});
    Ref<Rule> follow(const Ref<ITrigger>& source);

    bool triggerValue() const override { return value_; }
    TriggerSignal& triggerSignal() override { return signal_; }

protected:
    void onDestroy() override;

private:
    void updateRuleStatus(bool value);

    const std::function<bool()> holds_;
    const AtEnd atEnd_;
    bool value_ = false;
    std::vector<Slot> following_;
    TriggerSignal signal_;
};

}  // namespace model::rules
