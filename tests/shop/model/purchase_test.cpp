/*
 * Checks that what the player buys reaches him once, whatever goes wrong between the store, the
 * server, the disk and the program. PurchaseTest runs the game against a test store and a
 * ShopServer, which answers chosen resources itself and leaves the rest to a test game server.
 * buy() makes a purchase, restart() kills the program and starts it again, and check() has the
 * open purchases checked once more. The results are counted in crystals.
 */
#include "phone/test_store.h"
#include "platform/core/encoding/json.h"
#include "rewards/rewards_test.h"
#include "server/test_server.h"
#include "services/model/variables/variables.h"
#include "shop/model/bank/bank.h"
#include "shop/model/socialWebBilling/uncheked_transactions.h"
#include "shop/model/socialWebBilling/web_billing.h"
#include "shop/model/subscriptions/subscriptions.h"
#include "social/model/social/social_proxy.h"
#include "utils/async/async_results.h"

namespace model::bank {
namespace {

using Fault = TestServer::Fault;

constexpr const char* CRYSTALS = "android.bank_special_1";
// What one purchase of CRYSTALS brings. The tests count in multiples of it.
constexpr int AMOUNT = 20;

/// The game server, some of whose resources answer as a test wants.
class ShopServer final : public service::ITransport {
public:
    // Prepared results come first, then the game server, called directly or over HTTP. A resource
    // matches if it is found anywhere in the URL.
    void send(HttpRequest request, Object* owner, Http::Done done) override {
        for (const auto& [resource, result] : results) {
            if (request.url.find(resource) == std::string::npos) continue;
            const std::string json = R"({"session":"s","result":)" + result + "}";
            // Answers from a timer, so that done isn't called while send() is still running. The
            // text and the callback are copied, since both outlive this call.
            Timers::once(owner, 0, [json, done] { done({200, Bytes(json.begin(), json.end())}); });
            return;
        }
        if (!overHttp) return game->send(std::move(request), owner, std::move(done));
        request.url = address + request.url;
        Http::send(std::move(request), owner, std::move(done));
    }

    // From a part of the URL to the JSON of the result, which is put into the answer as it stands:
    // {"success":false} becomes {"session":"s","result":{"success":false}}.
    std::map<std::string, std::string> results;
    const Ref<TestServer> game = make<TestServer>();
    std::string address;
    /// Whether requests go over real HTTP, where a late answer takes its time.
    bool overHttp = false;
};

class PurchaseTest : public RewardsTest {
protected:
    void SetUp() override {
        // The hooks have to be in place before RewardsTest::SetUp(), which needs them for the
        // first game.
        prepare_ = [this](Injector& injector) {
            server_->address = server_->game->listen();
            injector.map<service::ITransport>().toValue(server_);
            injector.map<StoreBilling>().toValue(store_);
        };
        // Only checks of purchases fail.
        server_->game->weather = [this] {
            // The request being judged is already the last one in the list.
            const bool check = server_->game->requests.back().url.find("/validate/") != npos;
            return check ? fault_ : Fault::NONE;
        };
        RewardsTest::SetUp();
        wait(8);
        // Taken after the start has settled, so that got() counts only what comes later.
        crystals_ = crystals();
    }

    int crystals() const { return profile().coins(profile::Currency::SPECIAL)->amount(); }
    /// What the player has got since the test began.
    int got() const { return crystals() - crystals_; }
    socialWebBilling::IUnchekedTransactions& purchases() const {
        return *injector().get<socialWebBilling::IUnchekedTransactions>();
    }
    // Whether a purchase is still open, that is, neither given nor refused.
    bool waits() const { return purchases().hasUncheked()->triggerValue(); }
    variables::IVariables& group(const std::string& name) const {
        return *injector().get<variables::IVariables>(name);
    }

    /// Returns how it ended: "done", an error, or nothing yet.
    std::string buy(const std::string& id = CRYSTALS, double seconds = 1) {
        const auto product = injector().get<IBank>()->getProduct(id);
        wait(1);
        // Shared with the callback, which may come after buy() has returned, when the given
        // seconds were too few for an answer.
        const auto ended = std::make_shared<std::string>();
        product->requestPurchase(NoSuspendable::INSTANCE)
            ->handle(&profile(), [ended](const Value& error, const Value&) {
                *ended = error.isNone() ? "done" : error.toText();
            });
        wait(seconds);
        takeGoods();
        return *ended;
    }
    /// The player looks at them, and they fly to him.
    void takeGoods() {
        // At most three taps, so a window that doesn't close can't hold the test up.
        for (int tap = 0; tap < 3 && windows().topWindow(); ++tap) tapAt({200, 200});
        wait(3);
    }
    /// The program is killed, and the player comes home again.
    void restart() {
        crashAndStart();
        wait(8);
    }
    // Asks about the open purchases now, then takes whatever goods this brings.
    void check() {
        purchases().forcedCheckAll(NoSuspendable::INSTANCE);
        wait(2);
        takeGoods();
    }

    static constexpr size_t npos = std::string::npos;
    // The server and the store belong to the test and not to the game, so they remember their
    // orders when the program is killed.
    const Ref<ShopServer> server_ = make<ShopServer>();
    const Ref<TestStore> store_ = make<TestStore>();
    Fault fault_ = Fault::NONE;
    int crystals_ = 0;
};

TEST_F(PurchaseTest, WhateverHappensToACheckTheGoodsComeOnce) {
    int expected = 0;
    for (const Fault fault : {Fault::UNREACHABLE, Fault::CRASHED, Fault::LATE_REPLY,
                              Fault::LATE_REQUEST, Fault::CUT, Fault::DOUBLED, Fault::HOLLOW}) {
        SCOPED_TRACE(testing::Message() << "fault " << int(fault));
        fault_ = fault;
        // The two late faults are played without HTTP, where waiting for them would take real
        // time.
        server_->overHttp = fault != Fault::LATE_REPLY && fault != Fault::LATE_REQUEST;
        // Killed while it waits for the reply, or after that.
        buy(CRYSTALS, int(fault) % 2 == 0 ? 1 : 40);
        restart();
        fault_ = Fault::NONE;
        check();
        // The argument is evaluated once, so expected grows by 20 for each fault and ends at 7 *
        // 20 = 140.
        EXPECT_EQ(got(), expected += AMOUNT);
        EXPECT_FALSE(waits());
    }
    // One more start and check must not give anything a second time.
    restart();
    check();
    EXPECT_EQ(got(), expected);
}

TEST_F(PurchaseTest, OnlyAPlainNoEndsAPurchaseWithoutGoods) {
    const std::string resource = "/validate/";
    // An answer without a clear true or false isn't taken for a refusal: null and the text "yes"
    // leave the purchase open, as the player may have paid.
    for (const char* unclear : {"{}", R"({"success":null})", R"({"success":"yes"})"}) {
        server_->results = {{resource, unclear}};
        EXPECT_NE(buy(), "done") << unclear;
        EXPECT_TRUE(waits()) << unclear;
    }
    server_->results = {{resource, R"({"success":false})"}};
    // The three purchases left open above are all refused by this one check.
    check();
    EXPECT_FALSE(waits());
    EXPECT_EQ(buy(), "The purchase was refused");
    EXPECT_FALSE(waits());
    EXPECT_EQ(got(), 0);
}

TEST_F(PurchaseTest, WhatTheStoreSaysIsOwnedIsGivenAndCanBeBoughtAgain) {
    for (const bool knows : {true, false}) {
        const int before = got();
        // The store already holds a purchase that was never used up, so the first buy() hands that
        // one over, and the second is a new one.
        store_->owned = true;
        store_->knowsOwned = knows;
        bool written = false;
        // Called when the store uses the purchase up, so it shows what was on the disk at that
        // very moment. Each round takes two tokens, so the second round begins with token-3.
        store_->consumed = [&] {
            written = allFiles().find(knows ? "token-1" : "token-3") != npos;
        };
        EXPECT_EQ(buy(), "done");
        // What the store knows no more is kept on this disk.
        EXPECT_EQ(written, knows);
        EXPECT_EQ(got(), before + AMOUNT);
        EXPECT_FALSE(store_->owned);
        EXPECT_EQ(buy(), "done");
        EXPECT_EQ(got(), before + 2 * AMOUNT);
    }
}

TEST_F(PurchaseTest, WhatTheDiskRefusesStaysWithTheStore) {
    const File inTheWay = File::storage().at("markers.new");
    inTheWay.remove();
    // An empty file in this place keeps the game from noting the purchase down. It must then not
    // be used up at the store, which is the only one left to know of it. With the file gone, the
    // next buy() succeeds.
    inTheWay.write("");
    store_->owned = true;
    buy();
    EXPECT_TRUE(store_->owned);
    inTheWay.remove();
    buy();
    EXPECT_FALSE(store_->owned);
}

TEST_F(PurchaseTest, AnOrderThatOnlyTheServerRemembersIsPaidOut) {
    // Makes one entry of lastOrders: order("new") gives
    // "new":{"orderId":"of-new","bankId":"gps","productId":"android.bank_special_1"}.
    const auto order = [](const std::string& id) {
        return "\"" + id + R"(":{"orderId":"of-)" + id + R"(","bankId":"gps","productId":")" +
               CRYSTALS + "\"}";
    };
    // What the server knew when the game came to this device was given on another one.
    server_->results["billing/statistic"] = R"({"lastOrders":{}})";
    // The first question has to meet the empty list, so that the order added next counts as new on
    // this device.
    restart();
    server_->results["billing/statistic"] = R"({"lastOrders":{)" + order("new") + "}}";
    // The server lists the order at both starts, but it is paid out at the first one only.
    for (int start = 0; start < 2; ++start) {
        restart();
        check();
        EXPECT_EQ(got(), AMOUNT);
    }
}

TEST_F(PurchaseTest, AnOrderThatWaitsHereIsNotTakenForGiven) {
    fault_ = Fault::UNREACHABLE;
    // 40 seconds are enough for the check to fail, which leaves the purchase open on this device.
    buy(CRYSTALS, 40);
    ASSERT_TRUE(waits());
    // The server accepted it all the same, and this device asks for its orders for the first time.
    group("chargedTransactions").write("@exists", {});
    // The same order as the open one, under the server's own key; the common part is the orderId
    // "token-1". It must be neither skipped as already given nor paid twice.
    server_->results["billing/statistic"] =
        R"({"lastOrders":{"alone-token-1":{"orderId":"token-1","bankId":"gps","productId":")" +
        std::string(CRYSTALS) + "\"}}}";
    restart();
    fault_ = Fault::NONE;
    check();
    EXPECT_EQ(got(), AMOUNT);
}

TEST_F(PurchaseTest, AnOrderThatCantBeAskedAboutHoldsNobodyUp) {
    for (const std::string bank : {"", ".."}) {
        server_->results["billing/statistic"] =
            R"({"lastOrders":{"odd":{"orderId":"o","bankId":")" + bank + R"(","productId":")" +
            CRYSTALS + "\"}}}";
        restart();
        bool ended = false;
        purchases().forcedCheckAll(NoSuspendable::INSTANCE)->handle(&profile(), [&](auto&&...) {
            ended = true;
        });
        wait(1);
        EXPECT_TRUE(ended) << bank;
        // The check ends within a second for both. The order with an empty bank is dropped, while
        // the one with ".." stays open.
        EXPECT_EQ(waits(), bank == "..");
    }
}

TEST_F(PurchaseTest, EachYesWithoutAnIdIsAnOrderOfItsOwn) {
    // A yes that names no order. If such answers were all taken for the same one, the second
    // purchase would bring nothing.
    server_->results["/validate/"] = R"({"success":true})";
    for (const int times : {1, 2}) {
        EXPECT_EQ(buy(), "done");
        EXPECT_EQ(got(), times * AMOUNT);
    }
}

TEST_F(PurchaseTest, WhoeverFailsAtTheNewsTheGoodsCome) {
    // Throws in the middle of telling that the purchase is done, which must not cost the goods.
    injector().get<IBank>()->onTransactionProduced.addOnce(
        nullptr, [](auto&&...) { throw Error("a window that can't close"); });
    buy();
    // Takes the error out of the list, so that it is empty again for what follows.
    EXPECT_EQ(std::exchange(uncaught_, {}), Lines{"a window that can't close"});
    restart();
    EXPECT_FALSE(waits());
    EXPECT_EQ(got(), AMOUNT);
}

TEST_F(PurchaseTest, AStoreThatIsSilentHoldsNobodyUpAndMayAnswerLate) {
    const auto line = make<SuspendedTrigger>(true);
    store_->busy = true;
    const auto product = injector().get<IBank>()->getProduct(CRYSTALS);
    wait(1);
    std::string ended;
    product->requestPurchase(line)->handle(
        &profile(), [&](const Value& error, const Value&) { ended = error.toText(); });
    // The store gets more than 30 seconds and less than 70. Then the purchase ends with "Timeout"
    // and the trigger that shows the wait goes off.
    wait(30);
    EXPECT_TRUE(line->triggerValue());
    wait(40);
    EXPECT_FALSE(line->triggerValue());
    EXPECT_EQ(ended, "Timeout");
    // The store answers after the purchase was given up. The player has paid, so the goods still
    // come.
    store_->late();
    wait(1);
    takeGoods();
    EXPECT_EQ(got(), AMOUNT);
}

TEST_F(PurchaseTest, ASubscriptionBringsItsBonusWithItsFirstGoods) {
    const auto product = injector().get<IBank>()->getProduct("android.subscription_7");
    wait(1);
    const int goods = product->displayRewards()->getCoinsReward(profile::Currency::SPECIAL);
    // With a bonus of 0 the sum at the end would prove nothing.
    ASSERT_GT(product->subscriptionBonus(), 0);
    fault_ = Fault::LATE_REPLY;
    buy("android.subscription_7", 40);
    EXPECT_EQ(got(), 0);
    fault_ = Fault::NONE;
    check();
    restart();
    // Goods and bonus arrive together and once, although the first reply was lost and the program
    // was started again.
    EXPECT_EQ(got(), goods + product->subscriptionBonus());
}

TEST_F(PurchaseTest, ALostAnswerCostsNoDayOfASubscription) {
    const std::string id = "android.subscription_7";
    const int goods = injector().get<IBank>()->getProduct(id)->displayRewards()->getCoinsReward(
        profile::Currency::SPECIAL);
    // Brings the goods of the first day. From here on expected is the whole amount of crystals,
    // not the gain that got() gives.
    buy(id);
    int expected = crystals();
    const auto ask = [&] {
        injector().get<subscriptions::IBankSubscriptions>()->collect(
            injector().get<IBank>()->getProduct(id));
    };
    bool given = false;
    // Replaces the hook from SetUp(): now the requests for a day's goods meet the fault, and
    // checks of purchases don't. Each such request carries a claim, which must be on the disk
    // before it is sent, so that a restarted program can repeat the same claim.
    server_->game->weather = [&] {
        const HttpRequest& request = server_->game->requests.back();
        if (request.url.find("/reward") == npos) return Fault::NONE;
        given = true;
        const std::string claim = standalone::ServerRequest(request).param("claim");
        EXPECT_NE(allFiles().find(claim), npos) << "the next start wouldn't know it";
        return fault_;
    };
    // The program is killed after it has given up, or as soon as the server has given the goods.
    for (const double patience : {65, 0}) {
        SCOPED_TRACE(patience);
        // A day later, so that the next goods are due.
        moveClock(24 * 60 * MINUTE);
        fault_ = Fault::LATE_REPLY;
        given = false;
        ask();
        // Small steps of 20 ms, two seconds at most, to stop as soon as the server has the
        // request. With a patience of 0 the program is then killed before it can hear the answer.
        for (int i = 0; i < 100 && !given; ++i) wait(0.02);
        ASSERT_TRUE(given);
        wait(patience);
        EXPECT_EQ(crystals(), expected);
        restart();

        fault_ = Fault::NONE;
        expected += goods;
        // The first round brings the goods whose answer was lost. The second asks on the same day
        // and must bring nothing more.
        for (const char* when : {"asked again", "the next day hasn't come"}) {
            ask();
            wait(5);
            takeGoods();
            EXPECT_EQ(crystals(), expected) << when;
        }
    }
}

TEST_F(PurchaseTest, ASocialNetworkSellsWhatTheServerLists) {
    // Notes what it is asked to sell and reports success at once.
    struct Purchaser final : socialWebBilling::IWebProductPurchaser {
        Ref<IAsyncResult> purchaseProduct(const Ref<ISuspendable>&,
                                          const Ref<IBankProduct>& product) override {
            bought = product->productId();
            return SuccessedAsyncResult::TRUE;
        }
        std::string bought;
    };
    const auto purchaser = make<Purchaser>();
    const auto network = injector().get<social::ISocialProxy>("offline");
    const auto list = [&](const std::string& product) {
        server_->results["billing/offline/products"] = R"({"products":[{)" + product + "}]}";
        Value found;
        injector()
            .get<socialWebBilling::IWebBilling>()
            ->requestProducts(network, purchaser)
            ->handle(&profile(), [&](const Value&, const Value& products) { found = products; });
        wait(1);
        // The error is ignored, so an empty list stands for a failed request as well as for no
        // products.
        return found.list() ? found.list()->items : std::vector<Value>();
    };

    const std::string rewards =
        "<Reward type='coins'><item>special</item><amount>5</amount></Reward>";
    const auto products = list(R"("productId":"bag","title":"A bag","tag":"BEST_PRICE",
        "category":",bank,,SET","virtualPrice":"1 USD","displayPrice":"0.99 EUR","rewards":")" +
                               rewards + "\"");
    // The next line needs the first product, so the test can't go on without it.
    ASSERT_EQ(products.size(), 1u);
    const Ref<IBankProduct> bag = products[0].object<IBankProduct>();
    EXPECT_EQ(bag->bankId(), "offline");
    // The price shown comes from displayPrice, split into number and currency, and not from
    // virtualPrice.
    EXPECT_EQ(bag->price()->render() + bag->currency()->render(), "0.99EUR");
    EXPECT_EQ(bag->tag(), BankTag::BEST_PRICE);
    // The category is a list with commas: ",bank,,SET" has empty parts, which are skipped, and
    // upper and lower case are the same.
    EXPECT_TRUE(bag->inCategory(BankItemCategory::BANK) && bag->inCategory(BankItemCategory::SET));
    EXPECT_EQ(bag->displayRewards()->getCoinsReward(profile::Currency::SPECIAL), 5);
    bag->requestPurchase(NoSuspendable::INSTANCE);
    EXPECT_EQ(purchaser->bought, "bag");

    // Neither an unknown tag nor rewards that are cut off in the middle may lead to a product on
    // sale.
    EXPECT_TRUE(list(R"("productId":"bag","tag":"cheap")").empty());
    EXPECT_TRUE(list(R"("productId":"bag","rewards":"<Reward")").empty());
}

}  // namespace
}  // namespace model::bank
