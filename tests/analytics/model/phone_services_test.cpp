#include "analytics/model/firebasePushNotifications/push_notifications.h"
#include "analytics/model/journalAmplitude/amplitude_events_stream.h"
#include "analytics/model/serviceAppsFlyer/apps_flyer.h"
#include "analytics/model/socialFacebook/facebook_events_log.h"
#include "board/notify/game/game_signals.h"
#include "level/model/gameLevels/game_levels.h"
#include "phone/fake_phone.h"
#include "player/model/profile/profile_test.h"
#include "server/test_server.h"
#include "services/model/service/service.h"

namespace model {
namespace {

/// The game with what only phones have, on a phone that nobody holds.
class PhoneServicesTest : public profile::ProfileTest {
protected:
    PhoneServicesTest() {
        prepare_ = [this](Injector& game) {
            phone_->mapTo(game);
            game.map<service::ITransport>().toValue(server_);
        };
    }
    void SetUp() override { PlayerTest::SetUp(); }
    template <class Configuration>
    void startWith(const Ref<Configuration>& configuration) {
        start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
              config::desktopConfigurations().add(configuration));
        wait(10);
    }
    template <class Configuration>
    void startWith() {
        start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
              config::desktopConfigurations().add<Configuration>());
        wait(10);
    }
    /// What the server was asked below "social/firebase" or "client/setMediaSource".
    Lines asked(const std::string& path, const std::string& parameter) const {
        Lines values;
        for (const HttpRequest& each : server_->requests) {
            if (each.url.starts_with("/" + path)) {
                values.push_back(standalone::ServerRequest(each).param(parameter));
            }
        }
        return values;
    }

    const Ref<FakePhone> phone_ = make<FakePhone>();
    const Ref<TestServer> server_ = make<TestServer>();
};

TEST_F(PhoneServicesTest, TheServerGetsEachPushToken) {
    phone_->push->obstacle = "updating";
    phone_->push->currentToken = "";
    startWith<firebasePushNotifications::FirebasePushNotificationsConfig>();
    const auto changeNetwork = [this] {
        injector().get<service::NtfInternetStatusChanged>()->call();
        wait(1);
        return phone_->push->starts;
    };
    EXPECT_EQ(changeNetwork(), 0);
    phone_->push->obstacle = "";
    EXPECT_EQ(changeNetwork(), 1);
    EXPECT_EQ(changeNetwork(), 1);
    wait(12);
    EXPECT_EQ(asked("social/firebase", "token"), Lines{});
    phone_->push->currentToken = "first";
    wait(12);
    phone_->push->tokenRefreshed.dispatch("second");
    phone_->push->tokenRefreshed.dispatch("");
    wait(1);
    EXPECT_EQ(asked("social/firebase", "token"), (Lines{"first", "second"}));
    for (const std::string& line : log_) EXPECT_EQ(line.find("second"), line.npos) << line;
}

TEST_F(PhoneServicesTest, AttributionTellsTheServerWhereThePlayerCameFrom) {
    server_->country = "US";  // nobody is asked for consent there
    setenv("POMKI_GEOLOCATION", (server_->listen() + "/geo").c_str(), 1);
    setenv("POMKI_ANALYTICS_SERVER", "http://127.0.0.1:9", 1);
    startWith(make<serviceAppsFlyer::AppsFlyerConfig>("0123456789012345678901"));
    for (const char* each : {"POMKI_ANALYTICS_SERVER", "POMKI_GEOLOCATION"}) unsetenv(each);
    Lines& calls = phone_->attribution->calls;
    ASSERT_EQ(calls.size(), 8u);
    EXPECT_EQ(Lines(calls.begin(), calls.begin() + 6),
              (Lines{"start 22", "release", "launch", "deep links", "conversion", "validation"}));
    EXPECT_TRUE(calls[6].starts_with("user "));
    EXPECT_EQ(calls[7], "data?");

    const auto source = injector().get<platform::IUserTrafficSource>();
    const auto tell = [this](InstallAttribution::Outcome outcome, const char* data) {
        phone_->attribution->outcome.dispatch(outcome, data);
        wait(1);
    };
    tell(InstallAttribution::Outcome::CONVERSION_DATA_FAILED, "{}");
    EXPECT_FALSE(source->ready()->triggerValue());
    tell(InstallAttribution::Outcome::CONVERSION_DATA_LOADED,
         R"({"af_status": "Non-organic", "media_source": "meadow ads"})");
    EXPECT_EQ(source->afStatus(), "Non-organic");
    EXPECT_EQ(asked("client/setMediaSource", "mediaSource"), Lines{"meadow ads"});
    tell(InstallAttribution::Outcome::CONVERSION_DATA_LOADED, "nonsense");
    EXPECT_EQ(source->mediaSource(), "");
}

TEST_F(PhoneServicesTest, TheNetworkHearsWhatThePlayerDoes) {
    startWith<socialFacebook::SocialFacebookEventLogConfig>();
    Lines& told = phone_->events->told;
    const auto heard = [&] { return std::exchange(told, {}); };
    heard();
    const auto context = make<journal::IEventContext>(
        "test", std::vector<ValueRecord::Field>{{"user_level", "high"}, {"none", nullptr}});
    const std::string health = R"("user_health":"5")";

    const auto crystals = profile().coins(profile::Currency::SPECIAL);
    crystals->give(30, context);
    crystals->take(30, context);
    nuts().give(2, why_);
    nuts().take(2, why_);
    const Lines coins = heard();
    ASSERT_EQ(coins.size(), 4u);
    EXPECT_TRUE(coins[0].starts_with(
        R"(Coins increase -1 {"currency":"special","diff":30,"reason":"test","user_level":"high",)" +
        health))
        << coins[0];
    EXPECT_EQ(coins[0].find("none"), std::string::npos);
    EXPECT_TRUE(coins[1].starts_with("Coins spend 30 ")) << coins[1];
    EXPECT_TRUE(coins[3].starts_with("Coins spend -1 ")) << coins[3];

    scale("health").setValue(0);
    scale("health").setValue(1);
    scale("level").setValue(2);
    const Lines scales = heard();
    ASSERT_EQ(scales.size(), 3u);
    EXPECT_TRUE(scales[0].starts_with("Health ended -1 ")) << scales[0];
    EXPECT_TRUE(scales[1].starts_with(R"(Levelup -1 {"user_level":"2")")) << scales[1];
    EXPECT_TRUE(scales[2].starts_with(
        R"(Quest task completed -1 {"quest":"event_1","task":"level","user_level":"2",)"))
        << scales[2];

    injector().get<notify::NtfRequestGameScreen>()->callLevel(
        injector().get<gameLevels::IGameLevels>()->mainSequence(), 1);
    wait(5);
    EXPECT_NE(heard().at(0).find(R"("game_step":"0")"), std::string::npos);
    close();

    phone_->kind = PhoneKind::OTHER;
    startWith<socialFacebook::SocialFacebookEventLogConfig>();
    nuts().give(2, why_);
    EXPECT_EQ(heard(), Lines{});
}

}  // namespace
}  // namespace model
