#pragma once

#include <functional>
#include <utility>

#include "utils/trigger/trigger.h"

namespace utils {

/// The signal of a `ViewedTrigger`.
using ViewedSignal = ViewedSignalOf<ITrigger&>;

/// The base of triggers that follow their sources only while somebody listens to them.
class ViewedTrigger : public virtual ITrigger {
public:
    bool triggerValue() const override { return connected_ ? getValue() : calcValue(); }
    TriggerSignal& triggerSignal() override { return signal_; }

protected:
    /// The value that is kept up to date while somebody listens.
    virtual bool getValue() const = 0;
    /// The value when nobody does.
    virtual bool calcValue() const = 0;
    /// Begins to follow the sources, and ends it.
    virtual void viewConnected() = 0;
    virtual void viewDisconnected() = 0;

    void dispatchChanged() { signal_.dispatch(*this); }

private:
    void view(bool viewed);

    bool connected_ = false;
    ViewedSignal signal_{[this](bool viewed) { view(viewed); }};
};

/// A latch: opens when both triggers are true and stays open until `data` turns false, whatever
/// `restraining` does meanwhile. It works only while somebody listens; reading it before is an
/// error.
class ValveTrigger final : public ViewedTrigger {
public:
    ValveTrigger(Ref<ITrigger> restraining, Ref<ITrigger> data)
        : restraining_(std::move(restraining)), data_(std::move(data)) {}

protected:
    bool getValue() const override { return open_; }
    bool calcValue() const override;
    void viewConnected() override;
    void viewDisconnected() override;

private:
    void update();

    Ref<ITrigger> restraining_;
    Ref<ITrigger> data_;
    Slot restrainingSlot_;
    Slot dataSlot_;
    bool open_ = false;
};

/// Takes the pushed value at a push and goes back some time after the last one.
class FinalCountdownTrigger final : public ITrigger {
public:
    explicit FinalCountdownTrigger(double delayMs, bool pushedState = true)
        : delayMs_(delayMs), pushedState_(pushedState) {}

    bool triggerValue() const override { return active_ == pushedState_; }
    TriggerSignal& triggerSignal() override { return signal_; }
    void push();

private:
    void setActive(bool active);

    double delayMs_;
    bool pushedState_;
    bool active_ = false;
    Ref<ISuspended> countdown_ = NoSuspended::INSTANCE;
    TriggerSignal signal_;
};

}  // namespace utils
