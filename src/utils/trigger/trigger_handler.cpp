/*
 * Connects a trigger to a function, or through one to a suspender, by a single subscription that
 * `init` makes and `release` ends.
 */
#include "utils/trigger/trigger_handler.h"

#include "utils/errors.h"

namespace utils {

void TriggerHandler::init() {
    // Some triggers know their value only while somebody listens.
    slot_ = trigger_->triggerSignal().add(this, [this](ITrigger& trigger) {
        const bool value = trigger.triggerValue();
        // While `value_` is still empty the listener keeps quiet, so a signal sent during `add`
        // leaves the first report to the `tell` after it.
        if (value_ && *value_ != value) tell(value);
    });
    tell(trigger_->triggerValue());
}

void TriggerHandler::tell(bool value) {
    value_ = value;
    handler_(value);
}

Ref<TriggerHandler> TriggerHandler::choose(OnRelease strategy) {
    if (onRelease_ != OnRelease::SetFalse) throw IllegalOperationError("Strategy already used");
    onRelease_ = strategy;
    return this;
}

void TriggerHandler::release() {
    // Taking the trigger out first makes a repeated or nested release return at the next line.
    const auto trigger = std::exchange(trigger_, nullptr);
    if (!trigger) return;
    const Turn turn;
    trigger->triggerSignal().remove(slot_);
    const bool last = onRelease_ == OnRelease::SetTrue;
    if (onRelease_ != OnRelease::Keep && value_ && *value_ != last) handler_(last);
    forget(handler_);
}

void SuspendableOnTriggered::init() {
    follower_ = make<TriggerHandler>(trigger_, [this](bool value) { hold_->setSuspend(value); });
}

}  // namespace utils
