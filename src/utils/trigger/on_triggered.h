#pragma once

#include <functional>

#include "utils/trigger/trigger_listener.h"

namespace utils {

/// Runs a function once, as soon as a trigger is true, and lets go then. It keeps itself alive
/// until that has happened or it is released, so nobody has to hold it. `onTriggered` makes one.
class OnTriggered final : public ISuspended, private Tie {
public:
    OnTriggered(Object* owner, Ref<ITrigger> trigger, std::function<void()> handler, bool deferred)
        : owner_(owner),
          trigger_(std::move(trigger)),
          handler_(std::move(handler)),
          deferred_(deferred) {}
    void init() override;

    void release() override;
    /// From now on it lives only as long as somebody holds it.
    Ref<OnTriggered> weaky();

protected:
    void onDestroy() override { release(); }

private:
    void ownerEnded() override { release(); }
    void fire();

    Object* owner_;
    Ref<ITrigger> trigger_;
    std::function<void()> handler_;
    bool deferred_;
    Slot slot_;
    Ref<OnTriggered> self_;
};

/// Calls `handler` once, as soon as `trigger` is true, unless `owner` ends before. If it is true
/// now, that happens at once or, `deferred`, right after the current turn, whatever the trigger
/// says by then.
Ref<OnTriggered> onTriggered(Object* owner, Ref<ITrigger> trigger, std::function<void()> handler,
                             bool deferred = false);

/// Releases a handle as soon as a trigger is true.
Ref<OnTriggered> unsuspendOnTriggered(Ref<ITrigger> trigger, Ref<ISuspended> handle,
                                      bool deferred = false);

/// Releases a handle as soon as a trigger is false.
Ref<OnTriggered> suspendWhileTriggered(const Ref<ITrigger>& trigger, Ref<ISuspended> handle,
                                       bool deferred = false);

}  // namespace utils
