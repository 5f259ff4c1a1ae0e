/*
 * Turns the state of a timer into texts and a trigger, and derives a timer from a range of dates.
 * `TimerText` ticks while it is viewed, `TimerDisplayView` while its timer runs, and
 * `DateRangeTimer` while it is enabled. `TimerDisplayText` has no tick of its own and follows the
 * signals of its view.
 */
#include "services/model/timers/timer_views.h"

#include "utils/binding/value_handle.h"
#include "utils/trigger/trigger_handler.h"

namespace model::timers {
namespace {

void stop(Ref<Timer>& ticks) {
    if (const Ref<Timer> running = std::exchange(ticks, nullptr)) running->release();
}

}  // namespace

double msToCompletionTimer(const ITimerView& timer, time::ITime& clock) {
    return timer.startTime() + timer.interval() - clock.ms();
}

Ref<TimerText> TimerText::interval(double delayMs) {
    delayMs_ = delayMs;
    if (ticks_) ticks_->setPeriod(delayMs);
    return this;
}

void TimerText::view(bool viewed) {
    // Ending the old tick first means that there are never two, however often this is called.
    stop(ticks_);
    text_.reset();
    if (!viewed) return;
    ticks_ = ::Timers::every(this, delayMs_, [this] {
        text_.reset();
        changed_.dispatch(*this, {}, nullptr);
    });
}

std::string TimerText::renderIn(const Object*, std::optional<std::string_view>) const {
    // Between two ticks the stored text is reused. Without ticks nothing would reset it, so it is
    // rendered afresh each time.
    if (!text_ || !ticks_) text_ = format_(timer_->timeLeft(clock_->ms()));
    return *text_;
}

void TimerDisplayView::init() {
    following_ = make<ValueHandle>(timer_, "isRunning", [this](bool running) { follow(running); });
}

void TimerDisplayView::follow(bool running) {
    stop(ticks_);
    if (running) {
        ticks_ = ::Timers::every(this, delayMs_, [this] { update(); });
        update();
    } else {
        // The trigger is true from the beginning and after each end, so it has to fall first for
        // the rise to be a change.
        ended_->setTriggerValue(false);
        ended_->setTriggerValue(true);
    }
}

void TimerDisplayView::update() {
    timeLeft_ = msToCompletionTimer(*timer_, *clock_);
    notify("timeLess", timeLeft_);
}

void TimerDisplayView::release() {
    if (const auto following = std::exchange(following_, nullptr)) following->release();
    stop(ticks_);
}

const PropertyTable* TimerDisplayView::properties() const {
    static const PropertyTable table = PropertyTable().add<&TimerDisplayView::timeLess>("timeLess");
    return &table;
}

void TimerDisplayText::init() {
    hold(view_);
    view_->propertyChangedSignal().add(this, [this] { setText(view_->timeLess()); });
    view_->ended()->triggerSignal().add(this, [this] { setText({}); });
}

void TimerDisplayText::setText(std::string text) {
    text_ = std::move(text);
    notifyAll();
}

void DateRangeTimer::init() {
    following_ = make<TriggerHandler>(enabled_, [this](bool enabled) {
        stop(ticks_);
        if (enabled) {
            ticks_ = ::Timers::every(this, 1000, [this] { tick(); });
            tick();
        } else {
            become({});
        }
    });
}

void DateRangeTimer::tick() {
    // Outside the range the start is not-a-number. Two cases change the state: outside while
    // running, and inside while stopped.
    const Period now = period_(Date(clock_->ms()));
    // While a range goes on, the timer keeps the start and the end with which it began.
    if (std::isnan(now.start) == isRunning()) become(now);
}

void DateRangeTimer::become(const Period& period) {
    const bool was = isRunning();
    // Set before the listeners are told, since the values sent to them are read from it.
    current_ = period;
    if (was == isRunning()) return;
    notify("isRunning", isRunning());
    notify("startTime", startTime());
    notify("interval", interval());
}

void DateRangeTimer::release() {
    if (const auto following = std::exchange(following_, nullptr)) following->release();
    stop(ticks_);
}

}  // namespace model::timers
