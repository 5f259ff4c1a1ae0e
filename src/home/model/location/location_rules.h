#pragma once

#include "datafiles/model/rules/rule_types.h"
#include "home/model/location/current_location.h"

// What data files can ask about the places.

namespace model::location {

/// "activeLocation": the player is in one of some places, or in none of others.
class ActiveLocationAsset final : public rules::RuleAsset {
public:
    ActiveLocationAsset(assets::IAssetsContainer& container, XmlElement& element)
        : RuleAsset(container, element),
          wanted_(getPropertyList("locationClass")),
          unwanted_(getPropertyList("negativeLocationClass")) {}

    bool check(Injector& injector) const override;
    Ref<rules::Rule> createRuleInstance(Injector& injector) const override;

private:
    bool holds(const ICurrentLocation& current) const;

    const std::vector<std::string> wanted_;
    const std::vector<std::string> unwanted_;
};

/// "openedLocation": all of some places are open.
class OpenedLocationAsset final : public rules::ConditionsRuleAsset {
public:
    OpenedLocationAsset(assets::IAssetsContainer& container, XmlElement& element)
        : ConditionsRuleAsset(container, element), names_(getPropertyList("locationClass")) {}

protected:
    std::vector<Condition> conditions(Injector& injector) const override;

private:
    const std::vector<std::string> names_;
};

/// "totalLocationsPower": compares the energy of all places together.
class TotalLocationsPowerAsset final : public rules::SubjectRuleAsset<ITotalLocationsPower> {
public:
    TotalLocationsPowerAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          comparison_{getFirstEnum<Comporator>("cmp"), getFirstNumber("value")} {}

protected:
    Ref<ITotalLocationsPower> subject(Injector& injector) const override {
        return injector.get<ITotalLocationsPower>();
    }
    bool holds(const ITotalLocationsPower& power) const override {
        return comparison_.holds(power.totalPower());
    }

private:
    const rules::Comparison comparison_;
};

}  // namespace model::location
