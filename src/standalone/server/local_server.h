#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/value.h"
#include "platform/system/file.h"
#include "platform/system/http.h"

namespace standalone {

/// A request as a handler sees it.
struct ServerRequest {
    /// Takes a request apart whose address begins below the server's root: "/client/time?a=b".
    explicit ServerRequest(const HttpRequest& request);

    /// Empty when there is none of that name.
    std::string param(const std::string& name) const;

    /// "client", "time"
    std::vector<std::string> segments;
    UrlVariables params;
    /// Only a POST has one.
    std::optional<std::string> body;
};

/// Stands in for the game server when the player has none. It answers in the server's wire format
/// (docs/server.md), by the device's clock, without a socket, a thread or a copy of the tables.
class LocalServer final : public virtual Object {
public:
    /// Gives the "result", a record. What it throws becomes the "error".
    using Handler = std::function<Value(const ServerRequest&)>;

    /// Keeps its memory in that folder; a read-only one forgets with the end of the program.
    explicit LocalServer(File folder, bool readonly = false)
        : folder_(std::move(folder)), readonly_(readonly) {}
    void init() override;

    HttpReply answer(const HttpRequest& request);

    // ---- For handlers.

    /// A "*" in the path stands for any one segment.
    void get(const std::string& path, Handler handler) { route(false, path, std::move(handler)); }
    void post(const std::string& path, Handler handler) { route(true, path, std::move(handler)); }
    /// What is kept on the disk between runs, a field for each subject. A handler's changes are
    /// on the disk before its reply leaves, and are dropped when it fails.
    ValueRecord& memory();
    /// A record in that memory, made when it is first wanted.
    ValueRecord& shelf(const std::string& name);

private:
    struct Route {
        bool post;
        std::vector<std::string> segments;
        Handler handler;
    };

    void route(bool post, const std::string& path, Handler handler);
    Value resultOf(const ServerRequest& request);
    std::string recall() const;
    void remember();

    const File folder_;
    const bool readonly_;
    std::vector<Route> routes_;
    std::string remembered_;
    Ref<ValueRecord> draft_;  // of the request that is being answered
};

}  // namespace standalone
