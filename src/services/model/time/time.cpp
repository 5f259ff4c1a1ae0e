/*
 * Supplies two clocks: one keeps the device's time for the length of a frame, the other adds the
 * uptime passed to the last moment that the server gave. That moment comes with replies, on a
 * change of connection or on request, and all three ways go through `setFrom`, which starts the
 * clock.
 */
#include "services/model/time/time.h"

#include "platform/core/time.h"

namespace model::time {
namespace {

/// The server's word for the time: {"utc": …, "offset": …}. Without a moment it says nothing.
void setFrom(ServerTime& time, const Value& moment) {
    const ValueRecord* record = moment.record();
    const double utc = record ? record->get("utc").toNumber() : 0;
    if (utc > 0) time.start(utc, record->get("offset").toInt());
}

Value resultOf(const Value& reply) {
    return reply.record() ? reply.record()->get("result") : Value();
}

}  // namespace

void LocalTime::init() {
    application_->ticked.add(this, [this](double) { updated_ = true; });
}

// A tick only marks the stored time as old; the first call after it reads the clock, and later
// ones in that frame reuse the result.
double LocalTime::ms() {
    // While the game is minimised there are no frames.
    if (updated_ || !application_->active()) ms_ = TimeSource::current().utcMs();
    updated_ = false;
    return ms_;
}

double LocalTime::localMs() {
    const double utc = ms();
    return utc + TimeSource::current().zoneOffsetMinutes(utc) * 60'000.0;
}

// The uptime is stored beside the moment, so that `ms` can add what has passed: started with
// 1,000,000 at uptime 5,000, it shows 1,003,000 at uptime 8,000. The trigger comes last, because
// its listeners may use the clock at once.
void ServerTime::start(double utc, int offset) {
    startUtc_ = utc;
    startCounter_ = TimeSource::current().uptimeMs();
    offset_ = offset;
    ready_->setTriggerValue(true);
}

double ServerTime::ms() {
    return startUtc_ + TimeSource::current().uptimeMs() - startCounter_;
}

Ref<IAsyncResult> ServerTime::updateFromServer() {
    // Callers that ask while a request is under way share its result.
    if (update_) return update_;
    const auto update = make<PromiseResult>();
    update_ = update;
    service_->resource("client")->resource("time")->get()->forced()->send(make<Responder>(
        [this, self = Ref(this), update](const Value&, const Value& reply) {
            // Cleared before the result is told, so that whoever hears it can send a new request.
            update_ = nullptr;
            setFrom(*this, resultOf(reply));
            update->complete(true);
        },
        [this, self = Ref(this), update](const Value&, const Value& reply) {
            update_ = nullptr;
            update->error(reply);
        }));
    return update;
}

void RecieveXDataServerTime::execute() {
    request_->recieve("serverTime", [this](const Value& moment) { setFrom(*time_, moment); });
}

void RecieveTimeFromServer::execute() {
    if (time_->readyStatus()->triggerValue()) return;
    service_->resource("client")->resource("time")->get()->send(make<Responder>(
        [time = time_](const Value&, const Value& reply) { setFrom(*time, resultOf(reply)); },
        [logger = logger_](const Value& status, const Value& reply) {
            logger->warn("{0} {1}", {status, reply});
        }));
}

void TimeConfig::configure() {
    Config::configure<service::ServiceConfig>();
    map<ITime>().toSingleton<LocalTime>();
    map<IServerTime>().toSingleton();
    command<service::NtfServiceXDataRecieved, RecieveXDataServerTime>();
    command<service::NtfInternetStatusChanged, RecieveTimeFromServer>();
}

}  // namespace model::time
