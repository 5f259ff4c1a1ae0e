#pragma once

#include <functional>
#include <optional>
#include <utility>

#include "utils/trigger/trigger.h"

namespace utils {

/// Tells a function the value of a trigger, at once and on every change, for as long as somebody
/// holds the handler:
///
///     hold(make<TriggerHandler>(ready, [this](bool value) { button_->setEnabled(value); }));
///
/// On release the function hears false last if it heard true before, so whatever it turned on is
/// turned off. Dropping the handler without a release ends it silently.
class TriggerHandler final : public ISuspended {
public:
    TriggerHandler(Ref<ITrigger> trigger, std::function<void(bool)> handler)
        : trigger_(std::move(trigger)), handler_(std::move(handler)) {}
    void init() override;

    /// What the function hears on release instead: nothing, or true. Can be chosen once.
    Ref<TriggerHandler> keepValueOnRelease() { return choose(OnRelease::Keep); }
    Ref<TriggerHandler> setTrueOnRelease() { return choose(OnRelease::SetTrue); }

    void release() override;

private:
    enum class OnRelease { SetFalse, SetTrue, Keep };

    Ref<TriggerHandler> choose(OnRelease strategy);
    void tell(bool value);

    Ref<ITrigger> trigger_;
    std::function<void(bool)> handler_;
    OnRelease onRelease_ = OnRelease::SetFalse;
    std::optional<bool> value_;
    Slot slot_;
};

/// Holds something for `target` while a trigger is true.
class SuspendableOnTriggered final : public ISuspended {
public:
    SuspendableOnTriggered(Ref<ISuspendable> suspendable, Object* target, Ref<ITrigger> trigger)
        : hold_(make<Suspender>(suspendable, target)), trigger_(std::move(trigger)) {}
    void init() override;

    void release() override { follower_->release(); }

protected:
    void onDestroy() override { hold_->release(); }

private:
    Ref<Suspender> hold_;
    Ref<ITrigger> trigger_;
    Ref<TriggerHandler> follower_;
};

}  // namespace utils
