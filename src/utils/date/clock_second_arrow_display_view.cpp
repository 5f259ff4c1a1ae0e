/*
 * Turns an object in whole-second steps, driven by a timer that init() starts; release() needs
 * that timer, so init() must come first.
 */
#include "utils/date/clock_second_arrow_display_view.h"

#include <cmath>
#include <numbers>

#include "platform/core/value.h"
#include "utils/date/interval_units.h"

namespace utils {

ClockSecondArrowDisplayView::ClockSecondArrowDisplayView(Ref<Object> arrow, double startValue,
                                                         double updateInterval)
    : arrow_(std::move(arrow)), value_(startValue), updateInterval_(updateInterval) {}

void ClockSecondArrowDisplayView::init() {
    timer_ = Timers::every(this, updateInterval_, [this] { tick(); });
}

void ClockSecondArrowDisplayView::release() {
    timer_->release();
}

void ClockSecondArrowDisplayView::tick() {
    // Wraps within a minute: 59500 ms plus 1000 ms gives 500 ms, which is second 0.
    value_ = std::fmod(value_ + updateInterval_, IntervalUnits::MIN->ms);
    const double seconds = std::floor(value_ / IntervalUnits::SEC->ms);
    // In radians, a full turn for 60 seconds: second 15 gives half of pi.
    arrow_->setProperty("rotation", seconds * 2 * std::numbers::pi / 60);
}

}  // namespace utils
