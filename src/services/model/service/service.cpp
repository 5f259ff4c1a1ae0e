#include "services/model/service/service.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "services/config/config_environment.h"
#include "services/model/service/error_reports.h"
#include "services/model/service/services_pool.h"
#include "utils/errors.h"

namespace model::service {

Ref<Resource> IService::resource(const std::string& name) {
    return make<Resource>(this, "")->resource(name);
}

Ref<Resource> Resource::resource(const std::string& name) const {
    const size_t slash = name.find('/');
    const Ref<Resource> first = segment(name.substr(0, slash));
    return slash == std::string::npos ? first : first->resource(name.substr(slash + 1));
}

Ref<Resource> Resource::segment(const std::string& text) const {
    // Servers resolve dots even when they are escaped.
    if (text.empty() || text == "." || text == ".." ||
        std::ranges::any_of(text, [](unsigned char each) { return each < ' '; })) {
        throw Error("Not the name of a resource: " + encodeUrl(text));
    }
    return make<Resource>(service_, (location_.empty() ? "" : location_ + "/") + encodeUrl(text));
}

Ref<Query> Resource::get() const {
    return make<Query>(service_, location_, std::nullopt);
}

Ref<Query> Resource::post() const {
    return make<Query>(service_, location_, std::string());
}

Ref<Query> Query::param(const std::string& name, const Value& value) {
    requireUnsent();
    std::erase_if(params_, [&](const auto& each) { return each.first == name; });
    params_.emplace_back(name, value.toText());
    return this;
}

Ref<Query> Query::params(const ValueRecord& values) {
    for (const auto& [name, value] : values.fields()) param(name, value);
    return this;
}

Ref<Query> Query::bodyText(std::string text) {
    requireUnsent();
    if (!body_) throw NotImplementsError(this, "body");
    body_ = std::move(text);
    return this;
}

Ref<Query> Query::bodyJSON(const Value& value) {
    return bodyText(toJson(value));
}

Ref<Query> Query::forced() {
    forced_ = true;
    return this;
}

void Query::send(Ref<IResponder> responder) {
    requireUnsent();
    std::exchange(service_, nullptr)->enqueue(this, std::move(responder));
}

void Query::requireUnsent() const {
    if (!service_) throw Error("Query already sended");
}

ValueRecord* resultOf(const Value& reply) {
    const ValueRecord* envelope = reply.record();
    if (!envelope || !envelope->get("error").isNone()) return nullptr;
    return envelope->get("result").record();
}

void ServiceAsyncResult::init() {
    query_->send(make<Responder>(
        [promise = promise_](const Value&, const Value& reply) { promise->complete(reply); },
        [promise = promise_](const Value&, const Value& reply) { promise->error(reply); }));
}

void ServiceConfig::configure() {
    map<NtfServiceXDataRecieved>().toSingleton();
    map<NtfInternetStatusChanged>().toSingleton();
    map<IService>().toSingleton<ServicesPool>();
    context().addConfigHandler<config::ConfigEnvironment>(
        [&injector = injector()](config::ConfigEnvironment& env) { mapTransport(injector, env); });
}

}  // namespace model::service
