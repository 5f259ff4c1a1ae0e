#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "platform/core/context.h"
#include "platform/core/encoding/url.h"
#include "utils/async/async_result.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::service {

class Query;
class Resource;

/// The game server, or what stands in for it. docs/server.md says what it has.
///
///     service->resource("gifts/limit")->get()->param("type", "health")->send(responder);
class IService : public virtual Object {
public:
    Ref<Resource> resource(const std::string& name);
    /// Logs the device in. Every request carries both from now on.
    virtual void connect(const std::string& login, const std::string& password) = 0;
    /// The connection has changed: what was out of reach may be there again.
    virtual void activate() = 0;

    /// Whether it is within reach, and how the last login ended.
    virtual Ref<ITrigger> connectionStatus() const = 0;
    virtual Ref<ITrigger> loginError() const = 0;
    virtual Ref<ITrigger> loginSuccess() const = 0;

private:
    friend class Query;
    virtual void enqueue(Ref<Query> query, Ref<IResponder> responder) = 0;
};

/// Something that the server has, at an address below its root: "client/time".
class Resource final : public virtual Object {
public:
    Resource(Ref<IService> service, std::string location)
        : service_(std::move(service)), location_(std::move(location)) {}

    /// As it stands in the address.
    const std::string& location() const { return location_; }
    /// Further down. A "/" in the name parts its segments.
    Ref<Resource> resource(const std::string& name) const;
    /// Exactly one segment further down, whatever the text holds: for ids that come from outside.
    Ref<Resource> segment(const std::string& text) const;

    Ref<Query> get() const;
    Ref<Query> post() const;

private:
    const Ref<IService> service_;
    const std::string location_;
};
using IServiceResource = Resource;

/// A question to the game server. It can be sent once, and not be changed afterwards.
class Query final : public virtual Object {
public:
    /// One with a body, an empty one included, is a POST.
    Query(Ref<IService> service, std::string location, std::optional<std::string> body)
        : service_(std::move(service)), location_(std::move(location)), body_(std::move(body)) {}

    /// Replaces one of the same name.
    Ref<Query> param(const std::string& name, const Value& value);
    Ref<Query> params(const ValueRecord& values);
    /// For a POST only.
    Ref<Query> bodyText(std::string text);
    Ref<Query> bodyJSON(const Value& value);
    /// It is sent even while the server seems to be out of reach, and is waited for longer.
    Ref<Query> forced();
    /// The responder, which may be null, hears of the reply or the failure, later and once. A reply
    /// may still hold an "error": see `resultOf`.
    void send(Ref<IResponder> responder);

    const std::string& urlLocation() const { return location_; }
    const UrlVariables& urlParams() const { return params_; }
    const std::optional<std::string>& body() const { return body_; }
    bool isForced() const { return forced_; }

private:
    void requireUnsent() const;

    Ref<IService> service_;  // until it is sent
    const std::string location_;
    UrlVariables params_;
    std::optional<std::string> body_;
    bool forced_ = false;
};
using IServiceQuery = Query;

/// The "result" of a reply; null when there is none, or an "error" beside it.
ValueRecord* resultOf(const Value& reply);

/// Sends a query. Its result is the whole reply, its error what came instead.
class ServiceAsyncResult final : public PromisedResult {
public:
    explicit ServiceAsyncResult(Ref<Query> query) : query_(std::move(query)) {}
    void init() override;

private:
    const Ref<Query> query_;
};

/// Approves when the device is logged in.
class IsServiceConnected final : public Guard {
public:
    explicit IsServiceConnected(Inject in) : service_(in.optional()) {}
    bool approve() override { return service_ && service_->loginSuccess()->triggerValue(); }

private:
    Ref<IService> service_;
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
    void configure() override;
};

}  // namespace model::service
