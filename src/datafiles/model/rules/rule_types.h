#pragma once

#include <algorithm>
#include <type_traits>
#include <vector>

#include "datafiles/model/rules/rule_assets.h"
#include "platform/core/random.h"
#include "utils/comparison/comporator.h"

namespace model::rules {

/// "chance": holds by chance, anew each time it is asked.
class ChanceAsset final : public RuleAsset {
public:
    ChanceAsset(assets::IAssetsContainer& container, XmlElement& element)
        : RuleAsset(container, element), chance_(getFirstNumber("chance")) {}

    bool check(Injector&) const override { return Random::shared().next() < chance_; }
    Ref<Rule> createRuleInstance(Injector&) const override {
        throw Error("Правило chance нельзя использовать в качестве активного");
    }

private:
    double chance_;
};

/// The base of rules about one thing: a trigger, or an object that tells of its properties.
template <class Subject>
class SubjectRuleAsset : public RuleAsset {
public:
    using RuleAsset::RuleAsset;

    bool check(Injector& injector) const final { return holds(*subject(injector)); }
    Ref<Rule> createRuleInstance(Injector& injector) const final {
        const Ref<Subject> watched = subject(injector);
        const auto rule = make<Rule>(
            [self = Ref<const SubjectRuleAsset>(this), watched] { return self->holds(*watched); });
        if constexpr (std::is_base_of_v<ITrigger, Subject>) {
            return rule->follow(Ref<ITrigger>(watched));
        } else {
            return rule->follow(Ref<INotifyPropertyChanged>(watched));
        }
    }

protected:
    virtual Ref<Subject> subject(Injector& injector) const = 0;
    virtual bool holds(const Subject& subject) const = 0;
};

/// A comparison with a number of the data file: <cmp>ge</cmp><value>50</value>.
struct Comparison {
    Comporator* cmp;
    double value;

    bool holds(double observed) const { return cmp->apply(observed, value); }
};

/// The base of rules that want several things to be so, or not so.
class ConditionsRuleAsset : public RuleAsset {
public:
    using RuleAsset::RuleAsset;

    bool check(Injector& injector) const final { return allHold(conditions(injector)); }
    /// Without any condition the check holds, but the followed rule never does.
    Ref<Rule> createRuleInstance(Injector& injector) const final {
        const std::vector<Condition> all = conditions(injector);
        const auto rule =
            make<Rule>([all] { return !all.empty() && allHold(all); }, Rule::AtEnd::BecomeFalse);
        for (const Condition& each : all) rule->follow(each.trigger);
        return rule;
    }

protected:
    struct Condition {
        Ref<ITrigger> trigger;
        bool wanted = true;
    };
    virtual std::vector<Condition> conditions(Injector& injector) const = 0;

private:
    static bool allHold(const std::vector<Condition>& all) {
        return std::ranges::all_of(
            all, [](const Condition& each) { return each.trigger->triggerValue() == each.wanted; });
    }
};

}  // namespace model::rules
