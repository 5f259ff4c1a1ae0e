/*
 * Combines source triggers into one: a signal from a source leads to `update`, which works out the
 * value anew through `sumUp` and dispatches only if it differs from the kept one. Sources come
 * from `init` or a later `connect`, and are stored with the slot that is needed to unsubscribe.
 * The negating trigger keeps no value and forwards the signals of its single source.
 */
#include "utils/trigger/trigger_listener.h"

#include <algorithm>

namespace utils {

void TriggerListener::init() {
    for (const Ref<ITrigger>& each : std::exchange(initial_, {})) connect(each);
}

void TriggerListener::connect(const Ref<ITrigger>& trigger) {
    if (std::ranges::find(sources_, trigger, &Source::trigger) != sources_.end()) return;
    const Slot slot = trigger->triggerSignal().add(this, [this] { update(); });
    // The source is listed only once `add` has returned, so a signal sent during `add` is summed
    // up without it; the `update` below makes up for that.
    sources_.push_back({trigger, slot});
    update();
}

void TriggerListener::remove(const Ref<ITrigger>& trigger) {
    const auto found = std::ranges::find(sources_, trigger, &Source::trigger);
    if (found == sources_.end()) return;
    const Source source = *found;
    sources_.erase(found);
    source.trigger->triggerSignal().remove(source.slot);
    update();
}

void TriggerListener::clear() {
    const Turn turn;
    while (!sources_.empty()) remove(Ref(sources_.front().trigger));
}

void TriggerListener::release() {
    clear();
    signal_.removeAll();
}

void TriggerListener::update() {
    // `all_of` is true for an empty list, so without the first check an AndTrigger with no sources
    // would be true.
    const bool value = !sources_.empty() && sumUp(sources_);
    if (value == value_) return;
    // Stored before the dispatch, so that listeners reading the trigger see the new value and a
    // nested update compares with it.
    value_ = value;
    signal_.dispatch(*this);
}

std::string TriggerListener::toString() const {
    std::string text;
    for (const Source& each : sources_)
        text += (text.empty() ? "" : ",") + each.trigger->toString();
    return classInfo()->name() + (value_ ? "(true " : "(false ") + text + ")";
}

Ref<AndTrigger> AndTrigger::weaky() {
    signal_.onClearListeners([this] { clear(); });
    return this;
}

bool AndTrigger::sumUp(const std::vector<Source>& sources) const {
    return std::ranges::all_of(sources,
                               [](const Source& each) { return each.trigger->triggerValue(); });
}

Ref<OrTrigger> OrTrigger::weaky() {
    signal_.onClearListeners([this] { clear(); });
    return this;
}

bool OrTrigger::sumUp(const std::vector<Source>& sources) const {
    return std::ranges::any_of(sources,
                               [](const Source& each) { return each.trigger->triggerValue(); });
}

void NotTrigger::init() {
    slot_ = source_->triggerSignal().add(this, [this] { signal_.dispatch(*this); });
}

Ref<NotTrigger> NotTrigger::weaky() {
    signal_.onClearListeners([this] { release(); });
    return this;
}

void NotTrigger::release() {
    // With the source taken out, the value reads false and a further release returns early.
    const auto source = std::exchange(source_, nullptr);
    if (!source) return;
    const Turn turn;
    source->triggerSignal().remove(slot_);
    signal_.removeAll();
}

}  // namespace utils
