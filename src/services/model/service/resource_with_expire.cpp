#include "services/model/service/resource_with_expire.h"

namespace model::service {

ExpireTimer::ExpireTimer(double now, Ref<settings::ISettingsIO> settings)
    : settings_(std::move(settings)),
      startTime_(settings_->readFloatDef("startTime", 0)),
      interval_(settings_->readFloatDef("interval", 0)),
      running_(timeLeft(now) > 0) {}

void ExpireTimer::update(double now, double startTime, double interval) {
    settings_->writeFloat("startTime", startTime);
    settings_->writeFloat("interval", interval);
    startTime_ = startTime;
    interval_ = interval;
    notify("startTime", startTime);
    notify("interval", interval);
    setCurrentTime(now);
}

void ExpireTimer::setCurrentTime(double now) {
    const bool running = timeLeft(now) > 0;
    if (std::exchange(running_, running) != running) notify("isRunning", running);
}

ResourceWithExpire::ResourceWithExpire(Ref<IServiceResource> resource, std::string statusFieldName,
                                       std::string expireFieldName,
                                       Ref<settings::ISettingsIO> settings, Ref<time::ITime> time)
    : resource_(std::move(resource)),
      statusField_(std::move(statusFieldName)),
      expireField_(std::move(expireFieldName)),
      time_(std::move(time)),
      timer_(make<ExpireTimer>(time_->ms(), std::move(settings))) {}

void ResourceWithExpire::update() {
    if (working_->triggerValue()) return;
    working_->setTriggerValue(true);
    make<ServiceAsyncResult>(resource_->get())
        ->handle(this, [this](const Value&, const Value& reply) {
            uncaught::guard([&] { take(resultOf(reply)); });
            uncaught::guard([this] { ready_->release(); });
            working_->setTriggerValue(false);
        });
}

void ResourceWithExpire::take(const ValueRecord* result) {
    enabled_->setTriggerValue(result && result->get(statusField_).toBool());
    if (result) timer_->update(time_->ms(), time_->ms(), result->get(expireField_).toNumber());
}

}  // namespace model::service
