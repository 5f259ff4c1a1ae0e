#pragma once

#include <functional>

#include "utils/binding/notify_property_changed.h"
#include "utils/workflow/suspendable.h"

namespace utils {

class ITrigger;

/// Carries the trigger itself; its value may have changed.
using TriggerSignal = Signal<ITrigger&>;

/// A yes or no that can be watched: a service is ready, a window is open, the sound is on.
class ITrigger : public virtual Object {
public:
    virtual bool triggerValue() const = 0;
    virtual TriggerSignal& triggerSignal() = 0;
};

/// Takes triggers of other modules: reasons for a thing to be so, or conditions that must all hold.
class ITriggerSlot : public virtual Object {
public:
    virtual void connect(const Ref<ITrigger>& trigger) = 0;
    virtual void remove(const Ref<ITrigger>& trigger) = 0;
};

/// A trigger that is set by hand and says when the new value is in effect.
class IManagedTrigger : public virtual ITrigger {
public:
    virtual void setTriggerValue(bool value, std::function<void()> onDone) = 0;
};

/// A trigger that its owner sets. It tells only of real changes: the trigger signal first, then
/// "triggerValue" as a property.
class Trigger : public virtual ITrigger, public ObservableObject {
public:
    explicit Trigger(bool value = false) : value_(value) {}

    bool triggerValue() const override { return followed_ ? followed_->triggerValue() : value_; }
    void setTriggerValue(bool value);
    TriggerSignal& triggerSignal() override { return signal_; }

    /// Takes over the value of another trigger from now on; null only stops that.
    void bind(const Ref<ITrigger>& other);

    const PropertyTable* properties() const override;

private:
    bool value_;
    Ref<ITrigger> followed_;
    Slot following_;
    TriggerSignal signal_;
};

/// True while nobody holds it; made with `activateWhileSuspended`, true while somebody does.
class SuspendedTrigger : public virtual ITrigger, public virtual ISuspendable {
public:
    explicit SuspendedTrigger(bool activateWhileSuspended = false)
        : activateWhileSuspended_(activateWhileSuspended) {}

    bool triggerValue() const override { return (holds_ > 0) == activateWhileSuspended_; }
    TriggerSignal& triggerSignal() override { return signal_; }
    /// When a listener throws, the caller gets no handle, and so there is no hold.
    Ref<ISuspended> suspend(Object* owner) override;

private:
    bool activateWhileSuspended_;
    int holds_ = 0;
    TriggerSignal signal_;
};

/// The signal of a trigger that has nothing more to tell: once closed it takes no listeners.
class ClosableTriggerSignal final : public TriggerSignal {
public:
    explicit ClosableTriggerSignal(bool closed = false) : closed_(closed) {}
    /// Closes it and tells every listener for the last time, also those behind one that throws:
    /// they would wait for ever.
    void closeWith(ITrigger& trigger);

protected:
    Slot join(core::Listener* listener, Object* owner) override;

private:
    bool closed_;
};

/// A trigger that never changes.
class StaticTrigger final : public ITrigger {
public:
    static const Ref<StaticTrigger> TRUE, FALSE;

    explicit StaticTrigger(bool value) : value_(value) {}

    bool triggerValue() const override { return value_; }
    TriggerSignal& triggerSignal() override { return signal_; }
    std::string toString() const override;

private:
    bool value_;
    ClosableTriggerSignal signal_{true};
};
inline const Ref<StaticTrigger> StaticTrigger::TRUE = make<StaticTrigger>(true);
inline const Ref<StaticTrigger> StaticTrigger::FALSE = make<StaticTrigger>(false);

/// Changes once, when it is released, and tells each listener once. Services tell with it that they
/// are ready.
class ReleasebleTrigger final : public ITrigger, public ISuspended {
public:
    explicit ReleasebleTrigger(bool value) : value_(value) {}

    bool triggerValue() const override { return value_; }
    TriggerSignal& triggerSignal() override { return signal_; }
    void release() override;

private:
    bool value_;
    bool released_ = false;
    ClosableTriggerSignal signal_;
};

}  // namespace utils
