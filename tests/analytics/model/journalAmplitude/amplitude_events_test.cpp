/*
 * Checks what the game sends to the analytics service, with the test server in its place. The
 * fixture adds a second address and a key to those of `JournalTest` and answers the posts with an
 * empty record. Tests play, wait until the events are out, and read them back through `events()`
 * or, by type alone, `names()`. Several kill the game and start it again to see what is kept from
 * one run to the next.
 */
#include "analytics/journal_test.h"
#include "platform/core/encoding/url.h"
#include "player/model/profile/property_scale.h"
#include "services/config/build_settings.h"

namespace model::journalAmplitude {
namespace {

using Fault = TestServer::Fault;

class AmplitudeEventsTest : public JournalTest {
protected:
    AmplitudeEventsTest() {
        setenv("POMKI_ANALYTICS_SERVER", server_->listen().c_str(), 1);
        setenv("POMKI_ANALYTICS_KEY", "0123456789abcdef", 1);
        server_->local().post("httpapi",
                              [](const standalone::ServerRequest&) { return Value::makeRecord(); });
    }
    ~AmplitudeEventsTest() override {
        for (const char* each : {"POMKI_ANALYTICS_SERVER", "POMKI_ANALYTICS_KEY"}) unsetenv(each);
    }

    void start() {
        player.waitForProfile();
        wait(3);
    }
    // A post is a form of two fields in a fixed order: the key, then a JSON list of events. The
    // lists are joined in the order of arrival.
    std::vector<Ref<ValueRecord>> events() const {
        std::vector<Ref<ValueRecord>> all;
        for (const std::string& each : server_->postedTo("httpapi")) {
            const UrlVariables form = decodeUrlVariables(each);
            EXPECT_EQ(form.at(0),
                      std::pair(std::string("api_key"), std::string("0123456789abcdef")));
            const Value list = parseJson(form.at(1).second);
            for (const Value& event : list.list()->items) all.push_back(event.record());
        }
        return all;
    }
    std::string names() const {
        std::string all;
        for (const auto& each : events()) all += each->get("event_type").text() + ";";
        return all;
    }
    static const ValueRecord& user(const Ref<ValueRecord>& event) {
        return *event->get("user_properties").record();
    }
};

TEST_F(AmplitudeEventsTest, ANewPlayerHasAFirstSessionOnce) {
    start();
    ASSERT_EQ(names(), "New User;New session;");
    const Ref<ValueRecord> first = events()[0], second = events()[1];
    EXPECT_TRUE(user(first).get("First session date").text().starts_with("2026-01-01 09:0"));
    EXPECT_EQ(user(first).get("session_number").toInt(), 1);
    EXPECT_TRUE(user(second).get("is first session").toBool());
    EXPECT_EQ(user(second).get("user_id"), second->get("user_id"));
    EXPECT_EQ(second->get("event_id").toInt(), 2);
    EXPECT_EQ(second->get("ip").text(), "$remote");
    EXPECT_EQ(second->get("platform").text(), "desktop");
    EXPECT_EQ(second->get("app_version").text(), config::appDescriptorVersion("%d.%d.%d"));

    // Forgets the posts of the first run, so that what follows counts only the second. There the
    // session number goes on to 2, while `event_id` begins at 1 again.
    server_->requests.clear();
    killGame(scenario);
    start();
    ASSERT_EQ(names(), "New session;");
    EXPECT_EQ(events()[0]->get("session_id").toInt(), 2);
    EXPECT_EQ(events()[0]->get("event_id").toInt(), 1);
    EXPECT_EQ(user(events()[0]).get("session_number").toInt(), 2);
    EXPECT_FALSE(user(events()[0]).get("is first session").toBool());
}

TEST_F(AmplitudeEventsTest, WhatChangesAboutThePlayerGoesWithTheNextEvent) {
    start();
    server_->requests.clear();
    giveNuts(15, "test");
    auto& level = *player.injector().get<profile::IProfilePropertyScale>("level");
    level.setValue(4);
    level.setValue(5);
    wait(3);
    // Changes of coins and level send nothing by themselves. They have to outlive the kill and go
    // with the next session event, with the latest value: 5, not the 4 set before it.
    EXPECT_EQ(names(), "");
    killGame(scenario);
    start();
    const Ref<ValueRecord> session = events().at(0);
    const ValueRecord& told = user(session);
    EXPECT_EQ(told.get("level").toInt(), 5);
    EXPECT_EQ(told.get("coins common").toInt(),
              get<profile::IProfile>().coins(profile::Currency::COMMON)->amount());
}

TEST_F(AmplitudeEventsTest, HearsHowTheFirstLevelWent) {
    start();
    server_->requests.clear();
    open("^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4", {{.id = "item1", .count = 3}}, 5);
    player.swap({0, 0}, {0, 1});
    player.waitForHome();
    wait(3);
    ASSERT_EQ(names(), "Game completed;");
    // One of 5 moves was used, so 4 are left. A level never finished before has -1 in
    // `times_played_before`; after this win the next game of it reports 0.
    EXPECT_EQ(
        toJson(events()[0]->get("event_properties")),
        R"({"level":1,"seq":"main","succes":true,"rank":1,"times_played_before":-1,)"
        R"("result":"Success","progress":1,"moves_left":4,"additional_moves_bought":0,)"
        R"("coins_gained":48,"special_coins_gained":0,"powerup_hammer_used":0,)"
        R"("powerup_super_hammer_used":0,"powerup_shuffle_used":0,"powerup_bomb_used":0,)"
        R"("powerup_blender_used":0,"powerup_bombblender_used":0,"powerup_crown_bomb_used":0,)"
        R"("powerup_crown_bomb_blender_used":0})");

    player.open(1);
    player.status().leaveGame();
    player.waitForHome();
    wait(3);
    // The first game's event is still among the posts, so the last one is taken.
    const Value left = events().back()->get("event_properties");
    EXPECT_EQ(left.record()->get("result").text(), "Leave game");
    EXPECT_EQ(left.record()->get("times_played_before").toInt(), 0) << "a drawn one doesn't count";
}

TEST_F(AmplitudeEventsTest, WhoPlaysAloneInEuropeIsAskedFirst) {
    // Must happen before `start()`: the fixture has set the address, and this test needs a game
    // without a server of its own. With the country in Europe nothing may be sent, however long it
    // waits, until the player accepts.
    unsetenv("POMKI_GAME_SERVER");
    server_->country = "DE";
    start();
    wait(10);
    EXPECT_EQ(names(), "");
    scenario.tap(scenario.placeOf("#accept"));
    wait(3);
    EXPECT_EQ(names(), "New User;New session;");
}

TEST_F(AmplitudeEventsTest, ARefusedBatchGoesAlongWithTheNextEvent) {
    // Only the analytics address fails; other requests are answered as usual. The server keeps
    // refused posts in its list too, which is why `names()` still sees the first event.
    server_->weather = [this] {
        return server_->requests.back().url == "/httpapi" ? Fault::CRASHED : Fault::NONE;
    };
    start();
    EXPECT_EQ(names(), "New User;") << "the other waits behind it";
    server_->weather = [] { return Fault::NONE; };
    server_->requests.clear();
    killGame(scenario);
    start();
    // The first two come from the run before and the third from this one: nothing refused is lost
    // in the kill, and the old order is kept.
    EXPECT_EQ(names(), "New User;New session;New session;");
}

}  // namespace
}  // namespace model::journalAmplitude
