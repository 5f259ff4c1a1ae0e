#pragma once

#include <list>
#include <string>

#include "home/model/location/location_assets.h"
#include "platform/core/context.h"
#include "social/model/social/owner.h"
#include "utils/trigger/triggers_provider.h"

namespace model::hidddenObject {

/// The player has found a hidden object: where, and its name.
class NtfHiddenObjectClicked final
    : public Notice<const Ref<location::LocationAsset>&, const std::string&> {};

/// Knows which of the small things in the scenes somebody looks for. Only those are to be seen.
class HiddenObjectsResolver final : public virtual Object {
public:
    using Place = Ref<location::LocationAsset>;
    using Owner = social::Owner;

    /// Shows an object, in the homes of that owner, until the handle is released. Several may ask
    /// for the same one.
    Ref<ISuspended> requireObject(Place location, const Owner* owner, std::string name);

    /// A new trigger: true while somebody wants the object.
    Ref<ITrigger> getRequiredTrigger(Place location, const Owner* owner, std::string name) {
        return triggers_->getTrigger(std::move(location), owner, std::move(name));
    }

private:
    struct Wanted {
        Place location;
        const Owner* owner;
        std::string name;
    };
    using Triggers = TriggersProvider<Place, const Owner*, std::string>;

    bool isWanted(const Place& location, const Owner* owner, const std::string& name) const;

    std::list<Wanted> wanted_;
    const Ref<Triggers> triggers_ =
        make<Triggers>([this](const Place& location, const Owner* owner, const std::string& name) {
            return isWanted(location, owner, name);
        });
};
using IHiddenObjectsResolver = HiddenObjectsResolver;

class HiddenObjectConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::hidddenObject
