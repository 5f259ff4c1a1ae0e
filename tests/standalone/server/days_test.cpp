/*
 * Checks what the local server hands out by the day: the daily bonus, subscription goods and lives
 * sent back, and also the names it gives to orders. The tests set a virtual clock to some day, ask
 * the server directly without a network, and read the "result" record of its JSON reply. What was
 * given earlier stays with the server, so the order of days and requests within a test matters.
 */
#include "platform/core/encoding/json.h"
#include "standalone/server/local_server.h"
#include "utils/memory_folder.h"
#include "utils/virtual_time.h"

namespace standalone {
namespace {

/// What the server gives once a day.
class ServerDaysTest : public utils::VirtualTimeTest {
protected:
    ~ServerDaysTest() override { folder_.remove(); }

    // Noon UTC, half a day away from either midnight: day 100 is 100.5 * 86400000 = 8683200000 ms.
    void goToDay(int day) { time_->setUtcMs((day + 0.5) * 24 * 3600 * 1000); }
    Ref<ValueRecord> ask(const std::string& path, bool post = false) {
        // An empty text is still a body, and that is what tells a post from a request without one.
        const HttpRequest request{path, post ? std::optional<std::string>("") : std::nullopt};
        return parseJson(textOf(server_->answer(request).body)).record()->get("result").record();
    }
    bool agrees(const std::string& path, bool post = false) {
        return ask(path, post)->get("success").toBool();
    }

    // Must stay above `server_`, which is made from it, as members are initialized in the order of
    // their declaration.
    const File folder_ = utils::makeMemoryFolder();
    const Ref<LocalServer> server_ = make<LocalServer>(folder_);
};

TEST_F(ServerDaysTest, ARunOfDaysGoesOnUntilOneIsMissed) {
    // Pairs of a day and the place in the run that its gift must name. Day 103 is missing, so 104
    // starts again at 1.
    const std::pair<int, int> orders[] = {{100, 1}, {101, 2}, {102, 3}, {104, 1}, {105, 2}};
    for (const auto& [day, order] : orders) {
        goToDay(day);
        EXPECT_TRUE(ask("/client/daily/status")->get("canGive").toBool()) << day;
        EXPECT_TRUE(agrees("/client/daily/recieve", true)) << day;
        EXPECT_FALSE(agrees("/client/daily/recieve", true)) << day;
        EXPECT_FALSE(ask("/client/daily/status")->get("canGive").toBool()) << day;

        // The gift of the day before was received at the end of its round, so the first in the
        // list is today's.
        const Value gift = ask("/gifts")->get("list").list()->items.at(0);
        const std::string id = gift.record()->get("meta_id").toText();
        EXPECT_EQ(gift.record()->get("data").toText(), "{\"order\":" + Value(order).toText() + "}");
        EXPECT_EQ(ask("/gifts/receive?gifts=" + id)->get("list").list()->items.size(), 1u);
        EXPECT_TRUE(ask("/gifts")->get("list").list()->items.empty());
    }
}

TEST_F(ServerDaysTest, ADayFromAClockThatWasAheadWasToday) {
    const std::string subscription = "/billing/subscriptions/reward?product_id=a.subscription_7";
    // Counts the whole gift list, so a daily bonus that was not received yet is in it too.
    const auto livesSentBack = [this] { return ask("/gifts")->get("list").list()->items.size(); };
    goToDay(113);
    EXPECT_TRUE(agrees("/client/daily/recieve", true));
    EXPECT_TRUE(agrees("/billing/gps/validate/a.subscription_7/order/salt"));
    EXPECT_TRUE(agrees("/gifts/send?type=health&friend_key=fb&friend_name=friend_miller"));
    EXPECT_EQ(livesSentBack(), 1u) << "the daily bonus";
    goToDay(100);
    // Day 113 now lies ahead. It counts as today, so the bonus is refused on day 100 but given on
    // 101, rather than withheld until the clock has passed 113 again.
    EXPECT_FALSE(agrees("/client/daily/recieve", true));
    EXPECT_FALSE(agrees(subscription));
    EXPECT_EQ(livesSentBack(), 1u);
    goToDay(101);
    EXPECT_TRUE(agrees("/client/daily/recieve", true));
    EXPECT_TRUE(agrees(subscription));
    // The bonus of day 113 is still in the list, the one of day 101 joins it, and the third is the
    // life sent on day 113.
    EXPECT_EQ(livesSentBack(), 3u);
}

TEST_F(ServerDaysTest, ASubscriptionGivesItsGoodsOnceADayUntilItEnds) {
    const std::string reward = "/billing/subscriptions/reward?product_id=android.subscription_7";
    const auto state = [this] {
        const Value list = ask("/billing/subscriptions/get")->get("subscriptions");
        const std::vector<Value>& items = list.list()->items;
        return items.empty() ? "none" : items.at(0).record()->get("state").toText();
    };
    goToDay(100);
    EXPECT_EQ(state(), "none");
    EXPECT_FALSE(agrees(reward));
    EXPECT_TRUE(agrees("/billing/gps/validate/android.subscription_7/order/salt"));
    // The goods of the first day came with the purchase.
    EXPECT_EQ(state(), "wait");
    EXPECT_FALSE(agrees(reward));
    // Bought on day 100 for seven days: the purchase covers the first, days 101 to 106 give the
    // other six, and on 107 the subscription is gone.
    for (int day = 101; day < 107; ++day) {
        goToDay(day);
        EXPECT_EQ(state(), "get") << day;
        EXPECT_TRUE(agrees(reward)) << day;
        EXPECT_FALSE(agrees(reward)) << day;
        EXPECT_EQ(state(), "wait") << day;
    }
    goToDay(107);
    EXPECT_EQ(state(), "none");
    EXPECT_FALSE(agrees(reward));
}

TEST_F(ServerDaysTest, AnOrderKeepsItsNameAndNoOtherHasIt) {
    const auto nameOf = [](LocalServer& server, const std::string& order) {
        const auto reply = server.answer({"/billing/gps/validate/crystals/" + order + "/salt"});
        const Value result = parseJson(textOf(reply.body)).record()->get("result");
        return result.record()->get("metaId").toText();
    };
    const std::string first = nameOf(*server_, "a");
    EXPECT_EQ(nameOf(*server_, "a"), first);
    // Also when the memory was lost with the first.
    const File anew = utils::makeMemoryFolder();
    // A number counted in the server's memory would not do for a name, as the first order of a
    // server with an empty folder would repeat it.
    EXPECT_NE(nameOf(*make<LocalServer>(anew), "b"), first);
    anew.remove();
}

}  // namespace
}  // namespace standalone
