#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "platform/core/object.h"

namespace utils {

/// What its owner ends by hand: any object.
using IDestroyable = Object;

/// A pending change that was reserved: `apply()` commits it, `release()` alone drops it.
class ISuspendedTransaction : public virtual ISuspended {
public:
    virtual void apply() = 0;
};

/// Several handles as one, released in the given order: all of them, even when one throws.
class SuspendedCollection final : public ISuspended {
public:
    explicit SuspendedCollection(std::vector<Ref<ISuspended>> handles)
        : handles_(std::move(handles)) {}
    template <class... Handles>
    explicit SuspendedCollection(const Ref<Handles>&... handles) : handles_{handles...} {}

    void release() override;
    std::string toString() const override;

private:
    std::vector<Ref<ISuspended>> handles_;
};

/// Calls a function when released, once, however often and from wherever that happens.
class SuspendedWithCallback : public virtual ISuspended {
public:
    explicit SuspendedWithCallback(std::function<void()> callback)
        : callback_(std::move(callback)) {}

    void release() override;

private:
    std::function<void()> callback_;
};

/// Lets several places release a handle that may be released only once.
class SafeSuspended final : public ISuspended {
public:
    explicit SafeSuspended(Ref<ISuspended> handle) : handle_(std::move(handle)) {}

    void release() override;

private:
    Ref<ISuspended> handle_;
};

/// Stands for nothing, but must be released exactly once.
class EmptySuspended final : public ISuspended {
public:
    void release() override;

private:
    bool released_ = false;
};

/// Stands where a handle is wanted and there is nothing to undo.
class NoSuspended final : public ISuspended {
public:
    static const Ref<NoSuspended> INSTANCE;
    void release() override {}
};
inline const Ref<NoSuspended> NoSuspended::INSTANCE = make<NoSuspended>();

/// A function that releases `handle` and then calls `call` with the bound arguments and, if it
/// wants them, its own. Ends a hold (a lock, a waiting indicator) at the moment when an answer
/// comes.
template <class Call, class... Bound>
auto unsuspendAndCall(Ref<ISuspended> handle, Call call, Bound... bound) {
    return [=]<class... Args>(Args&&... args) {
        handle->release();
        if constexpr (std::is_invocable_v<const Call&, const Bound&..., Args...>) {
            return std::invoke(call, bound..., std::forward<Args>(args)...);
        } else {
            return std::invoke(call, bound...);
        }
    };
}
inline auto unsuspendAndCall(Ref<ISuspended> handle) {
    return unsuspendAndCall(std::move(handle), [] {});
}

/// Forgets functions of which one may be running right now: what they captured stays until the turn
/// ends.
template <class Functions>
void forget(Functions& functions) {
    const Turn turn;
    Turn::leave(new Functions(std::exchange(functions, Functions())),
                [](void* remains) { delete static_cast<Functions*>(remains); });
}

}  // namespace utils
