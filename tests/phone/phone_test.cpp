/*
 * Runs the game with its Android configuration against a recorded phone, a test store and a local
 * server. The fixture prepares a hook that maps these services, and startPhone() then starts the
 * game with the phone's own files. Settings from the environment have to be in place before that
 * call. Tests act through the screen or through services, and check what reached the phone, the
 * server, the log and the files.
 */
#include <sys/stat.h>
#include <unistd.h>

#include "phone/config/pomki_android.h"
#include "phone/fake_phone.h"
#include "phone/model/platform/android.h"
#include "phone/phone_files.h"
#include "phone/test_store.h"
#include "player/model/profile/coins.h"
#include "player/model/profile/profile.h"
#include "screens/model/assets/packed/load_mobile_image_atlases.h"
#include "screens/view/player.h"
#include "server/test_server.h"
#include "services/model/platform/device_class.h"
#include "services/model/settings/local_settings.h"
#include "standalone/network/neighbourhood.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsChapters/chapter.h"

namespace config {
namespace {

using namespace model;

/// The program for phones, on one that nobody holds.
class PhoneTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        // Only stored here; the services are mapped when the hook is called with the injector.
        prepare_ = [this](Injector& injector) {
            phone_->mapTo(injector);
            injector.map<StoreBilling>().toValue(make<TestStore>());
            injector.map<SocialNetwork>().toValue(
                make<standalone::Neighbourhood>([](const std::string& id) { return id; }));
            injector.map<service::ITransport>().toValue(server_);
        };
    }
    // From warnings upwards the log should stay empty in an ordinary run, which the purchase test
    // relies on. A test that wants to see more passes a lower level.
    void startPhone(LogLevel logged = LogLevel::Warn) {
        const auto env = androidEnvironment();
        env->registerEmbeded(make<PhoneFiles>()).setLogLevel(logged);
        start(env, androidConfigurations());
    }
    std::string screen() const {
        return injector().get<view::IApplicationView>()->activeScreen()->screenName();
    }

    const Ref<FakePhone> phone_ = make<FakePhone>();
    const Ref<TestServer> server_ = make<TestServer>();
};

TEST_F(PhoneTest, ThePlayerComesHomeAndBuysCrystals) {
    // The server has to listen first, because its address goes into the settings below.
    const std::string address = server_->listen();
    server_->country = "US";  // nobody is asked for consent there
    setenv("POMKI_GEOLOCATION", (address + "/geo").c_str(), 1);
    setenv("POMKI_ANALYTICS_SERVER", address.c_str(), 1);
    setenv("POMKI_ATTRIBUTION_KEY", "0123456789012345678901", 1);
    server_->local().post("httpapi",
                          [](const standalone::ServerRequest&) { return Value::makeRecord(); });
    startPhone();
    // They are removed as soon as the game has started, so that later tests in the same process
    // don't inherit them.
    for (const char* each :
         {"POMKI_GEOLOCATION", "POMKI_ANALYTICS_SERVER", "POMKI_ATTRIBUTION_KEY"}) {
        unsetenv(each);
    }
    arriveHome();
    EXPECT_EQ(screen(), "home");
    const auto crystals = injector().get<profile::IProfile>()->coins(profile::Currency::SPECIAL);
    const int before = crystals->amount();

    tap(*stage().findByName("#append_special_button"));
    wait(2);
    tap("#offer_button");
    wait(3);
    const auto isCheck = [](const HttpRequest& each) {
        return each.url.find("/validate/") != each.url.npos;
    };
    // One purchase is validated by the server once, not again when the crystals are handed over.
    EXPECT_EQ(std::ranges::count_if(server_->requests, isCheck), 1);
    // They fly to the player once they were looked at.
    tapAt({320, 240});
    wait(3);
    EXPECT_GT(crystals->amount(), before);

    // Whoever counts purchases hears of it.
    EXPECT_EQ(phone_->attribution->calls.back(),
              R"(af_purchase {"af_currency":"EUR","af_revenue":"0.99","af_quantity":1})");
    const auto starts = [](const std::string& line) { return line.starts_with("Bank purchase "); };
    EXPECT_EQ(std::ranges::count_if(phone_->events->told, starts), 1);
    Lines others = phone_->events->told;
    // The request to the analytics server is looked at together with the events on the phone: the
    // token of the purchase may appear in neither.
    others.push_back(server_->postedTo("httpapi").back());
    // This text is encoded for a request, so the space in the name appears as %20.
    EXPECT_NE(others.back().find("Bank%20purchase"), std::string::npos);
    for (const std::string& line : others) EXPECT_EQ(line.find("token-1"), line.npos) << line;
    EXPECT_EQ(log_, Lines{});
}

TEST_F(PhoneTest, KeepsSecretsToItself) {
    constexpr const char* SECRETS[] = {"POMKI_ATTRIBUTION_KEY", "POMKI_PUBLISHER_KIT_SECRET"};
    // The same word is used for the settings and the password, so one search covers them all.
    for (const char* each : SECRETS) setenv(each, "opensesame", 1);
    startPhone(LogLevel::Debug);
    // Exists so that the injector hands over the settings named "secure".
    struct Login final : public virtual Object {
        explicit Login(Inject in) : secrets(in.named("secure")) {}
        Ref<settings::ILocalSettings> secrets;
    };
    injector().create<Login>()->secrets->writeString("password", "opensesame");
    arriveHome();
    // Closed before the files are searched, so that whatever is written at the end is searched
    // too.
    close();
    for (const char* each : SECRETS) unsetenv(each);
    // Without enough lines the search below would pass on an empty log and prove nothing.
    EXPECT_GT(log_.size(), 5u);
    for (const std::string& line : log_) EXPECT_EQ(line.find("opensesame"), line.npos) << line;
    EXPECT_EQ(allFiles().find("opensesame"), std::string::npos);
}

TEST_F(PhoneTest, TheNextVersionIsInThePhonesStore) {
    // Stands in for the system's opener and writes down what it gets.
    const File opener = folder_.at("xdg-open");
    // It writes each argument followed by a bar into a file beside itself. The last bar also shows
    // that the writing is complete.
    opener.write("#!/bin/sh\nprintf '%s|' \"$@\" > \"$(dirname \"$0\")/opened\"\n");
    chmod(opener.path().c_str(), 0700);
    // Copied, because the pointer from getenv may no longer hold after setenv.
    const std::string path = getenv("PATH");
    // The folder stands first, so this opener is found before the system's own.
    setenv("PATH", (folder_.path() + ":" + path).c_str(), 1);
    setenv("POMKI_STORE_PACKAGE_PREFIX", "com.game.", 1);
    startPhone();
    injector().get<platform::IApplicationUpdateUrl>()->navigate(NoSuspended::INSTANCE);
    unsetenv("POMKI_STORE_PACKAGE_PREFIX");
    setenv("PATH", path.c_str(), 1);
    const File opened = folder_.at("opened");
    const auto isWritten = [&] { return opened.exists() && opened.readText().ends_with("|"); };
    // The opener is a process of its own, so its file is awaited for up to 20 seconds.
    for (int i = 0; i < 2000 && !isWritten(); ++i) usleep(10000);
    EXPECT_EQ(opened.readText(), "market://details?id=com.game.pomki|");
}

TEST_F(PhoneTest, AChapterIsCurrentWhileOneOfItsQuestsRuns) {
    startPhone();
    const auto chapters = injector().get<IQuestChapters>();
    const auto first = chapters->current("chapter_1");
    EXPECT_TRUE(first->triggerValue());
    EXPECT_FALSE(chapters->current("winter")->triggerValue());

    const auto running = injector().get<quests::IQuestsList>();
    // Quests of the chapter that start after one round are closed in the next. The limit of 100
    // ends the test if the chapter never does.
    for (int closed = 0; closed < 100 && first->triggerValue(); ++closed) {
        for (const auto& each : running->quests()) {
            if (each->chapter()->id() == "chapter_1") each->close(true);
        }
        wait(0.1);
    }
    EXPECT_FALSE(first->triggerValue());
}

TEST_F(PhoneTest, OnlyGoodOnesHaveTheBestAtlases) {
    startPhone();
    struct Case {
        bool rich;
        const char* atlas;
        const char* path;
    };
    using platform::DeviceClass;
    // A rich device gets the uncompressed folder for "system" but not for "game_atlas_2"; a poor
    // one gets the compressed folder for "system" too.
    for (const Case& each :
         {Case{true, "system", "images_rgba"}, Case{true, "game_atlas_2", "images_etc1"},
          Case{false, "system", "images_etc1"}}) {
        // The class of the device is replaced before the assets are created, so each case gets
        // assets made for its own device.
        injector().unmap<DeviceClass>();
        injector().map<DeviceClass>().toValue(
            make<DeviceClass>(DeviceClass::Features{true, false, each.rich}));
        const auto assets = injector().create<platform::AndroidAssets>();
        EXPECT_NE(assets->atlasXml(each.atlas).url.find(each.path), std::string::npos)
            << assets->atlasXml(each.atlas).url;
        // The character's atlas has "_android" in its address just when the device is not rich.
        EXPECT_EQ(assets->characterAtlas("match3_frog").url.find("_android") == std::string::npos,
                  each.rich);
    }
}

}  // namespace
}  // namespace config
