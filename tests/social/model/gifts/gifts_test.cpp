/*
 * Checks that gifts from the server reach the player once, whatever fails on the way. A test lays
 * gifts on the local server's shelf, has the game update, and then looks at the balance, the
 * waiting gifts and the busy flag. Rewards are paid during the update, while lives wait until the
 * player takes them. Lost answers, restarts, a disk that refuses and answers out of order are each
 * put between these steps. The last tests turn to sending lives and to the limits on it.
 */
#include "social/model/gifts/gifts.h"

#include <random>

#include "platform/core/encoding/json.h"
#include "services/model/stub_service.h"
#include "social/social_test.h"

namespace model::gifts {
namespace {

using Fault = TestServer::Fault;

class GiftsTest : public SocialTest {
protected:
    IGifts& gifts() const { return *injector().get<IGifts>(); }
    void update() {
        gifts().update();
        wait(3);
    }

    /// Something waits for the player on the server.
    void lay(const std::string& id, const std::string& type, const Value& data = {}) {
        // The id serves as key and as meta_id, so laying the same id again replaces the gift.
        // Source and data are JSON text inside the record, and a gift without data keeps an empty
        // value.
        server_->local().shelf("gifts").set(
            id, Value::makeRecord({{"meta_id", id},
                                   {"source_type", "friend"},
                                   {"source", R"({"key": "fb", "name": "friend_miller"})"},
                                   {"type", type},
                                   {"data", data.isNone() ? data : toJson(data)}}));
    }
    // The place in the coins list decides the currency: {7} pays 7 nuts, and the fourth entry goes
    // to the golden keys.
    static Value rewards(std::vector<Value> coins, std::vector<Value> items) {
        return Value::makeRecord({{"coins", Value::makeList(std::move(coins))},
                                  {"items", Value::makeList(std::move(items))}});
    }
};

TEST_F(GiftsTest, WhatIsOfUseAtOnceIsTakenAndTheRestWaitsForThePlayer) {
    scale("health").setValue(2);
    profile().coins(profile::Currency::GOLDEN_KEY)->setAmount(3, why_);
    const int before = nuts().amount();
    const int bombs = amountOf("powerup_bomb");
    lay("a", "health");
    // Three keys less five stop at 0 and don't become -2. The empty and the unknown item are
    // passed over, and the bomb named twice counts twice.
    lay("b", "reward",
        rewards({100, 0, 0, -5}, {"powerup_bomb", "", "no_such_thing", "powerup_bomb"}));
    lay("c", "health");
    update();

    EXPECT_EQ(nuts().amount(), before + 100);
    EXPECT_EQ(profile().coins(profile::Currency::GOLDEN_KEY)->amount(), 0);
    EXPECT_EQ(amountOf("powerup_bomb"), bombs + 2);
    // The reward is gone from the list and the two lives remain.
    ASSERT_EQ(gifts().count(), 2);
    EXPECT_FALSE(gifts().busy()->triggerValue());

    Value outcome;
    gifts().listView()[0]->recieve()->handle(
        nullptr, [&](const Value& error, const Value&) { outcome = error; });
    wait(3);
    EXPECT_TRUE(outcome.isNone());
    EXPECT_EQ(scale("health").value(), 3);
    EXPECT_EQ(gifts().count(), 1);

    // With health at 5 a life can't be used. The refusal comes without a wait, and the gift stays
    // for later.
    scale("health").setValue(5);
    gifts().listView()[0]->recieve()->handle(
        nullptr, [&](const Value& error, const Value&) { outcome = error; });
    EXPECT_EQ(outcome, "Execute error") << "it waits until it is of use";
    EXPECT_EQ(gifts().count(), 1);
}

TEST_F(GiftsTest, NonsenseIsLeftOutAndKeepsNothingElseBack) {
    const int before = nuts().amount();
    // In turn no record, an empty one, a broken source, an unknown kind of source and an unknown
    // type of gift.
    const Value nonsense[] = {
        5,
        Value::makeRecord(),
        parseJson(R"({"meta_id": "x", "source_type": "friend", "type": "reward", "source": "{"})"),
        parseJson(
            R"({"meta_id": "y", "source_type": "stranger", "type": "health", "source": "{}"})"),
        parseJson(R"({"meta_id": "z", "source_type": "friend", "type": "planet", "source": "{}"})"),
    };
    int number = 0;
    for (const Value& each : nonsense) {
        server_->local().shelf("gifts").set("nonsense" + std::to_string(number++), each);
    }
    lay("no data", "reward");
    lay("no lists", "reward", Value::makeRecord({{"coins", 3}}));
    lay("no day", "daily_bonus", Value::makeRecord());
    lay("no discount", "offer", Value::makeRecord({{"discount", "none"}, {"expires", 1e15}}));
    lay("good", "reward", rewards({7}, {}));
    // A missing list of items doesn't cost the coins: these 3 and the 7 of "good" make the 10
    // expected below.
    lay("no items", "reward", parseJson(R"({"coins": [3]})"));
    update();
    EXPECT_EQ(nuts().amount(), before + 10);
    EXPECT_EQ(gifts().count(), 0);
    EXPECT_FALSE(gifts().busy()->triggerValue());
}

TEST_F(GiftsTest, EachIsPaidOnceWhateverHappensToTheConnectionAndTheGame) {
    // The fixed seed gives the same sequence of faults in each run, as long as the game sends the
    // same requests.
    std::mt19937 chance(17);
    int owed = nuts().amount();
    server_->weather = [&] {
        // About one request in three fails. Adding 1 leaves out the value 0, so that a fault is
        // drawn from the others.
        return chance() % 3 == 0 ? Fault(1 + chance() % TestServer::FAULTS) : Fault::NONE;
    };
    for (int i = 0; i < 8; ++i) {
        // Each gift is a different power of two, from 1 to 128 and 255 in all, so a wrong sum
        // hints at the culprit: 16 too few suggests that gift 4 is missing.
        lay(std::to_string(i), "reward", rewards({1 << i}, {}));
        owed += 1 << i;
        gifts().update();
        wait(1);
        // This restart comes amid the faults, with gifts perhaps half taken; what is owed has to
        // survive it.
        if (i == 4) startAgain();
    }
    server_->weather = [] { return Fault::NONE; };
    startAgain();
    update();
    // Retries may still be under way, so the test waits for the busy flag to fall, for at most 60
    // rounds.
    for (int i = 0; i < 60 && gifts().busy()->triggerValue(); ++i) wait(0.5);
    EXPECT_EQ(nuts().amount(), owed);
    EXPECT_EQ(gifts().count(), 0);
}

TEST_F(GiftsTest, TheNoteOfAGiftIsOnTheDiskBeforeTheServerHandsItOut) {
    lay("gift 17", "reward", rewards({5}, {}));
    bool noted = false;
    // The server asks for the weather after it has noted the request and before it answers. That
    // is the moment to look at the disk: a note written after the answer would be lost in a crash
    // between the two.
    server_->weather = [&] {
        if (server_->requests.back().url.find("/receive") != std::string::npos) {
            noted = allFiles().find("gift 17") != std::string::npos;
        }
        return Fault::NONE;
    };
    update();
    EXPECT_TRUE(noted);
}

TEST_F(GiftsTest, WhileTheDiskRefusesAGiftWaitsAndKeepsNobodyWaiting) {
    scale("health").setValue(2);
    lay("a", "health");
    update();
    // While something lies at this path, the game can't write its note, and without a note it must
    // not take the gift.
    const File inTheWay = File::storage().at("markers.new");
    inTheWay.remove();
    inTheWay.write("");
    const auto take = [&] {
        // The outcome is empty until the callback comes, so a gift that gives no answer fails both
        // comparisons.
        Value outcome;
        gifts().listView()[0]->recieve()->handle(
            nullptr, [&](const Value& error, const Value&) { outcome = error.isNone(); });
        wait(3);
        return outcome;
    };
    EXPECT_EQ(take(), false);
    // The second attempt shows that the first has left the gift free to be tried again.
    EXPECT_EQ(take(), false);
    EXPECT_FALSE(gifts().busy()->triggerValue());
    EXPECT_EQ(gifts().count(), 1);

    inTheWay.remove();
    EXPECT_EQ(take(), true);
    EXPECT_EQ(scale("health").value(), 3);
    EXPECT_EQ(gifts().count(), 0);
}

TEST_F(GiftsTest, AnswersThatOvertakeEachOtherPayOnce) {
    for (const bool lost : {false, true}) {
        SCOPED_TRACE(lost);
        const int before = nuts().amount();
        lay(lost ? "lost" : "given", "reward", rewards({5}, {}));
        // The second list is written as long as the gift waits, and read when it is given.
        int lists = 0;
        // Matches the request for the list but not those for a single gift, which have "/gifts/"
        // in their address. The counter is reached for lists alone, so the first passes and later
        // ones are held.
        holdsBack_ = [&](const std::string& url) {
            return url.find("/gifts/") == std::string::npos &&
                   url.find("/gifts") != std::string::npos && ++lists > 1;
        };
        bool first = lost;
        server_->weather = [&] {
            const bool taking = server_->requests.back().url.find("/receive") != std::string::npos;
            // The flag is used up by a request to receive and by no other, because the left side
            // is tested first. In the "lost" case the first such answer is cut off and the next
            // goes through.
            return taking && std::exchange(first, false) ? Fault::CUT : Fault::NONE;
        };
        gifts().update();
        gifts().update();
        wait(3);
        // A given gift is paid by now. A lost one isn't, as the game can't know yet whether it was
        // handed out.
        EXPECT_EQ(nuts().amount(), before + (lost ? 0 : 5));
        ASSERT_FALSE(held_.empty());
        // Requests that the late answers set off must pass, so holding ends first. The held
        // answers are moved out before the loop, since an arrival could change the list it runs
        // over.
        holdsBack_ = nullptr;
        for (const auto& arrive : std::exchange(held_, {})) {
            arrive();
            wait(3);
        }
        // The late list still names the gift. It must not pay a given one again, and the lost one
        // must have been paid by now.
        EXPECT_EQ(nuts().amount(), before + 5);
        EXPECT_FALSE(gifts().busy()->triggerValue());
    }
}

TEST_F(GiftsTest, ALifeNeedsNoData) {
    scale("health").setValue(2);
    lay("odd", "health");
    // The data is broken JSON. A life doesn't use it, so the gift must still be listed and taken.
    server_->local().shelf("gifts").get("odd").record()->set("data", "{odd");
    update();
    ASSERT_EQ(gifts().count(), 1);
    gifts().listView()[0]->recieve();
    wait(3);
    EXPECT_EQ(scale("health").value(), 3);
}

TEST_F(GiftsTest, WhoeverLooksAtALimitHasTheServerAskedNowAndThen) {
    // The stub keeps each question until the test answers or fails it, so the test decides when
    // the limit learns something.
    const auto server = make<StubService>();
    const auto limits = make<GiftLimits>(server, GiftType::HEALTH);
    const auto limit =
        limits->forFriend(*injector().get<friends::IFriends>()->getFriend("fb", "friend_miller"));
    const auto questionsAfterLooks = [&] {
        for (int looks = 0; looks < 20; ++looks) limit->canGive();
        return server->asked.size();
    };
    server->fail();
    // Twenty looks make one question. After a failure there is a pause before the next, or a view
    // that looks all the time would flood the server.
    EXPECT_EQ(questionsAfterLooks(), 1u);
    wait(11);
    EXPECT_EQ(questionsAfterLooks(), 2u);
    // The server says that the next gift can be sent at any moment now.
    server->answer(parseJson(R"({"health": {"friendLimit": 1, "friends":
                                 {"fb:friend_miller": {"gived": 1, "timeLess": 0}}}})"));
    // A remaining time of 0 makes the answer outdated at once, yet the pause holds here too.
    EXPECT_EQ(questionsAfterLooks(), 2u);
    wait(11);
    EXPECT_EQ(questionsAfterLooks(), 3u);
    server->answer(parseJson(R"({"health": {"friendLimit": 1}})"));
    EXPECT_TRUE(limit->canGive());
    wait(11);
    // The answer names no gift to this friend, so nothing can run out and no further question is
    // due.
    EXPECT_EQ(questionsAfterLooks(), 3u);
}

TEST_F(GiftsTest, ALifeGoesToEachNeighbourOnceAndComesBackTheNextDay) {
    const auto person = injector().get<friends::IFriends>()->getFriend("fb", "friend_miller");
    const auto limits = gifts().getLimits(GiftType::HEALTH);
    const auto limit = limits->forFriend(*person);
    EXPECT_EQ(limits->forFriend(*person), limit);
    // The first look returns no and asks the server; the answer is there after the wait.
    EXPECT_FALSE(limit->canGive()) << "nobody knows yet";
    wait(1);
    EXPECT_TRUE(limit->canGive());

    int sent = 0;
    injector().get<NtfGiftSended>()->add(nullptr, [&](ISendedGift& gift) {
        // The comparison adds 1 for the right person and type and 0 otherwise.
        sent += gift.person == person && gift.giftType == GiftType::HEALTH;
    });
    for (int i = 0; i < 2; ++i) {
        gifts().to(person, GiftType::HEALTH)->give();
        wait(1);
    }
    // The second attempt falls within the same day and sends nothing.
    EXPECT_EQ(sent, 1);
    EXPECT_FALSE(limit->canGive());
    ASSERT_TRUE(limit->nextGiveTime());
    update();
    EXPECT_EQ(gifts().count(), 0);

    moveClock(24 * 60 * MINUTE);
    EXPECT_FALSE(limit->canGive()) << "this look asks the server";
    wait(1);
    EXPECT_TRUE(limit->canGive());
    update();
    ASSERT_EQ(gifts().count(), 1);
    EXPECT_EQ(gifts().listView()[0]->sender(), person);

    gifts().to(person, GiftType::HEALTH)->give();
    wait(1);
    EXPECT_FALSE(limit->canGive());
    // The last gift now lies in the future. The next look asks the server again, and its answer
    // opens the limit.
    moveClock(-13 * 24 * 60 * MINUTE);
    limit->canGive();
    wait(1);
    EXPECT_TRUE(limit->canGive()) << "the clock was ahead";
}

}  // namespace
}  // namespace model::gifts
