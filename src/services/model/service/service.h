#pragma once

#include <functional>
#include <string>
#include <utility>

#include "platform/core/context.h"
#include "utils/async/async_result.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::service {

/// A question to the game server.
class IServiceQuery : public virtual Object {
public:
    /// It is sent even while the server seems to be out of reach.
    virtual Ref<IServiceQuery> forced() = 0;
    /// The responder, which may be null, hears of the answer or the failure, later and once.
    virtual void send(Ref<IResponder> responder) = 0;
};

/// Something that the server has, at an address below its root: "client/time".
class IServiceResource : public virtual Object {
public:
    virtual Ref<IServiceResource> resource(const std::string& name) = 0;
    virtual Ref<IServiceQuery> get() = 0;
    virtual Ref<IServiceQuery> post() = 0;
};

/// The game server.
class IService : public virtual Object {
public:
    virtual Ref<IServiceResource> resource(const std::string& name) = 0;
    /// The connection has changed: what was out of reach may be there again.
    virtual void activate() = 0;

    /// Whether it is within reach, and how the last login ended.
    virtual Ref<ITrigger> connectionStatus() const { return StaticTrigger::FALSE; }
    virtual Ref<ITrigger> loginError() const { return StaticTrigger::FALSE; }
    virtual Ref<ITrigger> loginSuccess() const { return StaticTrigger::FALSE; }
};

/// Stands for the server in a game without one: it is never within reach.
class NoService final : public IService {
public:
    Ref<IServiceResource> resource(const std::string& name) override;
    void activate() override {}
};

/// What the server sends along with any reply, by names: its time, settings of the client.
class XDataRequest final : public virtual Object {
public:
    explicit XDataRequest(Ref<ValueRecord> data) : data_(std::move(data)) {}

    /// Calls `receiver` if there is something of that name.
    void recieve(const std::string& key, const std::function<void(const Value&)>& receiver) const {
        if (const Value* value = data_->find(key)) receiver(*value);
    }

private:
    const Ref<ValueRecord> data_;
};
using IServiceXDataRequest = XDataRequest;
class NtfServiceXDataRecieved final : public Notice<IServiceXDataRequest&> {};

/// The device has another connection, or none any more.
class NtfInternetStatusChanged final : public Notice<> {};

class ServiceConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<NtfServiceXDataRecieved>().toSingleton();
        map<NtfInternetStatusChanged>().toSingleton();
        map<IService>().toSingleton<NoService>();
    }
};

}  // namespace model::service
