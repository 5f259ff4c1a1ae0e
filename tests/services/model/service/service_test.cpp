/*
 * Checks the way of a query from the service through a scripted server and back. The server takes
 * the place of the transport, records each request and uses up one entry of `faults` per request,
 * while `pass` moves the clock so that answers can arrive. The tests cover the order of sending,
 * the building of addresses, login, the pause after repeated failures and the reporting of errors.
 * They also check what may leave the program in clear text and how an expiry is kept between runs.
 */
#include "services/model/service/service.h"

#include "platform/core/encoding/json.h"
#include "server/test_server.h"
#include "services/model/service/error_reports.h"
#include "services/model/service/resource_with_expire.h"
#include "services/model/stored_data.h"
#include "utils/errors.h"

namespace model::service {
namespace {

using Fault = TestServer::Fault;

class ServiceTest : public StoredDataTest {
protected:
    void configure(Context& context) override {
        context.injector().map<ITransport>().toValue(server_);
        context.configure<time::TimeConfig>();
    }
    template <class T = IService>
    Ref<T> get() {
        return context_->injector().get<T>();
    }
    /// "result", or what came instead.
    std::string ask(bool forced = false) {
        const auto query = get()->resource("client/time")->get();
        std::string outcome;
        make<ServiceAsyncResult>(forced ? query->forced() : query)
            ->handle(nullptr, [&](const Value& error, const Value&) {
                outcome = error.isNone() ? "result" : error.toText();
            });
        // Even a query refused without a request must answer later, so callers can rely on their
        // handler not running inside the call.
        EXPECT_EQ(outcome, "") << "the answer comes later";
        pass(5);
        return outcome;
    }
    bool connected() { return get()->connectionStatus()->triggerValue(); }

    // Belongs to the test and not to the context, so recorded requests and waiting faults outlast
    // `restart()`.
    const Ref<TestServer> server_ = make<TestServer>();
};

TEST_F(ServiceTest, ThreeAreUnderWayAndTheNewestGoesNext) {
    // Three requests leave at once and two wait. When a place becomes free the newest goes first,
    // so 5 overtakes 4 and the order is 12354.
    for (const char* name : {"1", "2", "3", "4", "5"}) get()->resource(name)->get()->send(nullptr);
    EXPECT_EQ(server_->requests.size(), 3u);
    pass(5);
    std::string order;
    for (const HttpRequest& each : server_->requests) order += each.url.substr(1, 1);
    EXPECT_EQ(order, "12354");
    EXPECT_EQ(server_->requests[0].url, "/1");
}

TEST_F(ServiceTest, AddressesCarryTheAccountAndNothingUnescaped) {
    get()->connect("me", "se&cret");
    pass(5);
    // The segment is escaped as a whole, so its slash and question mark can neither leave the path
    // nor start the query.
    const auto query = get()->resource("billing/validate")->segment("../a?b")->get();
    // The second "n" replaces the first, and the login of the account wins over the one given
    // here. Parameters are written in the order of their names.
    query->param("x-login", "you")->param("n", 1)->param("n", 2)->forced()->send(nullptr);
    EXPECT_EQ(server_->requests.back().url,
              "/billing/validate/..%2Fa%3Fb;jsessionid=s3ss%2Fion"
              "?n=2&x-login=me&x-password=se%26cret&x-version=93");
    EXPECT_EQ(server_->requests.back().limitMs, 60'000);
    // A query can be sent only once.
    EXPECT_THROW(query->send(nullptr), Error);
    EXPECT_THROW(get()->resource("a")->get()->bodyText(""), NotImplementsError);
    // Unlike a segment, a resource name is not escaped but refused when it holds a parent step, an
    // empty part or a line break.
    for (const char* name : {"a/../b", "a//b", "a\nb"}) EXPECT_THROW(get()->resource(name), Error);
}

TEST_F(ServiceTest, OnlyAnAcceptedLoginIsASuccess) {
    for (const Fault fault :
         {Fault::NONE, Fault::DENIED, Fault::CRASHED, Fault::CUT, Fault::UNREACHABLE}) {
        // Each fault needs a new context, or the login state of the previous round would still be
        // there.
        restart();
        server_->faults = {fault};
        get()->connect("me", "secret");
        pass(5);
        EXPECT_EQ(get()->loginSuccess()->triggerValue(), fault == Fault::NONE);
        EXPECT_EQ(get()->loginError()->triggerValue(), fault != Fault::NONE);
        EXPECT_EQ(get<time::IServerTime>()->readyStatus()->triggerValue(), fault == Fault::NONE);
    }
}

TEST_F(ServiceTest, ASilentServerIsLeftAloneForFiveMinutes) {
    // The denial in the middle counts as an answer and breaks the run of failures. The last three
    // entries then follow each other, so the sixth query makes the service go silent.
    server_->faults = {Fault::CUT,         Fault::CUT,      Fault::DENIED,
                       Fault::UNREACHABLE, Fault::NOT_JSON, Fault::CUT};
    for (int i = 0; i < 5; ++i) ask();
    EXPECT_TRUE(connected()) << "an error is an answer";
    ask();
    // Each `ask` adds 5 ms. The first refusal comes 299,005 ms after the sixth query was sent; the
    // further second below brings the total to 300,015, just past five minutes.
    pass(299'000);
    EXPECT_EQ(ask(), "no internet status");
    EXPECT_EQ(ask(), "no internet status");
    // The two refused queries did not reach the server.
    EXPECT_EQ(server_->requests.size(), 6u);

    pass(1000);
    server_->faults = {Fault::UNREACHABLE};
    EXPECT_EQ(ask(), "No answer");
    EXPECT_FALSE(connected()) << "one failure is enough now";
    // A forced query goes out although the service counts as disconnected, and its success ends
    // that state.
    EXPECT_EQ(ask(true), "result");
    EXPECT_TRUE(connected());
}

TEST_F(ServiceTest, AFailingReceiverCostsNoSlotAndNoAnswer) {
    int errors = 0;
    // The handler refers to a local counter, so the previous one is kept and put back before the
    // test ends.
    const auto before = uncaught::setHandler([&](const std::exception_ptr&) { ++errors; });
    get<NtfServiceXDataRecieved>()->add(nullptr, [] { throw Error("no"); });
    // Four queries are one more than can be under way together. If a throwing receiver kept its
    // slot, the last would get no answer.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(ask(), "result");
    uncaught::setHandler(before);
    EXPECT_EQ(errors, 4);
}

// Kept out of line so that the function has a frame of its own and its name can be found in the
// reported stack.
struct ThePlaceOfAnError {
    [[gnu::noinline]] void find() { throw DataError("at /a;jsessionid=1?x-password=2&b=3"); }
};

TEST_F(ServiceTest, AnErrorIsReportedOnceWithItsPlaceAndWithoutSecrets) {
    std::exception_ptr error;
    try {
        ThePlaceOfAnError().find();
    } catch (...) {
        error = std::current_exception();
    }
    get<ErrorReports>()->sendError(error);
    // The same exception object again, which must not lead to a second request.
    get<ErrorReports>()->sendError(error);
    ASSERT_EQ(server_->requests.size(), 1u);
    const HttpRequest& report = server_->requests[0];
    EXPECT_EQ(report.url, "/log");
    EXPECT_EQ(report.headers, (UrlVariables{{"version", "93"}}));
    EXPECT_TRUE(report.body->starts_with(R"({"items":[{"event":"error","body":{)"));
    const auto says = [&](const std::string& text) {
        return report.body->find(text) != std::string::npos;
    };
    // The values of the session and the password are masked, while the harmless "b=3" stays
    // readable.
    EXPECT_TRUE(
        says(R"("message":"at /a;jsessionid=***?x-password=***&b=3","name":"DataError","stack":")"))
        << *report.body;
    EXPECT_TRUE(says("ThePlaceOfAnError::find()")) << *report.body;
    // Folders are cut from a path because they may tell who uses the machine.
    EXPECT_EQ(anonymous("in " + folder_.at("UserCoins.json").path()), "in UserCoins.json");
}

TEST_F(ServiceTest, WhatTheServerGivesArrivesUnchanged) {
    // Masking is meant for reports. A token inside a server's reply has to reach the receiver
    // whole, or the address would be useless.
    const std::string stored = "https://photos.example/1?token=abc&size=2";
    server_->local().get("photo", [&](const standalone::ServerRequest&) {
        return Value::makeRecord({{"address", stored}});
    });
    std::string arrived;
    make<ServiceAsyncResult>(get()->resource("photo")->get())
        ->handle(nullptr, [&](const Value&, const Value& reply) {
            arrived = resultOf(reply)->get("address").toText();
        });
    pass(5);
    EXPECT_EQ(arrived, stored);
}

TEST_F(ServiceTest, ThePasswordNeverTravelsInTheClear) {
    const std::pair<const char*, bool> cases[] = {
        {"https://game.example/api", true},
        {"http://127.0.0.1:8080/api", true},
        {"http://localhost", true},
        {"http://[::1]:80", true},
        {"http://game.example", false},
        {"http://localhost.example", false},
        {"http://127.0.0.1:1@game.example", false},
        {"game.example", false},
    };
    for (const auto& [address, allowed] : cases) {
        const auto env = make<config::ConfigEnvironment>(nullptr, "pomki", "1.0", "1.0.93");
        env->setServicesRoot(address);
        if (allowed) {
            EXPECT_NO_THROW(mapTransport(*make<Injector>(), *env)) << address;
        } else {
            EXPECT_THROW(mapTransport(*make<Injector>(), *env), Error) << address;
        }
    }
}

TEST_F(ServiceTest, AnExpiryOutlastsFailuresAndRestarts) {
    server_->local().get("bonus", [](const standalone::ServerRequest&) {
        return Value::makeRecord({{"canGive", true}, {"expireTime", 60'000}});
    });
    // Shared by both resources below, and so the only way for the expiry to get from the first to
    // the second.
    const auto stored = make<settings::SettingsFromObject>();
    const auto open = [&] {
        return make<ResourceWithExpire>(get()->resource("bonus"), "canGive", "expireTime", stored,
                                        get<time::ITime>());
    };
    const auto bonus = open();
    bonus->update();
    EXPECT_TRUE(bonus->working()->triggerValue());
    pass(20'000);
    // Twenty seconds bring no further request, since the answer holds for sixty.
    EXPECT_EQ(server_->requests.size(), 1u);
    EXPECT_TRUE(bonus->enabled()->triggerValue());

    // The second resource gets no usable answer. It becomes ready but not enabled, and its timer
    // runs on the stored expiry.
    server_->faults = {Fault::DENIED};
    const auto later = open();
    pass(5);
    EXPECT_TRUE(later->ready()->triggerValue());
    EXPECT_FALSE(later->enabled()->triggerValue());
    EXPECT_TRUE(later->timer()->isRunning());
    // Of 60,000 ms, 20,000 have passed. The tolerance covers the few milliseconds spent waiting
    // for answers.
    EXPECT_NEAR(later->timer()->timeLeft(time_->utcMs()), 40'000, 50);
    // Seen from 30 seconds earlier about 70,000 ms would remain, more than the server ever
    // granted. Such a value is not believed, and no time is left.
    EXPECT_LE(later->timer()->timeLeft(time_->utcMs() - 30'000), 0) << "the clock was ahead";
    later->timer()->setCurrentTime(time_->utcMs() + 41'000);
    EXPECT_FALSE(later->timer()->isRunning());
}

}  // namespace
}  // namespace model::service
