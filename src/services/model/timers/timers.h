#pragma once

#include <map>
#include <optional>
#include <string>

#include "platform/core/context.h"
#include "services/model/dataStorage/table_record_handle.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"
#include "utils/trigger/on_triggered.h"

namespace model::timers {

/// A timer that runs as long as it has a row in the player's table of timers.
class TimerImpl final : public ITimer, public ObservableObject {
public:
    TimerImpl(Ref<dataStorage::DataProxy> proxy, Ref<time::ITime> clock, Ref<ILogger> logger,
              std::string fullName);
    void init() override;

    bool isRunning() const override { return row_->triggerValue(); }
    double startTime() const override;
    double interval() const override;
    void append(double amount, IntervalUnits* units) override;
    void complete() override;

    /// Looks at the clock: the timer's time may have come, or the clock may have been set back.
    void checkForCompleted(double now);

    std::string toString() const override;

protected:
    void onDestroy() override { row_->release(); }

private:
    using Row = dataStorage::UserTimersRecord;
    /// What the clock made of the start when it was behind it.
    struct Moved {
        double from;
        /// How far the clock was ahead of the uptime.
        double clockLead;
    };

    void moveStart(double now);
    void setStartTime(double start);

    Ref<dataStorage::DataProxy> proxy_;
    Ref<time::ITime> clock_;
    Ref<ILogger> logger_;
    const std::string fullName_;
    Ref<dataStorage::TableRecordHandle<Row>> row_;
    std::optional<Moved> moved_;
};

/// The timers of one class. Once a second it ends those whose time has come.
class Timers final : public ITimers {
public:
    Timers(Ref<dataStorage::DataProxy> proxy, Ref<time::ITime> clock, Ref<ILogger> logger,
           const std::string& group)
        : proxy_(std::move(proxy)),
          clock_(std::move(clock)),
          logger_(std::move(logger)),
          prefix_(group + ":") {}
    void init() override;

    Ref<ITimer> getTimer(const std::string& name) override;
    std::vector<std::string> timersList() const override;

protected:
    void onDestroy() override;

private:
    Ref<dataStorage::DataProxy> proxy_;
    Ref<time::ITime> clock_;
    Ref<ILogger> logger_;
    const std::string prefix_;
    std::map<std::string, Ref<TimerImpl>> timers_;
};

/// The timers of one class by the server's clock. Whoever asks for one early gets a handle that
/// comes to life with the clock.
class ServerTimers final : public IServerTimers {
public:
    ServerTimers(Ref<dataStorage::DataProxy> proxy, Ref<time::IServerTime> clock,
                 Ref<ILogger> logger, std::string group)
        : proxy_(std::move(proxy)),
          clock_(std::move(clock)),
          logger_(std::move(logger)),
          group_(std::move(group)) {}
    void init() override;

    Ref<ITrigger> ready() const override { return ready_; }
    Ref<ITimer> getTimer(const std::string& name) override;
    /// Empty until the clock is ready.
    std::vector<std::string> timersList() const override;

protected:
    void onDestroy() override;

private:
    Ref<dataStorage::DataProxy> proxy_;
    Ref<time::IServerTime> clock_;
    Ref<ILogger> logger_;
    const std::string group_;
    Ref<Timers> timers_;
    /// Fills the handles that were given early. Only then `ready_` tells everybody else.
    const Ref<ReleasebleTrigger> filled_ = make<ReleasebleTrigger>(false);
    const Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
};

/// Gives each class its own group, always the same one.
template <class Group, class Clock>
class GroupProvider final : public IProvider {
public:
    Ref<Object> apply(const Inject& in) override;
    void dispose() override {
        for (const auto& [owner, group] : groups_) group->destroy();
        groups_.clear();
    }

private:
    std::map<Class, Ref<Group>> groups_;
};
using TimerProvider = GroupProvider<Timers, time::ITime>;
using ServerTimerProvider = GroupProvider<ServerTimers, time::IServerTime>;

class TimersConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<ITimers>().toProvider(make<TimerProvider>());
        map<IServerTimers>().toProvider(make<ServerTimerProvider>());
    }
};

}  // namespace model::timers
