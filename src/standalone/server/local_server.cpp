/*
 * Answers requests within the process: an address is taken apart, the first fitting route runs its
 * handler, and the result or the error goes into a JSON envelope. Handlers work on a draft parsed
 * from the remembered text. After a success the draft becomes the new text and, unless read-only,
 * is written to the folder; after an Error it is dropped. init has to run before the first answer,
 * as it fills the routes.
 */
#include "standalone/server/local_server.h"

#include <algorithm>
#include <sstream>

#include "platform/core/encoding/json.h"
#include "standalone/server/handlers.h"

namespace standalone {
namespace {

constexpr const char* MEMORY_FILE = "server.json";
/// A client that hears of no session takes the server for gone.
constexpr const char* LOCAL_SESSION = "alone";

// Decoding comes after the split, so an encoded slash stays within its segment. "/client//time"
// gives "client" and "time".
std::vector<std::string> segmentsOf(const std::string& path) {
    std::vector<std::string> segments;
    std::istringstream rest(path);
    for (std::string each; std::getline(rest, each, '/');) {
        if (!each.empty()) segments.push_back(decodeUrlVariables("segment=" + each).at(0).second);
    }
    return segments;
}

}  // namespace

// The path ends at the first ';' or '?': "/a/b;s=1?x=2" gives the segments "a" and "b" and the
// parameter x.
ServerRequest::ServerRequest(const HttpRequest& request)
    : segments(segmentsOf(request.url.substr(0, request.url.find_first_of(";?")))),
      body(request.body) {
    const size_t query = request.url.find('?');
    if (query != std::string::npos) params = decodeUrlVariables(request.url.substr(query + 1));
}

std::string ServerRequest::param(const std::string& name) const {
    const auto found = std::ranges::find(params, name, &UrlVariables::value_type::first);
    return found == params.end() ? "" : found->second;
}

void LocalServer::init() {
    for (const auto addHandlers : SUBJECTS) addHandlers(*this);
}

void LocalServer::route(bool post, const std::string& path, Handler handler) {
    routes_.push_back({post, segmentsOf(path), std::move(handler)});
}

HttpReply LocalServer::answer(const HttpRequest& request) {
    const auto envelope = make<ValueRecord>();
    envelope->set("session", LOCAL_SESSION);
    try {
        const Value result = resultOf(ServerRequest(request));
        // This comes before the result is set, so an Error while writing reaches the client
        // instead of a success that wasn't kept.
        remember();
        result.record()->set("x-data", Value::makeRecord({{"serverTime", serverTime()}}));
        envelope->set("result", result);
    } catch (const Error& error) {
        envelope->set("error", error.message());
    }
    draft_ = nullptr;
    const std::string json = toJson(envelope);
    return {200, Bytes(json.begin(), json.end())};
}

Value LocalServer::resultOf(const ServerRequest& request) {
    const auto fits = [](const std::string& wanted, const std::string& given) {
        return wanted == "*" || wanted == given;
    };
    for (const Route& each : routes_) {
        // A request counts as a POST when it has a body, even an empty one.
        if (each.post == request.body.has_value() &&
            std::ranges::equal(each.segments, request.segments, fits)) {
            return each.handler(request);
        }
    }
    throw Error("no such resource");
}

ValueRecord& LocalServer::memory() {
    if (remembered_.empty()) remembered_ = recall();
    if (!draft_) draft_ = parseJson(remembered_).record();
    return *draft_;
}

ValueRecord& LocalServer::shelf(const std::string& name) {
    if (!memory().get(name).record()) memory().set(name, Value::makeRecord());
    return *memory().get(name).record();
}

std::string LocalServer::recall() const {
    const File file = folder_.at(MEMORY_FILE);
    if (!file.exists()) return "{}";
    try {
        const std::string json = file.readText();
        if (parseJson(json).record()) return json;
    } catch (const Error&) {
    }
    // One that is damaged or can't be read is put aside, or the player would never get an answer
    // again.
    if (!readonly_) uncaught::guard([&] { file.moveTo(folder_.at(file.name() + ".damaged")); });
    return "{}";
}

void LocalServer::remember() {
    if (!draft_) return;
    const std::string json = toJson(draft_);
    // Requests that change nothing don't touch the disk.
    if (json == remembered_) return;
    // The file goes first: if writing throws, remembered_ still has the old text.
    if (!readonly_) folder_.at(MEMORY_FILE).write(json);
    remembered_ = json;
}

}  // namespace standalone
