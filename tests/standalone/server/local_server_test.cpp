/*
 * Checks the text of the local server's replies and what it keeps in its folder between runs. Each
 * call of start() makes another server on the same folder, which stands for a restart, and a
 * counter kept in the server's memory shows how much of the earlier requests it still knows.
 */
#include "standalone/server/local_server.h"

#include "platform/core/encoding/json.h"
#include "utils/memory_folder.h"
#include "utils/virtual_time.h"

namespace standalone {
namespace {

class LocalServerTest : public utils::VirtualTimeTest {
protected:
    ~LocalServerTest() override { folder_.remove(); }

    /// With a counter that fails on request, after it has counted.
    Ref<LocalServer> start(bool readonly = false) {
        const auto server = make<LocalServer>(folder_, readonly);
        server->get("count/*", [&memory = *server](const ServerRequest& request) {
            memory.memory().set("count", memory.memory().get("count").toInt() + 1);
            // The address is split before it is decoded, so "a%2Fb%20c" arrives as the one segment
            // "a/b c".
            if (request.segments[1] == "a/b c") throw Error("no");
            return Value::makeRecord({{"count", memory.memory().get("count")}});
        });
        return server;
    }
    static int count(LocalServer& server) {
        const Value reply = parseJson(textOf(server.answer({"/count/up"}).body));
        return reply.record()->get("result").record()->get("count").toInt();
    }

    const File folder_ = utils::makeMemoryFolder();
};

TEST_F(LocalServerTest, AnswersInTheWireFormat) {
    time_->setUtcMs(5000);
    time_->setZoneOffsetMinutes(1);
    // The third closing brace ends the "result" object that a case opens before it. One minute of
    // zone offset is 60000 ms.
    const std::string clock = R"("x-data":{"serverTime":{"utc":5000,"offset":60000}}})";
    const std::pair<HttpRequest, std::string> cases[] = {
        {{"/login?x-login=a", "{}"}, R"("result":{)" + clock},
        {{"/client/time;jsessionid=alone?a=b"}, R"("result":{"utc":5000,"offset":60000,)" + clock},
        {{"/login"}, R"("error":"no such resource")"},
        {{"/table"}, R"("error":"no such resource")"},
        {{"/count/a%2Fb%20c"}, R"("error":"no")"},
    };
    for (const auto& [request, reply] : cases) {
        EXPECT_EQ(textOf(start()->answer(request).body), R"({"session":"alone",)" + reply + "}");
    }
    // The one request that changed the memory failed, so there was nothing to write.
    EXPECT_TRUE(folder_.list().empty());
}

TEST_F(LocalServerTest, RemembersWhatItHasAnsweredAndNothingElse) {
    const auto first = start();
    EXPECT_EQ(count(*first), 1);
    first->answer({"/count/a%2Fb%20c"});
    // The failed request had already counted to 2, but its change was dropped, so this one makes 2
    // and not 3.
    EXPECT_EQ(count(*first), 2);
    EXPECT_EQ(count(*start(true)), 3);
    EXPECT_EQ(count(*start()), 3) << "the read-only one wrote nothing";

    folder_.at("server.json").write("{\"cou");
    // A file that cannot be parsed is set aside under another name, and the count starts afresh.
    EXPECT_EQ(count(*start()), 1);
    EXPECT_EQ(folder_.at("server.json.damaged").readText(), "{\"cou");

    folder_.remove();
    // A folder in the place of the file can be neither read nor written as one, and the server
    // must answer all the same.
    folder_.at("server.json").makeFolder();
    EXPECT_EQ(count(*start()), 1) << "nobody can read it";
}

}  // namespace
}  // namespace standalone
