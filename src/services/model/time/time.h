#pragma once

#include "platform/core/logger.h"
#include "platform/system/application.h"
#include "services/model/service/service.h"
#include "utils/async/async_result.h"
#include "utils/trigger/trigger.h"

namespace model::time {

/// A clock. Everything that asks within one frame gets the same time.
class ITime : public virtual Object {
public:
    /// Milliseconds since 1970, UTC.
    virtual double ms() = 0;
    /// What the clock on the wall shows, as milliseconds since its 1970.
    virtual double localMs() = 0;
};

/// The clock of the device. Players move it.
class LocalTime final : public ITime {
public:
    explicit LocalTime(Inject in) : application_(in) {}
    void init() override;

    double ms() override;
    double localMs() override;

private:
    Ref<Application> application_;
    double ms_ = 0;
    bool updated_ = true;
};

/// The clock of the game server, for what must not be cheated. It goes on by itself between two
/// settings, whatever happens to the clock of the device.
class ServerTime final : public ITime {
public:
    explicit ServerTime(Inject in) : service_(in) {}

    /// True from the first setting on. Before that the clock shows not-a-number.
    Ref<ITrigger> readyStatus() const { return ready_; }
    /// Sets the clock; `offset` is what the server's wall is ahead of UTC.
    void start(double utc, int offset);
    void appendMs(double ms) { startUtc_ += ms; }
    /// Asks the server. The result is true as soon as it has answered, whatever it said.
    Ref<IAsyncResult> updateFromServer();

    double ms() override;
    double localMs() override { return ms() + offset_; }

private:
    Ref<service::IService> service_;
    double startUtc_ = NAN;
    double startCounter_ = 0;
    int offset_ = 0;
    Ref<PromiseResult> update_;
    const Ref<Trigger> ready_ = make<Trigger>();
};
using IServerTime = ServerTime;

/// Sets the server's clock by the time that may come with any reply.
class RecieveXDataServerTime final : public Command {
public:
    explicit RecieveXDataServerTime(Inject in) : request_(in), time_(in) {}
    void execute() override;

private:
    Ref<service::IServiceXDataRequest> request_;
    Ref<IServerTime> time_;
};

/// Asks for the server's time when there is a new connection and nobody knows it yet.
class RecieveTimeFromServer final : public Command {
public:
    explicit RecieveTimeFromServer(Inject in) : time_(in), service_(in), logger_(in) {}
    void execute() override;

private:
    Ref<IServerTime> time_;
    Ref<service::IService> service_;
    Ref<ILogger> logger_;
};

class TimeConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::time
