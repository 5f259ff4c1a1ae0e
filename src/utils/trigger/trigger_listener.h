#pragma once

#include <utility>
#include <vector>

#include "utils/trigger/trigger.h"

namespace utils {

/// The base of triggers that sum up other triggers. The value is kept, so reading it costs nothing;
/// only real changes of it are told.
class TriggerListener : public virtual ITrigger, public virtual ITriggerSlot {
public:
    void init() override;

    bool triggerValue() const override { return value_; }
    TriggerSignal& triggerSignal() override { return signal_; }

    /// A trigger that is a source already isn't connected again.
    void connect(const Ref<ITrigger>& trigger) override;
    void remove(const Ref<ITrigger>& trigger) override;
    /// Lets go of all sources; the value is false from then on.
    void clear();
    /// Lets go of all sources, and of all listeners.
    void release();

    std::string toString() const override;

protected:
    struct Source {
        Ref<ITrigger> trigger;
        Slot slot;
    };

    explicit TriggerListener(std::vector<Ref<ITrigger>> sources) : initial_(std::move(sources)) {}

    /// The value for these sources, of which there is at least one.
    virtual bool sumUp(const std::vector<Source>& sources) const = 0;

    WeakySignal<ITrigger&> signal_;

private:
    void update();

    std::vector<Ref<ITrigger>> initial_;
    std::vector<Source> sources_;
    bool value_ = false;
};

/// True while all of its sources are, and there is one.
class AndTrigger : public TriggerListener {
public:
    explicit AndTrigger(std::vector<Ref<ITrigger>> sources) : TriggerListener(std::move(sources)) {}
    template <class... Sources>
    explicit AndTrigger(const Ref<Sources>&... sources) : TriggerListener({sources...}) {}

    /// Lets go of the sources for good when the last listener leaves.
    Ref<AndTrigger> weaky();

protected:
    bool sumUp(const std::vector<Source>& sources) const override;
};

/// True while any of its sources is.
class OrTrigger final : public TriggerListener {
public:
    explicit OrTrigger(std::vector<Ref<ITrigger>> sources) : TriggerListener(std::move(sources)) {}
    template <class... Sources>
    explicit OrTrigger(const Ref<Sources>&... sources) : TriggerListener({sources...}) {}

    /// Lets go of the sources for good when the last listener leaves.
    Ref<OrTrigger> weaky();

protected:
    bool sumUp(const std::vector<Source>& sources) const override;
};

/// The opposite of its source. It passes on whatever the source tells, changed or not.
class NotTrigger final : public ITrigger {
public:
    explicit NotTrigger(Ref<ITrigger> source) : source_(std::move(source)) {}
    void init() override;

    bool triggerValue() const override { return source_ && !source_->triggerValue(); }
    TriggerSignal& triggerSignal() override { return signal_; }

    /// Lets go of the source for good when the last listener leaves.
    Ref<NotTrigger> weaky();
    void release();

private:
    Ref<ITrigger> source_;
    Slot slot_;
    WeakySignal<ITrigger&> signal_;
};

/// Triggers built inline for one consumer; with its listener they let go of their sources, too:
///
///     onTriggered(this, allTrue(ready, notTrue(busy)), [this] { begin(); });
template <class... Sources>
Ref<ITrigger> allTrue(const Ref<Sources>&... sources) {
    return make<AndTrigger>(sources...)->weaky();
}
template <class... Sources>
Ref<ITrigger> anyTrue(const Ref<Sources>&... sources) {
    return make<OrTrigger>(sources...)->weaky();
}
inline Ref<ITrigger> notTrue(const Ref<ITrigger>& source) {
    return make<NotTrigger>(source)->weaky();
}

}  // namespace utils
