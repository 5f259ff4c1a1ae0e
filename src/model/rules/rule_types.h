#pragma once

#include <string>
#include <type_traits>

#include "model/rules/rule_assets.h"
#include "platform/core/random.h"
#include "utils/comporator.h"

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

// The other types look at services of modules above this one. So each takes the class of what it
// looks at, and the module that has it adds the type:
//
//     Type::add<PropertyScaleAsset<IProfilePropertyScale>>("propertyScale");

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

/// "propertyScale": compares a scale of the player's profile, such as the pet's mood.
template <class Scale>
class PropertyScaleAsset final : public SubjectRuleAsset<Scale> {
public:
    PropertyScaleAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset<Scale>(container, element),
          scale_(this->getFirst("scale")),
          comparison_{this->template getFirstEnum<Comporator>("cmp"),
                      this->getFirstNumber("value")} {}

protected:
    Ref<Scale> subject(Injector& injector) const override { return injector.get<Scale>(scale_); }
    bool holds(const Scale& scale) const override { return comparison_.holds(scale.value()); }

private:
    std::string scale_;
    Comparison comparison_;
};

/// "totalLocationsPower": compares the energy of all places together.
template <class TotalPower>
class TotalLocationsPowerAsset final : public SubjectRuleAsset<TotalPower> {
public:
    TotalLocationsPowerAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset<TotalPower>(container, element),
          comparison_{this->template getFirstEnum<Comporator>("cmp"),
                      this->getFirstNumber("value")} {}

protected:
    Ref<TotalPower> subject(Injector& injector) const override {
        return injector.get<TotalPower>();
    }
    bool holds(const TotalPower& power) const override {
        return comparison_.holds(power.totalPower());
    }

private:
    Comparison comparison_;
};

/// "flagActive": a flag of the player's profile is on, or off.
template <class Flag>
class FlagActiveAsset final : public SubjectRuleAsset<Flag> {
public:
    FlagActiveAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset<Flag>(container, element),
          flag_(this->getFirst("flag")),
          value_(this->getFirstBool("value")) {}

protected:
    Ref<Flag> subject(Injector& injector) const override { return injector.get<Flag>(flag_); }
    bool holds(const Flag& flag) const override { return flag.triggerValue() == value_; }

private:
    std::string flag_;
    bool value_;
};

/// "inventory": compares how many of an item the player has. `Inventory` lists the items' records.
template <class Inventory, class Item>
class InventoryAsset final : public SubjectRuleAsset<Item> {
public:
    InventoryAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset<Item>(container, element),
          inventoryItem_(this->getFirst("inventoryItem")),
          comparison_{this->template getFirstEnum<Comporator>("cmp"),
                      static_cast<double>(this->getFirstInt("amount"))} {}

protected:
    /// Items belong to the data files' own services, whoever asks.
    Ref<Item> subject(Injector&) const override {
        Injector& injector = this->env().injector();
        return injector.get<Inventory>()->getInventoryAsset(inventoryItem_)->itemInstance();
    }
    bool holds(const Item& item) const override { return comparison_.holds(item.amount()); }

private:
    std::string inventoryItem_;
    Comparison comparison_;
};

/// "questGoalCompleted": a goal of the story is reached, or not yet. `Goals` lists the goals'
/// records.
template <class Goals>
class QuestGoalCompletedAsset final : public SubjectRuleAsset<ITrigger> {
public:
    QuestGoalCompletedAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          goal_(assetFromStorage<Goals>("goal")),
          value_(getFirstBool("value", true)) {}

protected:
    Ref<ITrigger> subject(Injector&) const override { return goal_->getInstance()->completed(); }
    bool holds(const ITrigger& completed) const override {
        return completed.triggerValue() == value_;
    }

private:
    Ref<typename Goals::Asset> goal_;
    bool value_;
};

}  // namespace model::rules
