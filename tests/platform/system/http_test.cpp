/*
 * Checks the HTTP client against servers that live inside the test process. A test sends a request
 * through Http::send and then pumps the client, either with pass, which moves virtual time, or
 * with Http::run, which leaves the clock alone; the reply comes to the callback during that
 * pumping. LocalServer answers on threads of its own, so its handlers are registered before start
 * and share only atomics with the test. ToldServer is a bare socket that the test feeds by hand,
 * which lets it place bytes exactly between jumps of the virtual clock.
 */
#include "platform/system/http.h"

#include <openssl/x509.h>

#include "fixture.h"
#include "local_server.h"
#include "platform/system/failure.h"

namespace {

class HttpTest : public SystemTest {
protected:
    void SetUp() override {
        SystemTest::SetUp();
        // A proxy named in the environment would otherwise be asked for the loopback addresses
        // these tests use.
        setenv("no_proxy", "127.0.0.1", 1);
    }

    /// Sends the request and waits for its reply.
    HttpReply fetch(HttpRequest request) {
        std::optional<HttpReply> reply;
        Http::send(std::move(request), nullptr, [&](HttpReply got) { reply = std::move(got); });
        // The callback writes to a local variable, so the function has to stay until the reply is
        // there. A reply delivered during send would also reach callers who don't hold their
        // handle yet.
        EXPECT_FALSE(reply) << "never inside the call";
        waitFor([&] { return reply.has_value(); });
        return reply.value_or(HttpReply{-1});
    }
    // Each turn moves virtual time on by 20 ms. The loop has no limit of its own: it relies on the
    // request's own time limits, or on its answer, to make the condition true.
    void waitFor(const std::function<bool()>& done) {
        while (!done()) pass(20);
    }

    // Its port is bound as soon as the fixture is built, but requests are answered only after the
    // test calls start.
    LocalServer server_;
};

TEST_F(HttpTest, SendsWhatItIsAskedTo) {
    // Joins five fields with single spaces, and a missing header counts as empty text. A GET
    // without type, version and body therefore ends in three spaces.
    const auto echo = [](const httplib::Request& request, httplib::Response& response) {
        response.set_content(request.method + " " + request.target + " " +
                                 request.get_header_value("Content-Type") + " " +
                                 request.get_header_value("version") + " " + request.body,
                             "text/plain");
    };
    server_->Get(".*", echo);
    server_->Post(".*", echo);
    server_.start();

    const std::string address = server_.address();
    // The semicolon, the escaped slash and the ".." must arrive as they are, neither decoded nor
    // tidied up.
    HttpRequest typed{address + "table;jsessionid=1%2F2/../x",
                      {},
                      "text/plain;charset=utf-8",
                      {{"version", "93"}}};
    // Parameters are percent-encoded, so the value "1&2" travels as 1%262, and they are joined
    // with "&" where the address already has a "?". A request whose body is left out becomes a
    // GET, while an empty body still makes a POST.
    const std::pair<HttpRequest, std::string> cases[] = {
        {HttpRequest::get(address + "a", {{"x y", "1&2"}}), "GET /a?x%20y=1%262   "},
        {HttpRequest::get(address + "a?b=c", {{"d", "e"}}), "GET /a?b=c&d=e   "},
        {typed, "GET /table;jsessionid=1%2F2/../x text/plain;charset=utf-8 93 "},
        {HttpRequest::postForm(address, {{"a", "я"}}),
         "POST / application/x-www-form-urlencoded  a=%D1%8F"},
        {HttpRequest{address, ""}, "POST /   "},
        {HttpRequest{address, "{\"a\":1}", "text/plain"}, "POST / text/plain  {\"a\":1}"},
    };
    for (const auto& [request, expected] : cases) {
        const HttpReply reply = fetch(request);
        EXPECT_TRUE(reply.succeeded()) << reply.error;
        EXPECT_EQ(textOf(reply.body), expected);
    }
    // A line break inside a value would begin a second header, "c: d", so this has to end in an
    // exception and not in a failed reply.
    EXPECT_THROW(fetch({address, {}, {}, {{"a", "b\r\nc: d"}}}), Error);
}

TEST_F(HttpTest, TellsWhatWentWrong) {
    server_->Get("/500", [](const auto&, auto& response) { response.status = 500; });
    server_->Get("/500-with-body", [](const auto&, auto& response) {
        response.status = 500;
        response.set_content("{\"error\":1}", "text/plain");
    });
    // Promises 1000 bytes, sends 4 and breaks off. The client keeps the status 200 and the "half"
    // that came, yet must not call it a success.
    server_->Get("/cut", [](const auto&, auto& response) {
        response.set_content_provider(1000, "text/plain",
                                      [](size_t, size_t, httplib::DataSink& sink) {
                                          sink.write("half", 4);
                                          return false;
                                      });
    });
    // One byte more than the maxBytes of 1000 set below, so the body is dropped although the
    // status is 200.
    server_->Get("/large", [](const auto&, auto& response) {
        response.set_content(std::string(1001, 'x'), "text/plain");
    });
    // A redirect must not lead from the web to a local file: the reply stops at the 302 with a
    // security error.
    server_->Get("/to-file",
                 [](const auto&, auto& response) { response.set_redirect("file:///etc/passwd"); });
    server_.start();

    const std::string address = server_.address();
    struct Case {
        std::string url;
        int status;
        std::string body;
        int errorId;
    };
    // Status 0 means that no HTTP answer came at all, as with a closed port, a scheme that is
    // refused or an address that can't be read.
    const Case cases[] = {
        {address + "500", 500, "", failure::inputOutput},
        {address + "500-with-body", 500, "{\"error\":1}", failure::inputOutput},
        {address + "none", 404, "", failure::inputOutput},
        {address + "cut", 200, "half", failure::inputOutput},
        {address + "large", 200, "", failure::inputOutput},
        {address + "to-file", 302, "", failure::security},
        {"http://127.0.0.1:1/", 0, "", failure::inputOutput},
        {"file:///etc/passwd", 0, "", failure::security},
        {"no address", 0, "", failure::inputOutput},
        {"", 0, "", failure::inputOutput},
    };
    for (const Case& each : cases) {
        HttpRequest request{each.url};
        request.maxBytes = 1000;
        const HttpReply reply = fetch(request);
        EXPECT_FALSE(reply.succeeded()) << each.url;
        EXPECT_EQ(reply.status, each.status) << each.url;
        // Cutting keeps a failure message short; each expected text has fewer than 20 characters,
        // so a longer body would still differ.
        EXPECT_EQ(textOf(reply.body).substr(0, 20), each.body) << each.url;
        EXPECT_EQ(reply.errorId, each.errorId) << each.url << " " << reply.error;
    }
}

/// A server that sends only what the test says, and when.
class ToldServer {
public:
    // Port 0 lets the system choose a free one, which getsockname then tells. The socket doesn't
    // block, so accept in say returns at once and the client can be pumped between attempts.
    ToldServer() : door_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)) {
        sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof address;
        bind(door_, reinterpret_cast<sockaddr*>(&address), size);
        listen(door_, 1);
        getsockname(door_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
    }
    ~ToldServer() {
        close(door_);
        if (visitor_ >= 0) close(visitor_);
    }

    std::string address() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }
    // The first call waits for the client to connect, so the request must have been sent before;
    // later calls use the same connection. MSG_NOSIGNAL matters when the client has already hung
    // up: without it the write could end the whole process with SIGPIPE.
    void say(const std::string& text) {
        while (visitor_ < 0) {
            letRealTimePass();
            visitor_ = accept(door_, nullptr, nullptr);
        }
        send(visitor_, text.data(), text.size(), MSG_NOSIGNAL);
    }

    /// Requests go on, and by their clock no time passes.
    static void letRealTimePass() {
        Http::wait(5);
        Http::run();
    }

private:
    int door_;
    int visitor_ = -1;
    int port_;
};

TEST_F(HttpTest, GivesUpOnSilenceAndOnWhatNeverEnds) {
    struct Case {
        const char* what;
        double pauseMs;  // before each byte
        double limitMs;
        bool succeeds;
    };
    // With idleMs at 400, pauses of 399 pass and one of 401 doesn't. Six pauses of 399 make 2394
    // ms, far below 60,000, but with a limit of 1000 the third one reaches 1197 and ends the
    // request.
    for (const Case& each : {Case{"slow, but steady", 399, 60'000, true},
                             Case{"silent for too long", 401, 60'000, false},
                             Case{"such drops could go on for ever", 399, 1000, false}}) {
        SCOPED_TRACE(each.what);
        ToldServer server;
        HttpRequest request{server.address()};
        request.idleMs = 400;
        request.limitMs = each.limitMs;
        std::optional<HttpReply> reply;
        double loaded = 0;
        Http::send(
            request, nullptr, [&](HttpReply got) { reply = std::move(got); },
            [&](double bytes, double) { loaded = bytes; });
        server.say("HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\n");
        for (int bytes = 1; bytes <= 6 && !reply; ++bytes) {
            // Time jumps first and the client runs next, so it can notice the silence before the
            // next byte arrives.
            time_->advance(each.pauseMs);
            Http::run();
            if (reply) break;
            // The client must have counted this byte before time moves again. Otherwise two pauses
            // would add up to 798 ms of silence and fail the steady case too.
            server.say("x");
            while (loaded < bytes && !reply) ToldServer::letRealTimePass();
        }
        ASSERT_TRUE(reply);
        EXPECT_EQ(reply->succeeded(), each.succeeds) << reply->error;
        EXPECT_EQ(reply->errorId, each.succeeds ? 0 : failure::inputOutput);
        EXPECT_EQ(textOf(reply->body) == "xxxxxx", each.succeeds);
    }

    // Takes the connection and never says a word.
    const ToldServer silent;
    HttpRequest request{silent.address()};
    // The system completes the connection though nobody accepts it, so only the silence can end
    // this request, after about 15 turns of 20 ms.
    request.idleMs = 300;
    EXPECT_FALSE(fetch(request).succeeded());
}

TEST_F(HttpTest, HandlesAHundredRequestsAtOnce) {
    constexpr int all = 100;
    std::atomic<int> inside = 0;
    server_->Get("/(\\d+)", [&](const httplib::Request& request, httplib::Response& response) {
        // Nobody is answered until all hundred are inside, so a client that kept some of them
        // waiting would never finish. The server's pool of 110 threads leaves room for them.
        ++inside;
        while (inside < all) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        response.set_content(request.matches[1].str(), "text/plain");
    });
    server_.start();
    int right = 0, replies = 0;
    for (int i = 0; i < all; ++i) {
        Http::send({server_.address() + std::to_string(i)}, nullptr,
                   [&, i](const HttpReply& reply) {
                       ++replies;
                       if (textOf(reply.body) == std::to_string(i)) ++right;
                       // Thrown after counting: the wait for all hundred ends only if one
                       // callback's error doesn't stop the others.
                       throw Error("the others still get theirs");
                   });
    }
    waitFor([&] { return replies == all; });
    EXPECT_EQ(right, all);
}

TEST_F(HttpTest, CarriesFiftyMegabytes) {
    const std::string content(50'000'000, 'x');
    server_->set_payload_max_length(content.size());
    server_->Post("/", [](const httplib::Request& request, httplib::Response& response) {
        response.set_content(request.body, "application/octet-stream");
    });
    server_.start();
    double last = 0, total = 0;
    std::optional<HttpReply> reply;
    HttpRequest request{server_.address(), content};
    // Virtual time moves 20 ms a turn however far the transfer has come, so an overall limit could
    // run out on a slow machine.
    request.limitMs = std::numeric_limits<double>::infinity();
    // A body of exactly maxBytes is still allowed.
    request.maxBytes = content.size();
    Http::send(
        request, nullptr, [&](HttpReply got) { reply = std::move(got); },
        [&](double loaded, double all) {
            EXPECT_GE(loaded, last);
            last = loaded;
            total = all;
        });
    waitFor([&] { return reply.has_value(); });
    EXPECT_TRUE(reply->succeeded()) << reply->error;
    EXPECT_EQ(reply->body.size(), content.size());
    EXPECT_EQ(last, 50e6);
    EXPECT_EQ(total, 50e6);
}

TEST_F(HttpTest, NeverCallsThoseWhoLeft) {
    std::atomic<int> asked = 0;
    server_->Get("/", [&](const auto&, auto&) { ++asked; });
    server_.start();
    const auto forbidden = [](const HttpReply&) { FAIL() << "nobody waits any more"; };
    auto owner = make<Owner>();
    Http::send({server_.address()}, owner.get(), forbidden);
    Timers::once(owner.get(), 50, [] { FAIL() << "nobody waits any more"; });
    const Ref<ISuspended> released = Http::send({server_.address()}, nullptr, forbidden);
    // Gives the requests a turn before they are abandoned, while the timer, due at 50 ms, is still
    // waiting.
    pass(1);
    owner = nullptr;
    released->release();
    // Releasing twice must do no harm.
    released->release();

    // Whichever reply comes first takes the other one back, even if both are here already.
    int calls = 0;
    Ref<ISuspended> first, second;
    first = Http::send({server_.address()}, nullptr, [&](const HttpReply&) {
        ++calls;
        second->release();
    });
    second = Http::send({server_.address()}, nullptr, [&](const HttpReply&) {
        ++calls;
        first->release();
    });
    waitFor([&] { return calls > 0; });
    // Time enough for a second reply to show itself, and for the timer above to come due if it had
    // outlived its owner.
    pass(100);
    EXPECT_EQ(calls, 1);
}

TEST_F(HttpTest, TrustsNoServerWithoutAGoodCertificate) {
    EVP_PKEY* key = EVP_RSA_gen(2048);
    X509* certificate = X509_new();
    // Valid from an hour ago until an hour from now and issued to the right host, so the only
    // thing wrong with it is that it vouches for itself: subject and issuer are the same.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, bytesOf("127.0.0.1").data(), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());
    {
        // The inner block stops the server before its certificate and key are freed.
        LocalServer server(std::make_unique<httplib::SSLServer>(certificate, key));
        server->Get(
            "/", [](const auto&, auto& response) { response.set_content("secret", "text/plain"); });
        server.start();
        const HttpReply reply = fetch({server.address("https")});
        EXPECT_EQ(reply.errorId, failure::security) << reply.error;
        EXPECT_TRUE(reply.body.empty());
    }
    X509_free(certificate);
    EVP_PKEY_free(key);
}

}  // namespace
