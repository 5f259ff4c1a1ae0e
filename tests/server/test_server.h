#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/time.h"
#include "services/model/dataStorage/data_proxy.h"
#include "services/model/service/transport.h"
#include "standalone/server/local_server.h"

/// A game server for tests: `LocalServer`, and what only a real one has: passwords, a session, the
/// tables, and faults. All devices that log in belong to one player.
///
/// The game reaches it over real HTTP, at the address that `listen()` gives, or without sockets
/// when it is mapped as the `ITransport`.
class TestServer final : public model::service::ITransport {
public:
    enum class Fault {
        NONE,
        // The request has no effect:
        UNREACHABLE,
        /// {"error": …} under the status 200.
        DENIED,
        /// The status 500, with JSON that quotes the address.
        CRASHED,
        // It has its effect:
        /// The reply is half a minute late, when the client has given up.
        LATE_REPLY,
        /// So is the request itself.
        LATE_REQUEST,
        /// Half of the reply arrives.
        CUT,
        /// The request is carried out twice.
        DOUBLED,
        NOT_JSON,
        /// JSON with a session, whose result has nothing in it.
        HOLLOW,
        FEWER_KEYS,
    };
    static constexpr int FAULTS = static_cast<int>(Fault::FEWER_KEYS);
    static constexpr const char* SESSION = "s3ss/ion";

    TestServer();
    void init() override;

    /// Serves on the loopback address for as long as timers run; after `Timers::clear()` call it
    /// again. Gives the address.
    std::string listen();
    void send(HttpRequest request, Object* owner, Http::Done done) override;

    /// For handlers that a test adds, and for the memory of those that are there.
    standalone::LocalServer& local() const { return *local_; }
    model::dataStorage::DataProxy& tables() const { return *tables_; }
    /// Notes a row as changed by another device, so much after this moment.
    void touch(model::dataStorage::TableRecord& row, double laterMs = 0);
    /// The first row in which the device's tables differ from these, by values or by id; empty when
    /// they agree.
    std::string differenceTo(model::dataStorage::DataProxy& device) const;

    /// The next requests fail so, one each.
    std::deque<Fault> faults;
    /// Says how all further ones fare.
    std::function<Fault()> weather = [] { return Fault::NONE; };
    /// How long a reply takes that isn't late.
    double latencyMs = 0;
    /// Late requests that are still on their way, by their time of arrival. They outlive the game
    /// that sent them.
    std::multimap<double, HttpRequest> underWay;
    /// What `listen() + "/geo"` tells.
    std::string country;

    /// All that has arrived, with addresses from below the root.
    std::vector<HttpRequest> requests;
    /// The bodies of those that went to "table", "log" or "login".
    std::vector<std::string> postedTo(const std::string& path) const;
    /// How many updates named an id that no row has.
    int strayUpdates = 0;

protected:
    ~TestServer() override;
    void onDestroy() override;

private:
    class Socket;
    using Table = model::dataStorage::DataProxy::Table;

    void takeLateRequests();
    Fault nextFault();
    HttpReply answer(const HttpRequest& request, Fault fault);
    Value envelopeFor(const HttpRequest& request);
    Value pull() const;
    Value push(const ValueRecord& patches);
    Value patch(Table& table, const ValueRecord& changes);

    const File folder_ = File::makeTemporary();
    const Ref<standalone::LocalServer> local_ = make<standalone::LocalServer>(folder_);
    const Ref<model::dataStorage::DataProxy> tables_ = make<model::dataStorage::DataProxy>();
    std::map<std::string, std::string> passwords_;
    int lastId_ = 0;
    Ref<Timer> nextArrival_;
    std::unique_ptr<Socket> socket_;
};
