#include "services/model/service/services_pool.h"

#include "platform/core/encoding/json.h"
#include "platform/core/time.h"

namespace model::service {
namespace {

constexpr const char* USER_LOGIN = "x-login";
constexpr const char* USER_PASSWORD = "x-password";
constexpr const char* CLIENT_VERSION = "x-version";

constexpr int SLOTS = 3;
constexpr int ERROR_LIMIT = 3;
constexpr double TIMEOUT = 20'000;
constexpr double RECONNECT_MS = 300'000;

Value fieldOf(const ValueRecord* record, const char* name) {
    return record ? record->get(name) : Value();
}

/// Servers like to quote the address when they complain, and complaints are logged. What a server
/// gives is stored, so that stays as it is.
Value parseReply(const HttpReply& reply) {
    const std::string_view text = textOf(reply.body);
    const Value data = parseJson(text);
    const bool complains = !reply.succeeded() || !fieldOf(data.record(), "error").isNone();
    return complains ? parseJson(withoutSecrets(std::string(text))) : data;
}

}  // namespace

ServicesPool::ServicesPool(Inject in)
    : transport_(in),
      version_(in),
      platform_(in.optional()),
      locale_(in.optional()),
      xData_(in),
      logger_(in) {}

void ServicesPool::init() {
    if (!locale_) return;
    locale_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property != "language") return;
            resource("client/setLang")->get()->param("lang", locale_->name())->send(nullptr);
        });
}

void ServicesPool::connect(const std::string& login, const std::string& password) {
    if (login.empty()) logger_->fail("Пустой логин");
    loginParams_ = {{USER_LOGIN, login},
                    {USER_PASSWORD, password},
                    {CLIENT_VERSION, std::to_string(version_->buildNumber)}};
    const double utc = TimeSource::current().utcMs();
    const Value device = Value::makeRecord(
        {{"platform", platform_ ? Value(platform_->name()) : Value()},
         {"utcTime", utc},
         {"localTime", utc + TimeSource::current().zoneOffsetMinutes(utc) * 60'000.0},
         {"lang", locale_ ? Value(locale_->name()) : Value()}});
    make<ServiceAsyncResult>(resource("login")->post()->bodyJSON(device))
        ->handle(this, [this, login](const Value& error, const Value& reply) {
            const bool success = error.isNone() && fieldOf(reply.record(), "error").isNone();
            if (success) logger_->info("Успешный логин как {0}", {login});
            loginError_->setTriggerValue(!success);
            loginSuccess_->setTriggerValue(success);
        });
}

void ServicesPool::activate() {
    failures_ = 0;
    connected_->setTriggerValue(true);
}

void ServicesPool::enqueue(Ref<Query> query, Ref<IResponder> responder) {
    if (destroyed()) return;
    waiting_.push_back({std::move(query), std::move(responder)});
    dispatch();
}

void ServicesPool::dispatch() {
    tryAgainAfterPause();
    while (underWay_ < SLOTS && !waiting_.empty()) {
        const Call call = std::move(waiting_.back());
        waiting_.pop_back();
        if (call.query->isForced() || connected_->triggerValue()) {
            transport_->send(requestOf(*call.query), this,
                             [this, call](const HttpReply& reply) { end(call.responder, reply); });
            ++underWay_;
        } else if (call.responder) {
            // A query that was never sent says nothing about the server, so the pause goes on.
            Timers::once(this, 0, [call] { call.responder->fault(0, "no internet status"); });
        }
    }
}

void ServicesPool::tryAgainAfterPause() {
    if (connected_->triggerValue()) return;
    if (TimeSource::current().uptimeMs() - disconnectMs_ <= RECONNECT_MS) return;
    failures_ = ERROR_LIMIT - 1;
    logger_->debug("Веб службы включены");
    connected_->setTriggerValue(true);
}

HttpRequest ServicesPool::requestOf(const Query& query) const {
    UrlVariables params = query.urlParams();
    for (const auto& own : loginParams_) {
        std::erase_if(params, [&](const auto& each) { return each.first == own.first; });
        params.push_back(own);
    }
    const std::string session = sessionId_.empty() ? "" : ";jsessionid=" + encodeUrl(sessionId_);
    HttpRequest request = HttpRequest::get("/" + query.urlLocation() + session, params);
    request.body = query.body();
    request.contentType = CONTENT_TYPE;
    request.limitMs = query.isForced() ? 3 * TIMEOUT : TIMEOUT;
    return request;
}

void ServicesPool::end(const Ref<IResponder>& responder, const HttpReply& reply) {
    bool succeeded = reply.succeeded();
    Value data;
    try {
        data = parseReply(reply);
    } catch (const DataError&) {
        data = errorValue(DataError(succeeded ? "The reply isn't JSON" : reply.error));
        succeeded = false;
    }
    // Whatever fails in a listener, the slot is free again and the caller gets its answer.
    uncaught::guard([&] { takeEnvelope(data.record()); });
    --underWay_;
    uncaught::guard([this] { dispatch(); });
    if (!responder) return;
    if (succeeded) {
        responder->result(reply.status, data);
    } else {
        responder->fault(reply.status, data);
    }
}

void ServicesPool::takeEnvelope(ValueRecord* envelope) {
    const Value session = fieldOf(envelope, "session");
    if (envelope) envelope->remove("session");
    if (!session.isNone() && session.toText() != sessionId_) {
        sessionId_ = session.toText();
        logger_->info("Получен новый JSESSIONID={0}", {"***"});
    }
    if (session.isNone() && fieldOf(envelope, "error").isNone()) {
        countFailure();
    } else {
        activate();
    }
    const Value block = fieldOf(fieldOf(envelope, "result").record(), "x-data");
    if (block.record()) xData_->call(*make<XDataRequest>(block.record()));
}

void ServicesPool::countFailure() {
    if (++failures_ < ERROR_LIMIT) return;
    disconnectMs_ = TimeSource::current().uptimeMs();
    logger_->debug("Веб службы отключены");
    connected_->setTriggerValue(false);
}

}  // namespace model::service
