#pragma once

#include <cstdint>
#include <functional>
#include <utility>

#include "platform/core/object.h"

/// Where the time comes from. Tests replace it and run an hour in a second.
class TimeSource : public virtual Object {
public:
    /// Milliseconds since 1970, UTC.
    virtual double utcMs() const = 0;
    /// How far the local zone is ahead of UTC at that moment, in minutes.
    virtual int zoneOffsetMinutes(double utcMs) const = 0;
    /// Milliseconds since the program started; never goes back.
    virtual double uptimeMs() const = 0;

    static TimeSource& current();
    /// Replaces the source; null brings the system's back.
    static void setCurrent(Ref<TimeSource> source);
};

/// Time that moves only when told to.
class VirtualTime final : public TimeSource {
public:
    explicit VirtualTime(double utcMs = 1767258000000.0) : startMs_(utcMs) {}

    double utcMs() const override { return startMs_ + uptimeMs_; }
    int zoneOffsetMinutes(double) const override { return zoneOffsetMinutes_; }
    double uptimeMs() const override { return uptimeMs_; }

    void advance(double ms) { uptimeMs_ += ms; }
    void setUtcMs(double utcMs) { startMs_ = utcMs - uptimeMs_; }
    void setZoneOffsetMinutes(int minutes) { zoneOffsetMinutes_ = minutes; }

private:
    double startMs_;
    double uptimeMs_ = 0;
    int zoneOffsetMinutes_ = 0;
};

/// A running timer. Dropping it changes nothing; `release()` stops it.
class Timer final : public ISuspended, private Tie {
public:
    void release() override;
    bool running() const { return running_; }
    /// The time between two calls of a repeating timer, from the next call on.
    void setPeriod(double ms) { periodMs_ = ms; }

private:
    friend class Timers;

    void ownerEnded() override { release(); }

    std::pair<double, uint64_t> due_;  // uptime, then the order of starting
    double periodMs_ = 0;
    bool repeats_ = false;
    bool running_ = true;
    std::function<void()> call_;
};

/// Calls that wait for their time. They take turns with ticks and events: never inside the call
/// that asked for them, in the order in which they are due, equal ones first come, first served. An
/// owner that ends takes its timers along.
class Timers {
public:
    /// Calls once, after `delayMs`; 0 means right after the current turn.
    static Ref<Timer> once(Object* owner, double delayMs, std::function<void()> call);
    /// Calls every `periodMs` until released.
    static Ref<Timer> every(Object* owner, double periodMs, std::function<void()> call);

    /// Runs what is due by now, one turn each, for the frame loop. What these calls start with no
    /// delay waits for the next run.
    static void run();
    /// When the next timer is due, in uptime; infinity when none waits.
    static double nextDueMs();
    /// Forgets all timers, between two tests.
    static void clear();

private:
    friend class Timer;

    static Ref<Timer> start(Object* owner, double delayMs, bool repeats,
                            std::function<void()> call);
    static void wait(const Ref<Timer>& timer, double dueMs);
};
