/*
 * Answers questions that data files ask about places, either once or as a live rule.
 * ActiveLocationAsset uses the same holds() for both, so the two answers cannot drift apart.
 * OpenedLocationAsset hands its base class the opened triggers of the named places.
 */
#include "home/model/location/location_rules.h"

#include <algorithm>

namespace model::location {

bool ActiveLocationAsset::check(Injector& injector) const {
    return holds(*injector.get<ICurrentLocation>());
}

Ref<rules::Rule> ActiveLocationAsset::createRuleInstance(Injector& injector) const {
    const auto current = injector.get<ICurrentLocation>();
    // The rule keeps its own Ref to this asset and to the world, and is tied to the world's
    // "location" property, on which its answer depends.
    return make<rules::Rule>([self = Ref(this), current] { return self->holds(*current); },
                             rules::Rule::AtEnd::BecomeFalse)
        ->follow(Ref<INotifyPropertyChanged>(current), "location");
}

bool ActiveLocationAsset::holds(const ICurrentLocation& current) const {
    const auto isOneOf = [&](const std::vector<std::string>& names) {
        return current.location() && std::ranges::count(names, current.location()->name()) > 0;
    };
    // An unwanted place wins over a wanted one, and two empty lists hold everywhere. With no
    // current place, a rule with wanted names fails, while one with only unwanted names holds.
    return !isOneOf(unwanted_) && (wanted_.empty() || isOneOf(wanted_));
}

std::vector<rules::ConditionsRuleAsset::Condition> OpenedLocationAsset::conditions(
    Injector& injector) const {
    std::vector<Condition> all;
    for (const std::string& name : names_) {
        const auto location = injector.get<LocationAssetsList>()->getAsset(name);
        all.push_back({injector.get<ICurrentLocation>()->getStatus(location)->openedStatus()});
    }
    return all;
}

}  // namespace model::location
