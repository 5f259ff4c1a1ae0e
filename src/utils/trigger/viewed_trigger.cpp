/*
 * Switches triggers between following their sources and resting as listeners come and go, and
 * implements a latch over two triggers and a state that falls back after a delay.
 */
#include "utils/trigger/viewed_trigger.h"

#include "platform/core/time.h"
#include "utils/errors.h"

namespace utils {

void ViewedTrigger::view(bool viewed) {
    if (connected_ == viewed) return;
    // Set before the hooks run: `viewConnected` may dispatch, and a listener reading a
    // ValveTrigger then must reach `getValue`, as `calcValue` throws.
    connected_ = viewed;
    if (viewed) {
        viewConnected();
    } else {
        viewDisconnected();
    }
}

bool ValveTrigger::calcValue() const {
    throw IllegalOperationError("ValveTrigger has no subscribers");
}

void ValveTrigger::viewConnected() {
    restrainingSlot_ = restraining_->triggerSignal().add(this, [this] { update(); });
    dataSlot_ = data_->triggerSignal().add(this, [this] { update(); });
    update();
}

void ValveTrigger::viewDisconnected() {
    restraining_->triggerSignal().remove(restrainingSlot_);
    data_->triggerSignal().remove(dataSlot_);
    open_ = false;
}

void ValveTrigger::update() {
    const bool data = data_->triggerValue();
    const bool opens = !open_ && data && restraining_->triggerValue();
    const bool closes = open_ && !data;
    if (!opens && !closes) return;
    open_ = opens;
    dispatchChanged();
}

void FinalCountdownTrigger::push() {
    setActive(true);
    // A push replaces the running countdown: with a delay of 500 ms, pushes at 0 and 300 end at
    // 800.
    countdown_->release();
    countdown_ = Timers::once(this, delayMs_, [this] { setActive(false); });
}

void FinalCountdownTrigger::setActive(bool active) {
    if (active_ == active) return;
    active_ = active;
    signal_.dispatch(*this);
}

}  // namespace utils
