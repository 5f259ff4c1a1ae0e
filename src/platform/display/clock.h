#pragma once

#include <functional>
#include <vector>

#include "platform/core/object.h"

class Clock;

/// Ticks may add up to a hair less than the whole that they make. Times this close are the same.
constexpr double SAME_MOMENT = 1e-9;

/// Moves with a clock.
class IAnimatable : public virtual Object {
public:
    virtual void advanceTime(double seconds) = 0;
};

/// Moves with a clock, after all that is an `IAnimatable`.
class IActiveAnimatable : public virtual Object {
public:
    /// Tells whether it is still moving.
    virtual bool advanceTime(double seconds) = 0;
};

/// Does something to a target, or for it, and leaves its clock when that is done: a tween, a
/// delayed call. It is on one clock at a time.
class Motion : public IAnimatable {
public:
    virtual const Object* target() const = 0;

protected:
    Clock* clock() const { return clock_; }
    virtual void clockChanged() {}

private:
    friend class Clock;
    Clock* clock_ = nullptr;
};

/// Advances what was added to it, in that order, and keeps it until it is removed. Objects may add
/// and remove themselves and others while it ticks: a new one first moves with the next tick.
class Clock : public virtual Object {
public:
    /// Adding twice is adding once.
    virtual void add(const Ref<IAnimatable>& animatable);
    virtual void remove(IAnimatable* animatable);
    virtual bool contains(const IAnimatable* animatable) const;

    /// Takes away the tweens and delayed calls of a target, without completing them.
    virtual void removeTweens(const Object* target);
    virtual bool containsTweens(const Object* target) const;

    virtual void addActive(const Ref<IActiveAnimatable>& animatable);
    virtual void removeActive(IActiveAnimatable* animatable);
    /// Whether something of the active list moved in the last tick.
    virtual bool active() const { return active_; }

    /// Calls once after `seconds` of this clock. An owner that ends takes its calls along.
    virtual Ref<IAnimatable> delayCall(Object* owner, double seconds, std::function<void()> call);

    virtual void advanceTime(double seconds);
    virtual double elapsedTime() const { return elapsed_; }
    /// Drops everything, without completing it.
    virtual void clear();

protected:
    void onDestroy() override { Clock::clear(); }

private:
    struct Entry {
        Ref<IAnimatable> item;
        Motion* motion;
    };
    /// While the lists are walked, what is removed leaves a hole behind.
    class Walk;
    void drop(Entry& entry);

    std::vector<Entry> list_;
    std::vector<Ref<IActiveAnimatable>> activeList_;
    double elapsed_ = 0;
    int walks_ = 0;
    bool active_ = false;
};
