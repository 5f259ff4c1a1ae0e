#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/core/encoding/bytes.h"
#include "platform/core/encoding/url.h"
#include "platform/core/object.h"

struct HttpRequest {
    /// Used as it stands; see `encodeUrl` for what comes from outside.
    std::string url;
    /// A request with a body, an empty one included, is a POST.
    std::optional<std::string> body = {};
    std::string contentType = {};
    std::vector<std::pair<std::string, std::string>> headers = {};
    /// The request fails when nothing arrives for so long.
    double idleMs = 60'000;
    /// The request fails when the whole reply isn't there by then, however it trickles in. Large
    /// files need more.
    double limitMs = 60'000;
    /// The request fails when the reply gets longer. Large files need more.
    size_t maxBytes = 4 * 1024 * 1024;

    static HttpRequest get(const std::string& url, const UrlVariables& variables = {});
    static HttpRequest postForm(const std::string& url, const UrlVariables& variables);
};

struct HttpReply {
    /// 0 when no answer came.
    int status = 0;
    /// What the server sent, also along with a failure.
    Bytes body = {};
    /// Empty when all went well. A status of 400 and more is a failure, too.
    std::string error = {};
    /// See `failure`.
    int errorId = 0;

    bool succeeded() const { return error.empty(); }
};

/// Requests to web servers, any number at once. Replies take turns with everything else of the
/// loop.
class Http {
public:
    using Done = std::function<void(HttpReply)>;
    /// Bytes that have come, and how many there will be; 0 when the server doesn't tell.
    using Progress = std::function<void(double loaded, double total)>;

    /// `done` is called once, unless the handle is released or the owner ends before.
    static Ref<ISuspended> send(HttpRequest request, Object* owner, Done done,
                                Progress progress = {});

    /// Moves all requests on, for the frame loop.
    static void run();
    /// Lets so much real time pass unless something arrives; none when no request is open.
    static void wait(double ms);
};
