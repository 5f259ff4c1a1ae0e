#pragma once

#include <algorithm>
#include <string>
#include <type_traits>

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

/// "activeLocation": the player is in one of some places, or in none of others.
template <class CurrentLocation>
class ActiveLocationAsset final : public RuleAsset {
public:
    ActiveLocationAsset(assets::IAssetsContainer& container, XmlElement& element)
        : RuleAsset(container, element),
          wanted_(getPropertyList("locationClass")),
          unwanted_(getPropertyList("negativeLocationClass")) {}

    bool check(Injector& injector) const override {
        return holds(*injector.get<CurrentLocation>());
    }
    Ref<Rule> createRuleInstance(Injector& injector) const override {
        const Ref<CurrentLocation> current = injector.get<CurrentLocation>();
        return make<Rule>([self = Ref(this), current] { return self->holds(*current); },
                          Rule::AtEnd::BecomeFalse)
            ->follow(Ref<INotifyPropertyChanged>(current), "location");
    }

private:
    bool holds(const CurrentLocation& current) const {
        const auto isOneOf = [&](const std::vector<std::string>& names) {
            return current.location() && std::ranges::count(names, current.location()->name()) > 0;
        };
        return !isOneOf(unwanted_) && (wanted_.empty() || isOneOf(wanted_));
    }

    std::vector<std::string> wanted_;
    std::vector<std::string> unwanted_;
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

/// "openedLocation": all of some places are open. `Locations` lists the places' records.
template <class CurrentLocation, class Locations>
class OpenedLocationAsset final : public ConditionsRuleAsset {
public:
    OpenedLocationAsset(assets::IAssetsContainer& container, XmlElement& element)
        : ConditionsRuleAsset(container, element), names_(getPropertyList("locationClass")) {}

protected:
    std::vector<Condition> conditions(Injector& injector) const override {
        std::vector<Condition> all;
        for (const std::string& name : names_) {
            const auto location = injector.get<Locations>()->getAsset(name);
            all.push_back({injector.get<CurrentLocation>()->getStatus(location)->openedStatus()});
        }
        return all;
    }

private:
    std::vector<std::string> names_;
};

/// "questClosed": some quests are done, and others not yet. `Quests` lists the quests' records.
template <class ClosedQuests, class Quests>
class QuestClosedAsset final : public ConditionsRuleAsset {
public:
    QuestClosedAsset(assets::IAssetsContainer& container, XmlElement& element)
        : ConditionsRuleAsset(container, element),
          closed_(getPropertyList("quest")),
          opened_(getPropertyList("openedQuest")) {}

protected:
    std::vector<Condition> conditions(Injector& injector) const override {
        const auto isClosed = [&](const std::string& name) {
            const auto quest = env().injector().template get<Quests>()->getQuestFromName(name);
            return injector.get<ClosedQuests>()->closedQuestsTrigger(quest);
        };
        std::vector<Condition> all;
        for (const std::string& name : closed_) all.push_back({isClosed(name), true});
        for (const std::string& name : opened_) all.push_back({isClosed(name), false});
        return all;
    }

private:
    std::vector<std::string> closed_;
    std::vector<std::string> opened_;
};

/// "hasPage": a diary has some pages, and lacks others. `Diaries` lists the diaries' records.
template <class Diaries>
class HasPageAsset final : public ConditionsRuleAsset {
public:
    HasPageAsset(assets::IAssetsContainer& container, XmlElement& element)
        : ConditionsRuleAsset(container, element),
          diary_(getFirst("diary")),
          pages_(getPropertyList("page")),
          pagesAbsent_(getPropertyList("absentPage")) {}

protected:
    std::vector<Condition> conditions(Injector&) const override {
        const auto diary = env().injector().template get<Diaries>()->getAsset(diary_);
        const auto has = [&](const std::string& page) {
            return diary->diaryInstance()->pagesSet()->trigger(diary->pages()->getAsset(page));
        };
        std::vector<Condition> all{{StaticTrigger::TRUE}};  // no page at all is no obstacle
        for (const std::string& page : pages_) all.push_back({has(page), true});
        for (const std::string& page : pagesAbsent_) all.push_back({has(page), false});
        return all;
    }

private:
    std::string diary_;
    std::vector<std::string> pages_;
    std::vector<std::string> pagesAbsent_;
};

/// "readPage": the player has some pages of a diary, and has read them.
template <class Diaries, class DiaryNotify>
class ReadPageAsset final : public RuleAsset {
public:
    ReadPageAsset(assets::IAssetsContainer& container, XmlElement& element)
        : RuleAsset(container, element),
          diary_(getFirst("diary")),
          pages_(getPropertyList("page")) {}

    bool check(Injector& injector) const override { return holds(*injector.get<DiaryNotify>()); }
    Ref<Rule> createRuleInstance(Injector& injector) const override {
        const Ref<DiaryNotify> unread = injector.get<DiaryNotify>();
        return make<Rule>([self = Ref(this), unread] { return self->holds(*unread); })
            ->follow(Ref<INotifyPropertyChanged>(unread->notifyView()), "notifyCount");
    }

private:
    bool holds(const DiaryNotify& unread) const {
        const auto diary = env().injector().template get<Diaries>()->getAsset(diary_);
        return std::ranges::all_of(pages_, [&](const std::string& name) {
            const auto page = diary->pages()->getAsset(name);
            return diary->diaryInstance()->pagesSet()->has(page) && !unread.isMarked(page);
        });
    }

    std::string diary_;
    std::vector<std::string> pages_;
};

}  // namespace model::rules
