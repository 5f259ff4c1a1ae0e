/*
 * Keeps a list of requests for objects and answers triggers from it: a trigger holds true while at
 * least one request matches its location, owner and name.
 */
#include "home/model/hidddenObject/hidden_objects.h"

#include <algorithm>

#include "utils/workflow/suspendable.h"

namespace model::hidddenObject {

Ref<ISuspended> HiddenObjectsResolver::requireObject(Place location, const Owner* owner,
                                                     std::string name) {
    // Equal requests get entries of their own, so releasing one of two leaves the object wanted. A
    // list iterator stays valid while other entries come and go.
    const auto entry = wanted_.insert(wanted_.end(), {std::move(location), owner, std::move(name)});
    triggers_->update();
    return make<SuspendedWithCallback>([self = Ref(this), entry] {
        self->wanted_.erase(entry);
        self->triggers_->update();
    });
}

bool HiddenObjectsResolver::isWanted(const Place& location, const Owner* owner,
                                     const std::string& name) const {
    return std::ranges::any_of(wanted_, [&](const Wanted& each) {
        return each.location == location && each.owner->equals(owner) && each.name == name;
    });
}

}  // namespace model::hidddenObject
