#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "utils/workflow/suspended.h"

namespace utils {

/// Anything that can be held for a while: a lock, an indicator, a feature, an item of a list.
class ISuspendable : public virtual Object {
public:
    /// Holds it for `owner`, until the returned handle is released. An owner may hold several
    /// times, each with a handle of its own.
    virtual Ref<ISuspended> suspend(Object* owner) = 0;
};

/// Stands where holds are to be ignored.
class NoSuspendable final : public ISuspendable {
public:
    static const Ref<NoSuspendable> INSTANCE;
    Ref<ISuspended> suspend(Object*) override { return NoSuspended::INSTANCE; }
};
inline const Ref<NoSuspendable> NoSuspendable::INSTANCE = make<NoSuspendable>();

using EmptySuspendable = NoSuspendable;

using SuspendFunction = std::function<Ref<ISuspended>(Object* owner)>;

/// Turns a function into something that can be held.
class SuspendableFunction final : public ISuspendable {
public:
    explicit SuspendableFunction(SuspendFunction produce) : produce_(std::move(produce)) {}

    Ref<ISuspended> suspend(Object* owner) override { return produce_(owner); }

private:
    SuspendFunction produce_;
};

/// Holds something while its switch is on. Bindings reach the switch as "suspend".
class Suspender final : public ISuspended {
public:
    explicit Suspender(SuspendFunction suspend, Object* target = nullptr)
        : function_(std::move(suspend)), target_(target) {}
    explicit Suspender(const Ref<ISuspendable>& suspendable, Object* target = nullptr)
        : Suspender([suspendable](Object* owner) { return suspendable->suspend(owner); }, target) {}

    bool suspend() const { return suspended_; }
    void setSuspend(bool suspend);
    /// Switches off for good.
    void release() override;

    const PropertyTable* properties() const override;

protected:
    void onDestroy() override { release(); }

private:
    SuspendFunction function_;
    Weak<Object> target_;
    bool suspended_ = false;
    Ref<ISuspended> handle_;
};

/// Passes holds on to whatever its target is at the moment. Holds that are open when the target
/// changes move along; those taken without a target wait for one.
class SuspendableProxy final : public ISuspendable {
public:
    explicit SuspendableProxy(Ref<ISuspendable> target = nullptr) : target_(std::move(target)) {}

    void setSuspendable(const Ref<ISuspendable>& target);
    Ref<ISuspended> suspend(Object* owner) override;

private:
    struct Hold final : public virtual Object {
        Weak<Object> owner;
        Ref<ISuspended> handle;
        bool open = true;
    };

    Ref<ISuspendable> target_;
    std::vector<Ref<Hold>> holds_;
};

}  // namespace utils
