#pragma once

#include <utility>
#include <vector>

#include "utils/trigger/trigger.h"

namespace utils {

/// A set of markers that can be asked, waited for and followed: which parts of the screen stay
/// visible beside a window, which buffs work, which pages of the diary are found. A flag is any
/// value; classes serve most often.
class ISet : public virtual Object {
public:
    /// Sends (the set, the flag), after the triggers of the set have changed.
    using FlagSignal = Signal<ISet&, const Value&>;

    /// Whether all of these flags are there.
    template <class... Flags>
    bool has(const Flags&... flags) const {
        return hasAll({Value(flags)...});
    }
    /// The same as a trigger, for as long as somebody holds that.
    template <class... Flags>
    Ref<ITrigger> trigger(const Flags&... flags) {
        return triggerFor({Value(flags)...});
    }

    virtual bool hasAll(const std::vector<Value>& flags) const = 0;
    virtual Ref<ITrigger> triggerFor(std::vector<Value> flags) = 0;
    virtual std::vector<Value> flags() const = 0;
    virtual FlagSignal& onFlagAdded() = 0;
    virtual FlagSignal& onFlagRemoved() = 0;
};

/// A plain set.
class Set final : public ISet {
public:
    template <class... Flags>
    explicit Set(const Flags&... flags) {
        (put(flags), ...);
    }

    /// Both give the set itself, for further calls.
    Set& put(const Value& flag);
    Set& remove(const Value& flag);

    bool hasAll(const std::vector<Value>& flags) const override;
    Ref<ITrigger> triggerFor(std::vector<Value> flags) override;
    std::vector<Value> flags() const override { return flags_; }
    FlagSignal& onFlagAdded() override { return added_; }
    FlagSignal& onFlagRemoved() override { return removed_; }

private:
    struct Awaited {
        Weak<Trigger> trigger;
        std::vector<Value> flags;
    };

    void updateTriggers();

    std::vector<Value> flags_;
    std::vector<Awaited> triggers_;
    FlagSignal added_;
    FlagSignal removed_;
};

/// What sets have in common in which a flag is there as long as anybody wants it.
class CountingSet : public ISet {
public:
    bool hasAll(const std::vector<Value>& flags) const override { return present_->hasAll(flags); }
    Ref<ITrigger> triggerFor(std::vector<Value> flags) override {
        return present_->triggerFor(std::move(flags));
    }
    std::vector<Value> flags() const override { return present_->flags(); }
    FlagSignal& onFlagAdded() override { return added_; }
    FlagSignal& onFlagRemoved() override { return removed_; }

protected:
    void count(const Value& flag);
    void uncount(const Value& flag);

private:
    Ref<Set> present_ = make<Set>();
    std::vector<std::pair<Value, int>> counts_;
    FlagSignal added_;
    FlagSignal removed_;
};

/// Gives a handle for each flag that is put; the flag stays until all of its handles are released.
class SuspendedSet final : public CountingSet {
public:
    Ref<ISuspended> put(const Value& flag);
};

/// The union of other sets.
class AndSet final : public CountingSet {
public:
    void add(const Ref<ISet>& set);
    /// A set that isn't a member is ignored.
    void remove(const Ref<ISet>& set);
    void clear();

private:
    struct Member {
        Ref<ISet> set;
        Slot added;
        Slot removed;
    };

    std::vector<Member> members_;
};

}  // namespace utils
