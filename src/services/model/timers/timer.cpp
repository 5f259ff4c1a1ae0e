/*
 * Works out a timer's remaining time and its restart from the state and steps that the concrete
 * timers supply.
 */
#include "services/model/timers/timer.h"

#include <algorithm>

namespace model::timers {

double ITimerView::timeLeft(double now) const {
    return isRunning() ? std::max(startTime() + interval() - now, 0.0) : 0;
}

const PropertyTable* ITimerView::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&ITimerView::isRunning>("isRunning")
                                           .add<&ITimerView::startTime>("startTime")
                                           .add<&ITimerView::interval>("interval");
    return &table;
}

void ITimer::restart(double amount, IntervalUnits* units) {
    // `append` would only lengthen a running timer and keep its start, so the old countdown has to
    // end first.
    if (isRunning()) complete();
    append(amount, units);
}

}  // namespace model::timers
