/*
 * Plays the game's server for tests: it takes requests directly or over a loopback socket, lets
 * each meet a fault or none, and answers from tables held in memory. A request is noted first,
 * then given its fault, then carried out, and its reply is handed over by a timer. Socket threads
 * only queue requests and wait, while the game's thread does all the work on the tables. Late
 * requests are kept by their time of arrival and change the tables when that has come.
 */
#include "server/test_server.h"

#include <httplib.h>

#include <algorithm>
#include <future>
#include <mutex>
#include <thread>

#include "platform/core/encoding/json.h"
#include "platform/core/time.h"

using model::dataStorage::DataProxy;
using model::dataStorage::MetaField;
using model::dataStorage::TableRecord;

namespace {

constexpr double LATE_MS = 30'000;

HttpReply replyOf(const std::string& body, int status = 200) {
    return {status, Bytes(body.begin(), body.end()), status == 200 ? "" : "The server failed"};
}

// Anything that isn't a list counts as an empty one, so a patch may leave out its "remove",
// "update" or "insert" part.
std::vector<Value> itemsOf(const Value& list) {
    return list.list() ? list.list()->items : std::vector<Value>();
}

std::vector<Ref<TableRecord>> rowsOf(const DataProxy::Table& table) {
    return utils::ListOf<TableRecord>(table.rows).items();
}

template <class Test>
Ref<TableRecord> findRow(const DataProxy::Table& table, Test test) {
    for (const Ref<TableRecord>& each : rowsOf(table)) {
        if (test(*each)) return each;
    }
    return nullptr;
}

}  // namespace

/// The library's threads must not touch objects. They leave each request here and wait until the
/// game's thread has answered it.
class TestServer::Socket {
public:
    // Shared by the library's thread and the game's. Whichever lets go last frees it, so a reply
    // may still be set after the waiting thread has left.
    struct Exchange {
        HttpRequest request;
        std::promise<HttpReply> reply;
    };

    Socket() {
        const auto handler = [this](const httplib::Request& in, httplib::Response& out) {
            serve(in, out);
        };
        server_.Get(".*", handler).Post(".*", handler);
        // One request for each connection, so no idle connection keeps a library thread busy.
        server_.set_keep_alive_max_count(1).set_tcp_nodelay(true);
        // Binding comes before the thread starts, since the system picks the port and the address
        // must be known when the constructor returns.
        address = "http://127.0.0.1:" + std::to_string(server_.bind_to_any_port("127.0.0.1"));
        thread_ = std::thread([this] { server_.listen_after_bind(); });
        while (!server_.is_running()) std::this_thread::yield();
    }
    ~Socket() {
        // Must come before the stop. A waiting request sees it within about 10 milliseconds and
        // leaves; otherwise the join would wait for a reply that the game's thread, held here,
        // could never give.
        closed_ = true;
        server_.stop();
        thread_.join();
    }

    std::vector<std::shared_ptr<Exchange>> take() {
        const std::lock_guard lock(mutex_);
        // Swapping in an empty list under the lock hands each request out exactly once.
        return std::exchange(arrived_, {});
    }

    std::string address;

private:
    void serve(const httplib::Request& in, httplib::Response& out) {
        const auto exchange = std::make_shared<Exchange>();
        exchange->request = {in.target,
                             {},
                             in.get_header_value("Content-Type"),
                             {in.headers.begin(), in.headers.end()}};
        // Only a POST gets a body, and postedTo() tells the two methods apart by that.
        if (in.method == "POST") exchange->request.body = in.body;
        // Fetched before the exchange is queued, while no other thread can see it.
        std::future<HttpReply> answered = exchange->reply.get_future();
        {
            const std::lock_guard lock(mutex_);
            arrived_.push_back(exchange);
        }
        // Stands when the server closes during the wait, and when the reply has the status 0,
        // which means no answer and can't be sent over HTTP.
        out.status = 503;
        while (answered.wait_for(std::chrono::milliseconds(10)) != std::future_status::ready) {
            if (closed_) return;
        }
        const HttpReply reply = answered.get();
        if (reply.status != 0) out.status = reply.status;
        out.set_content(std::string(textOf(reply.body)), "application/json");
    }

    httplib::Server server_;
    std::thread thread_;
    std::atomic<bool> closed_ = false;
    std::mutex mutex_;
    std::vector<std::shared_ptr<Exchange>> arrived_;
};

// Constructor and destructor are defined here because the header only declares Socket, and the
// unique_ptr to it needs the whole type.
TestServer::TestServer() = default;
TestServer::~TestServer() = default;

void TestServer::init() {
    local_->get("table", [this](const standalone::ServerRequest&) { return pull(); });
    local_->post("table", [this](const standalone::ServerRequest& request) {
        return push(*parseJson(*request.body).record()->get("tables").record());
    });
}

void TestServer::onDestroy() {
    // The socket goes first, which ends its threads before the folder is removed.
    socket_.reset();
    folder_.remove();
}

// ---- The way here and back.

std::string TestServer::listen() {
    // A second call keeps the socket and its address and only starts the polling again, as is
    // needed once the timers have been cleared.
    if (!socket_) socket_ = std::make_unique<Socket>();
    Timers::every(this, 2, [this] {
        for (const auto& each : socket_->take()) {
            send(each->request, this,
                 [each](HttpReply reply) { each->reply.set_value(std::move(reply)); });
        }
    });
    return socket_->address;
}

void TestServer::send(HttpRequest request, Object* owner, Http::Done done) {
    requests.push_back(request);
    const Fault fault = nextFault();
    const bool late = fault == Fault::LATE_REPLY || fault == Fault::LATE_REQUEST;
    if (fault == Fault::LATE_REQUEST) {
        underWay.emplace(TimeSource::current().utcMs() + LATE_MS, request);
    }
    // Requests that are due by now are carried out before this one, so the tables change in the
    // order of arrival.
    takeLateRequests();
    // The tables change now, even if the reply comes later. With a limit of 10'000 ms a late call
    // fails after those 10 seconds, while a late request still arrives after 30.
    const HttpReply reply = answer(request, fault);
    Timers::once(owner, late ? std::min(request.limitMs, LATE_MS) : latencyMs,
                 [reply, done = std::move(done)] { done(reply); });
}

/// A restart clears all timers, so each request starts the one for the next arrival anew.
void TestServer::takeLateRequests() {
    const double now = TimeSource::current().utcMs();
    while (!underWay.empty() && underWay.begin()->first <= now) {
        // The request is taken out of the map before it is carried out. Its envelope is dropped,
        // as nobody waits for it any more; only its effect on the tables remains.
        envelopeFor(underWay.extract(underWay.begin()).mapped());
    }
    if (underWay.empty()) return;
    // Only one timer is kept, for the earliest arrival, so the former one has to go.
    if (nextArrival_) nextArrival_->release();
    // One millisecond is added so that the request is surely due when the timer fires: one that
    // arrives in 25'000 ms is looked for after 25'001.
    nextArrival_ =
        Timers::once(this, underWay.begin()->first - now + 1, [this] { takeLateRequests(); });
}

TestServer::Fault TestServer::nextFault() {
    // The queued faults are used up first, one for each request; after that the weather decides.
    if (faults.empty()) return weather();
    const Fault next = faults.front();
    faults.pop_front();
    return next;
}

HttpReply TestServer::answer(const HttpRequest& request, Fault fault) {
    const HttpReply none{0, {}, "No answer"};
    const auto refusal = [](const std::string& why) {
        return toJson(Value::makeRecord({{"session", SESSION}, {"error", why}}));
    };
    // The faults up to here return before the tables are touched. Those below carry the request
    // out and only spoil what the client hears of it.
    if (fault == Fault::UNREACHABLE || fault == Fault::LATE_REQUEST) return none;
    if (fault == Fault::DENIED) return replyOf(refusal("refused"));
    if (fault == Fault::CRASHED) return replyOf(refusal("failed at " + request.url), 500);

    const Value envelope = envelopeFor(request);
    // The client gets the first reply, while the second run shows whether repeating a request does
    // harm.
    if (fault == Fault::DOUBLED) envelopeFor(request);
    if (fault == Fault::HOLLOW) envelope.record()->set("result", Value::makeRecord());
    std::string json = toJson(envelope);
    if (const size_t keys = json.find("\"keys\":[");
        fault == Fault::FEWER_KEYS && keys != json.npos) {
        // Empties the first key list in the reply, so "keys":["7","8"] becomes "keys":[] while its
        // count still says 2.
        const size_t first = json.find('[', keys) + 1;
        json.erase(first, json.find(']', first) - first);
    }
    if (fault == Fault::CUT) json.resize(json.size() / 2);
    if (fault == Fault::NOT_JSON) json = "<html>Welcome to the hotel's network</html>";
    return fault == Fault::LATE_REPLY ? none : replyOf(json);
}

Value TestServer::envelopeFor(const HttpRequest& request) {
    if (request.url == "/geo") return Value::makeRecord({{"country", country}});
    const standalone::ServerRequest asked(request);
    const std::string password = asked.param("x-password");
    // The first password that comes with a login is kept, since emplace() leaves an existing entry
    // alone. A later request with the same login and another password gets the error "login".
    const bool known =
        passwords_.emplace(asked.param("x-login"), password).first->second == password;
    const Value envelope = known ? parseJson(textOf(local_->answer(request).body))
                                 : Value::makeRecord({{"error", "login"}});
    // Refused logins get the session as well, so the client can tell this server's refusal from a
    // stranger's reply.
    envelope.record()->set("session", SESSION);
    return envelope;
}

std::vector<std::string> TestServer::postedTo(const std::string& path) const {
    std::vector<std::string> bodies;
    for (const HttpRequest& each : requests) {
        // The body is tested first, which leaves out requests without one; then the first part of
        // the path decides.
        if (each.body && standalone::ServerRequest(each).segments.at(0) == path) {
            bodies.push_back(*each.body);
        }
    }
    return bodies;
}

// ---- The tables.

void TestServer::touch(TableRecord& row, double laterMs) {
    const double now = TimeSource::current().utcMs() + laterMs;
    row.setMetadata(MetaField::UPDATED, now);
    // A row that has an id only gets a new time of change. A new row takes the next number, from 1
    // on, and the same moment as its time of creation.
    if (!row.getMetadata(MetaField::ID).isNone()) return;
    row.setMetadata(MetaField::ID, std::to_string(++lastId_));
    row.setMetadata(MetaField::CREATED, now);
}

Value TestServer::pull() const {
    const auto result = make<ValueRecord>();
    for (const Table& table : tables_->tables()) {
        std::vector<Value> columns{"meta_id", "meta_created", "meta_updated"}, rows;
        // The columns are read from a fresh row, so even an empty table tells its columns.
        const Ref<TableRecord> sample = table.create();
        for (const auto* each : sample->columns()) columns.push_back(each->name());
        for (const Ref<TableRecord>& row : rowsOf(table)) {
            std::vector<Value> values = row->createRow();
            // The three metadata values go in front, in the same order as their column names
            // above; the two lists must be changed together.
            values.insert(values.begin(),
                          {row->getMetadata(MetaField::ID), row->getMetadata(MetaField::CREATED),
                           row->getMetadata(MetaField::UPDATED)});
            rows.push_back(Value::makeList(values));
        }
        result->set(table.name, Value::makeRecord({{"columns", Value::makeList(columns)},
                                                   {"rows", Value::makeList(rows)}}));
    }
    return result;
}

Value TestServer::push(const ValueRecord& patches) {
    const auto answers = make<ValueRecord>();
    for (Table& each : tables_->tables()) {
        // A table that the patch doesn't name is left alone and is missing from the answer.
        if (const Value* changes = patches.find(each.name)) {
            answers->set(each.name, patch(each, *changes->record()));
        }
    }
    return Value::makeRecord({{"patchTime", TimeSource::current().utcMs()}, {"tables", answers}});
}

Value TestServer::patch(Table& table, const ValueRecord& changes) {
    const std::vector<Value> schema = itemsOf(changes.get("schema"));
    const auto fill = [&](TableRecord& row, const std::vector<Value>& values, size_t first) {
        for (size_t i = 0; i < schema.size(); ++i) {
            // An update begins with the row's id, so its values start at 1; an insert has no id
            // and starts at 0. With two columns, an update is [id, a, b] and an insert [a, b]. A
            // list that is too short throws.
            row.setProperty(schema[i].record()->get("name").text(), values.at(first + i));
        }
    };
    const auto withId = [&](const Value& id) {
        return findRow(table,
                       [&](TableRecord& row) { return row.getMetadata(MetaField::ID) == id; });
    };
    const auto answer = make<ValueRecord>();

    int removed = 0;
    for (const Value& id : itemsOf(changes.get("remove"))) {
        if (const Ref<TableRecord> row = withId(id)) {
            tables_->remove(row);
            ++removed;
        }
        // Set for each id, even one that no row has, so the count may be 0 and is lower than the
        // number of ids when some were gone already.
        answer->set("remove", Value::makeRecord({{"count", removed}}));
    }
    for (const Value& each : itemsOf(changes.get("update"))) {
        if (const Ref<TableRecord> row = withId(itemsOf(each).at(0))) {
            fill(*row, itemsOf(each), 1);
            touch(*row);
        } else {
            // An update for an unknown id makes no row; it is only counted, for tests to look at.
            ++strayUpdates;
        }
    }
    std::vector<Value> keys;
    for (const Value& each : itemsOf(changes.get("insert"))) {
        const Ref<TableRecord> made = table.create();
        // The new row is filled before the search because its key comes from its values.
        fill(*made, itemsOf(each), 0);
        // A patch that is posted again finds its rows there.
        Ref<TableRecord> row =
            findRow(table, [key = made->key()](TableRecord& old) { return old.key() == key; });
        if (!row) tables_->add(row = made);
        // Needed for a row that was found: it takes the posted values but keeps its id, so a
        // repeated insert gives the same key again and no second row.
        fill(*row, itemsOf(each), 0);
        touch(*row);
        // One key for each insert, in the order in which they were posted.
        keys.push_back(row->getMetadata(MetaField::ID));
        answer->set("insert",
                    Value::makeRecord({{"count", keys.size()}, {"keys", Value::makeList(keys)}}));
    }
    return answer;
}

std::string TestServer::differenceTo(DataProxy& device) const {
    // Looks for the first row of one table that has no equal with the same id in the other. It is
    // asked in both directions below, as one alone would miss rows that only the other side has.
    const auto firstMissing = [](const Table& of, const Table& in) {
        return findRow(of, [&](TableRecord& row) {
            return !findRow(in, [&](TableRecord& other) {
                return row.equals(other) &&
                       row.getMetadata(MetaField::ID) == other.getMetadata(MetaField::ID);
            });
        });
    };
    for (const Table& own : tables_->tables()) {
        const Table& other = device.table(own.record);
        if (const auto row = firstMissing(other, own))
            return "only the device has " + row->toString();
        if (const auto row = firstMissing(own, other))
            return "only the server has " + row->toString();
    }
    return "";
}
