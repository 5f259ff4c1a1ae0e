#pragma once

#include <string>

#include "services/model/service/service.h"
#include "services/model/settings/settings_io.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"

namespace model::service {

/// A countdown that the server has named, kept in the device's settings. It doesn't tick: whether
/// it runs is worked out when somebody tells it the time.
class ExpireTimer final : public timers::ITimerView, public ObservableObject {
public:
    ExpireTimer(double now, Ref<settings::ISettingsIO> settings);

    void update(double now, double startTime, double interval);
    void setCurrentTime(double now);

    bool isRunning() const override { return running_; }
    double startTime() const override { return startTime_; }
    double interval() const override { return interval_; }
    /// Negative once it is over. What a clock that was ahead has noted is over at once.
    double timeLeft(double now) const override {
        return now < startTime_ ? 0 : interval_ + startTime_ - now;
    }

private:
    const Ref<settings::ISettingsIO> settings_;
    double startTime_;
    double interval_;
    bool running_;
};

/// Something on the server that can be had or not, until a moment: the daily bonus.
class ResourceWithExpire final : public virtual Object {
public:
    /// The two fields are those of the result: a truth, and the milliseconds that are left.
    ResourceWithExpire(Ref<IServiceResource> resource, std::string statusFieldName,
                       std::string expireFieldName, Ref<settings::ISettingsIO> settings,
                       Ref<time::ITime> time);
    void init() override { update(); }

    /// The first request has ended, well or not.
    Ref<ITrigger> ready() const { return ready_; }
    /// A request is under way.
    Ref<ITrigger> working() const { return working_; }
    /// What the last request said; false when it failed.
    Ref<ITrigger> enabled() const { return enabled_; }
    Ref<ExpireTimer> timer() const { return timer_; }

    /// Asks the server, unless it is being asked.
    void update();

private:
    void take(const ValueRecord* result);

    const Ref<IServiceResource> resource_;
    const std::string statusField_;
    const std::string expireField_;
    const Ref<time::ITime> time_;
    const Ref<ExpireTimer> timer_;
    const Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
    const Ref<Trigger> working_ = make<Trigger>();
    const Ref<Trigger> enabled_ = make<Trigger>();
};
using IResourceWithExpire = ResourceWithExpire;

}  // namespace model::service
