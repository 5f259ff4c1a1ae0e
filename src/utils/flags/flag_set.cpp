#include "utils/flags/flag_set.h"

#include <algorithm>

#include "utils/workflow/hold.h"

namespace utils {

Set& Set::put(const Value& flag) {
    if (has(flag)) return *this;
    flags_.push_back(flag);
    updateTriggers();
    added_.dispatch(*this, flag);
    return *this;
}

Set& Set::remove(const Value& flag) {
    if (!has(flag)) return *this;
    std::erase(flags_, Value(flag));
    updateTriggers();
    removed_.dispatch(*this, flag);
    return *this;
}

bool Set::hasAll(const std::vector<Value>& flags) const {
    return std::ranges::all_of(flags, [this](const Value& flag) {
        return std::ranges::find(flags_, flag) != flags_.end();
    });
}

Ref<ITrigger> Set::triggerFor(std::vector<Value> flags) {
    std::erase_if(triggers_, [](const Awaited& each) { return !each.trigger; });
    const Ref<Trigger> trigger = make<Trigger>(hasAll(flags));
    triggers_.push_back({trigger, std::move(flags)});
    return trigger;
}

void Set::updateTriggers() {
    for (const Awaited& each : std::vector(triggers_)) {
        if (each.trigger) each.trigger->setTriggerValue(hasAll(each.flags));
    }
}

void CountingSet::count(const Value& flag) {
    const auto found = std::ranges::find(counts_, flag, &std::pair<Value, int>::first);
    if (found != counts_.end()) {
        ++found->second;
        return;
    }
    counts_.emplace_back(flag, 1);
    present_->put(flag);
    added_.dispatch(*this, flag);
}

void CountingSet::uncount(const Value& flag) {
    const auto found = std::ranges::find(counts_, flag, &std::pair<Value, int>::first);
    if (found == counts_.end() || --found->second > 0) return;
    counts_.erase(found);
    present_->remove(flag);
    removed_.dispatch(*this, flag);
}

Ref<ISuspended> SuspendedSet::put(const Value& flag) {
    const auto handle = make<SuspendedWithCallback>([self = Weak<SuspendedSet>(this), flag] {
        if (self) self->uncount(flag);
    });
    return holdBy(handle, [&] { count(flag); });
}

void AndSet::add(const Ref<ISet>& set) {
    for (const Value& each : set->flags()) count(each);
    members_.push_back(
        {set, set->onFlagAdded().add(this, [this](ISet&, const Value& flag) { count(flag); }),
         set->onFlagRemoved().add(this, [this](ISet&, const Value& flag) { uncount(flag); })});
}

void AndSet::remove(const Ref<ISet>& set) {
    const auto found = std::ranges::find(members_, set, &Member::set);
    if (found == members_.end()) return;
    const Member member = std::move(*found);
    members_.erase(found);
    Slot(member.added).remove();
    Slot(member.removed).remove();
    for (const Value& each : member.set->flags()) uncount(each);
}

void AndSet::clear() {
    while (!members_.empty()) remove(Ref(members_.back().set));
}

}  // namespace utils
