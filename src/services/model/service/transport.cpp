#include "services/model/service/transport.h"

#include <algorithm>

#include "platform/core/time.h"
#include "services/config/config_environment.h"
#include "services/model/service/error_reports.h"
#include "standalone/server/local_server.h"

namespace model::service {
namespace {

class WebTransport final : public ITransport {
public:
    explicit WebTransport(std::string root) : root_(std::move(root)) {}

    void send(HttpRequest request, Object* owner, Http::Done done) override {
        request.url = root_ + request.url;
        Http::send(std::move(request), owner, std::move(done));
    }

private:
    const std::string root_;
};

class LocalTransport final : public ITransport {
public:
    explicit LocalTransport(bool readonly)
        : server_(make<standalone::LocalServer>(File::storage(), readonly)) {}

    void send(HttpRequest request, Object* owner, Http::Done done) override {
        Timers::once(owner, 0,
                     [server = server_, request = std::move(request), done = std::move(done)] {
                         done(server->answer(request));
                     });
    }

private:
    const Ref<standalone::LocalServer> server_;
};

Ref<ITransport> transportFor(const config::ConfigEnvironment& env) {
    std::string root = env.servicesRoot();
    if (root.empty()) return make<LocalTransport>(env.readonly());
    if (!keepsSecrets(root)) throw Error("The game server's address must begin with https://");
    if (root.ends_with('/')) root.pop_back();
    return make<WebTransport>(root);
}

}  // namespace

void mapTransport(Injector& injector, const config::ConfigEnvironment& env) {
    if (!injector.has<ITransport>()) injector.map<ITransport>().toValue(transportFor(env));
    if (injector.has<ErrorReports>()) return;
    Ref<Settings> memory;
    if (!env.servicesRoot().empty()) memory = Settings::open(Settings::Kind::Plain, "errorReports");
    injector.map<ErrorReports>().toOwned(
        make<ErrorReports>(injector.get<ITransport>(), env.buildNumber(), memory));
}

bool keepsSecrets(const std::string& address) {
    if (address.starts_with("https://")) return true;
    for (const std::string loopback : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
        if (!address.starts_with(loopback)) continue;
        size_t end = loopback.size();
        if (address[end] == ':') end = address.find_first_not_of("0123456789", end + 1);
        return end >= address.size() || address[end] == '/';
    }
    return false;
}

std::string withoutSecrets(std::string text) {
    for (const std::string_view name : {"x-password=", "jsessionid=", "token="}) {
        std::string clean;
        size_t copied = 0;
        for (size_t at; (at = text.find(name, copied)) != std::string::npos;) {
            at += name.size();
            clean.append(text, copied, at - copied).append("***");
            copied = std::min(text.find_first_of("&?; \n\"\\", at), text.size());
        }
        if (copied > 0) text = clean.append(text, copied);
    }
    return text;
}

}  // namespace model::service
