/*
 * Checks what the program learns about its surroundings: the device, the build, the choices of the
 * server, the place of the user and the page around it. The client tests share a fixture whose
 * `configure` copies `geolocation_` into the build settings, so a new value counts only after
 * `restart()`. Stored data outlasts such a restart, which lets the tests tell remembered values
 * from fresh ones. The place is fetched from a real local server, so those parts wait in real time
 * while the test clock is moved by hand.
 */
#include "platform/system/http.h"
#include "platform/system/local_server.h"
#include "services/config/build_settings.h"
#include "services/model/platform/client.h"
#include "services/model/platform/device_class.h"
#include "services/model/stored_data.h"
#include "utils/date/interval_units.h"

namespace model::platform {
namespace {

TEST(DeviceClassTest, APhoneNeedsAGoodScreenAndMemoryForRichPictures) {
    struct Case {
        Window::Screen screen;
        double memory;
        bool rich;
    };
    // The cases sit at the limits: 2048 of memory and 240 dpi are enough, 2047 and 239 are not.
    // Sides of 960 and 539 fail, and so do 959 and 540. The second case is upright, so the longer
    // side may be either one.
    for (const Case& each :
         {Case{{1920, 1080, 480}, 3072, true}, Case{{1080, 1920, 240}, 2048, true},
          Case{{1920, 1080, 480}, 2047, false}, Case{{960, 539, 480}, 3072, false},
          Case{{959, 540, 480}, 3072, false}, Case{{1920, 1080, 239}, 3072, false}}) {
        EXPECT_EQ(androidDeviceClass(each.screen, each.memory)->richGPUMemory(), each.rich)
            << each.screen.width << " " << each.screen.dpi << " " << each.memory;
    }
}

TEST(BuildSettingsTest, TheEnvironmentGoesBeforeTheBuild) {
    // Holds only if the variable is not set and the build itself names no server.
    EXPECT_EQ(config::BuildSettings::read().gameServer, "");
    setenv("POMKI_GAME_SERVER", "https://game", 1);
    EXPECT_EQ(config::BuildSettings::read().gameServer, "https://game");
    // The environment belongs to the whole process, so the variable must not stay set for later
    // tests.
    unsetenv("POMKI_GAME_SERVER");
    // The default form has a fourth part, which is 0 here: the three-part version followed by
    // ".0".
    const std::string version = config::appDescriptorVersion("%d.%d.%d");
    EXPECT_EQ(config::appDescriptorVersion(), version + ".0");
    EXPECT_TRUE(version.starts_with(config::appDescriptorVersion("%d.%d") + "."));
}

class ClientTest : public StoredDataTest {
protected:
    void configure(Context& context) override {
        context.configure<time::TimeConfig>();
        context.injector().map<IClientEnvironment>().toSingleton();
        // Connects server data with the stored environment. Without this mapping the notification
        // sent in the test would change nothing.
        context.commands().map<service::NtfServiceXDataRecieved, RecieveClientEnvironment>();
        config::BuildSettings settings;
        settings.geolocation = geolocation_;
        context.injector().map<config::BuildSettings>().toValue(settings);
    }

    std::string geolocation_;
};

TEST_F(ClientTest, RemembersWhatTheServerChose) {
    // Wraps the same record under the given key, so the two calls differ only in that key.
    const auto send = [this](const char* key) {
        const Value data = Value::makeRecord({{key, Value::makeRecord({{"speed", 1.5}})}});
        context_->injector().get<service::NtfServiceXDataRecieved>()->call(
            *make<service::XDataRequest>(data.record()));
    };
    const auto environment = context_->injector().get<IClientEnvironment>();
    int changes = 0;
    environment->changed.add(nullptr, [&] { ++changes; });
    // Data under another key must neither be taken over nor announced. The single change counted
    // below belongs to the second call.
    send("serverTime");
    EXPECT_FALSE(environment->hasKey("speed"));
    send("environment");
    EXPECT_EQ(environment->readFloat("speed"), 1.5);
    EXPECT_EQ(changes, 1);
    restart();
    // The environment is fetched again because the restart replaced the context. Its value can
    // only come from what was stored.
    EXPECT_EQ(context_->injector().get<IClientEnvironment>()->readFloat("speed"), 1.5);
}

TEST_F(ClientTest, ThePlaceIsUnknownWithoutAService) {
    const auto location = context_->injector().create<ClientLocation>();
    // Ready at once, with no request to wait for, and each part has its own "unknown".
    EXPECT_TRUE(location->ready()->triggerValue());
    EXPECT_EQ(location->city() + location->country() + location->region(), "unknownunknownunknown");
}

TEST_F(ClientTest, AsksForThePlaceOnceAWeek) {
    // The server's handler holds this text by reference, so a later assignment changes the next
    // answer. The empty region is reported as "unknown".
    std::string reply = R"({"country": "DE", "city": "Jena", "regionName": ""})";
    int asked = 0;
    LocalServer server;
    server->Get("/json", [&](const httplib::Request& request, httplib::Response& response) {
        ++asked;
        EXPECT_EQ(request.get_param_value("fields"), "country,regionName,city");
        response.set_content(reply, "application/json");
    });
    server.start();
    geolocation_ = server.address().substr(0, server.address().size() - 1);
    restart();
    Ref<IClientLocation> location;
    // Creates a new location each time, so an answer without a request has to come from storage.
    const auto ask = [&] {
        location = context_->injector().create<ClientLocation>();
        // Real time passes until the answer is there.
        while (!location->ready()->triggerValue()) {
            Http::wait(10);
            Http::run();
        }
        return location->country() + " " + location->region() + " " + location->city();
    };
    EXPECT_EQ(ask(), "DE unknown Jena");
    reply = "?";
    // After six days the stored place is still used: the server would now answer "?", yet the
    // count stays at one.
    time_->advance(6 * IntervalUnits::DAY->ms);
    restart();
    EXPECT_EQ(ask(), "DE unknown Jena");
    EXPECT_EQ(asked, 1);
    // This completes seven days, so the place is asked for again. The old one is ready meanwhile
    // and is kept when the new answer can't be decoded.
    time_->advance(IntervalUnits::DAY->ms);
    restart();
    EXPECT_EQ(ask(), "DE unknown Jena") << "known places are ready at once";
    // `ask()` returned without waiting for the second request. The count is certain only once the
    // decoding error has been logged.
    while (!logged("Decode error: ?")) {
        Http::wait(10);
        Http::run();
    }
    EXPECT_EQ(asked, 2);
}

TEST_F(ClientTest, KnowsThePageItIsEmbeddedIn) {
    const Ref<ILogger> logger = context_->injector().get<ILogger>();
    // Names of query variables may appear in the log, but their values may not, since a page
    // address can carry a token.
    const ApplicationLocation page(logger, {"game", "https://site/play?a=1&token=secret", "site",
                                            "/play", "?a=1&token=secret"});
    EXPECT_EQ(page.getQueryVariable("token"), "secret");
    EXPECT_EQ(page.getQueryVariable("b"), std::nullopt);
    EXPECT_TRUE(logged("Домен: site"));
    EXPECT_TRUE(logged("> token"));
    EXPECT_FALSE(logged("secret"));
    // A lone percent sign is no valid escape. The result is an empty set of variables and a log
    // line, not an exception.
    EXPECT_TRUE(ApplicationLocation(logger, {"", "", "", "", "?%"}).queryVariables().empty());
    EXPECT_TRUE(logged("URL information not resolved"));
}

}  // namespace
}  // namespace model::platform
