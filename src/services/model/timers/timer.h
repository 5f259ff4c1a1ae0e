#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/interval_asset.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/date/interval_units.h"
#include "utils/trigger/trigger.h"

namespace model::timers {

/// A countdown that can be watched. It tells of "isRunning", "startTime" and "interval".
class ITimerView : public virtual INotifyPropertyChanged {
public:
    virtual bool isRunning() const = 0;
    /// In milliseconds since 1970; not-a-number for a stopped timer.
    virtual double startTime() const = 0;
    /// From the start to the end, in milliseconds.
    virtual double interval() const = 0;
    /// At a moment of the timer's clock. Never less than nothing.
    virtual double timeLeft(double now) const;

    const PropertyTable* properties() const override;
};

/// A countdown that survives the end of the game and follows the player to other devices.
class ITimer : public virtual ITimerView {
public:
    /// Moves the end. A stopped timer starts now.
    virtual void append(double amount, IntervalUnits* units) = 0;
    void appendInterval(const assets::IntervalAsset& interval) {
        append(interval.ms(), IntervalUnits::MS);
    }
    /// Starts now, whatever was before.
    void restart(double amount, IntervalUnits* units);
    void restartInterval(const assets::IntervalAsset& interval) {
        restart(interval.ms(), IntervalUnits::MS);
    }
    /// Ends the countdown.
    virtual void complete() = 0;
};

/// The timers of one class, by names that it chooses. The class says how its group is called:
///
///     static constexpr const char* TIMER_PROVIDER_GROUP = "own_bush";
class ITimers : public virtual Object {
public:
    virtual Ref<ITimer> getTimer(const std::string& name) = 0;
    /// The names of those that run.
    virtual std::vector<std::string> timersList() const = 0;
};

/// The timers of one class by the clock of the server, so that nobody can cheat.
class IServerTimers : public virtual ITimers {
public:
    /// True as soon as the server's time is known. Until then its timers don't run and can't be
    /// started.
    virtual Ref<ITrigger> ready() const = 0;
};

}  // namespace model::timers
