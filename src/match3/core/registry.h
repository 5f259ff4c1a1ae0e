#pragma once

#include <algorithm>
#include <vector>

#include "platform/core/object.h"

namespace match3 {

/// Members in the order in which they came, or in ascending order of a key; each only once. They
/// may come and go while somebody works through a `copy()`.
template <class Member>
class Registry {
public:
    /// False when it was there already.
    bool add(Member& member) {
        if (contains(member)) return false;
        members_.emplace_back(&member);
        return true;
    }
    template <class Key>
    bool add(Member& member, Key&& key) {
        if (contains(member)) return false;
        const auto place =
            std::find_if(members_.begin(), members_.end(),
                         [&](const Ref<Member>& each) { return key(*each) > key(member); });
        members_.insert(place, Ref<Member>(&member));
        return true;
    }
    /// False when it wasn't there.
    bool remove(const Member& member) {
        return std::erase_if(members_,
                             [&](const Ref<Member>& each) { return each.get() == &member; }) > 0;
    }
    void clear() { members_.clear(); }

    bool contains(const Member& member) const {
        return std::any_of(members_.begin(), members_.end(),
                           [&](const Ref<Member>& each) { return each.get() == &member; });
    }
    size_t size() const { return members_.size(); }
    bool empty() const { return members_.empty(); }
    auto begin() const { return members_.begin(); }
    auto end() const { return members_.end(); }
    const Ref<Member>& operator[](size_t index) const { return members_[index]; }
    std::vector<Ref<Member>> copy() const { return members_; }

private:
    std::vector<Ref<Member>> members_;
};

}  // namespace match3
