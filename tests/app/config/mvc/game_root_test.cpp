#include "app/config/mvc/game_root.h"

#include "app/config/mvc/running_game.h"
#include "datafiles/model/text/locale.h"
#include "platform/display/text_field.h"
#include "platform/system/failure.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/back_button_service.h"
#include "screens/view/windows/settings/settings.h"
#include "server/test_server.h"
#include "services/config/build_settings.h"
#include "services/config/main_config.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/time/time.h"
#include "services/model/timers/timers.h"
#include "services/model/variables/variables.h"

namespace config {
namespace {

using model::variables::IVariables;

/// What was there each time the game said that it begins.
std::vector<std::string> begins;

class NoteBegin final : public Command {
public:
    explicit NoteBegin(Inject in) : in_(in) {}
    void execute() override {
        begins.push_back(in_.has<view::IApplicationView>() ? "with a view" : "without a view");
    }

private:
    Inject in_;
};
class WatchBegin final : public Config {
public:
    using Config::Config;
    void configure() override {
        Config::configure<MainConfig>();
        command<NtfInit, NoteBegin>();
    }
};

class GameRootTest : public RunningGameTest {
protected:
    void agree() {
        const DisplayObject* accept = display_->stage().findByName("#accept");
        ASSERT_TRUE(accept);
        const Point place = accept->bounds(&display_->stage()).centre();
        for (const auto phase : {TouchInput::Phase::Began, TouchInput::Phase::Ended}) {
            application_->touch({phase, place.x, place.y, 1});
        }
        application_->advance(2000);
    }
};

TEST_F(GameRootTest, BeginsOnceAndBeforeAnyView) {
    for (ApplicationMode* mode : {ApplicationMode::NORMAL, ApplicationMode::MATH3_TEST}) {
        begins.clear();
        start(desktopEnvironment(mode), desktopConfigurations().add<WatchBegin>());
        EXPECT_EQ(begins, Lines{"without a view"});
        EXPECT_TRUE(injector().has<view::IApplicationView>());
        EXPECT_EQ(close(), 0);
        EXPECT_EQ(uncaught_, Lines{});
    }
}

TEST_F(GameRootTest, TheContentServerHasAFolderForEachVersion) {
    setenv("POMKI_CONTENT_SERVER", "https://content.example", 1);
    const std::string root = desktopEnvironment(ApplicationMode::NORMAL)->resourceRoot();
    unsetenv("POMKI_CONTENT_SERVER");
    EXPECT_EQ(root, "https://content.example/static/" + appDescriptorVersion("%d.%d") + "/");
}

TEST_F(GameRootTest, ShowsWhyItCannotStart) {
    start(desktopEnvironment(nullptr), desktopConfigurations());
    const auto* text = dynamic_cast<TextField*>(display_->stage().findByName("#error"));
    ASSERT_TRUE(text);
    EXPECT_EQ(text->text(), "value does not match");
    EXPECT_NE(close(), 0);
    EXPECT_EQ(uncaught_, Lines{"value does not match"});
}

/// Changes its stored settings like most modules: soon, not at once.
struct Sounds final : public virtual Object {
    static constexpr const char* TIMER_PROVIDER_GROUP = "sounds";
    explicit Sounds(Inject in)
        : plain(in),
          packed(make<model::settings::SettingsFromSettingsKey>(in.get<IVariables>(), "packed")),
          timers(in) {}
    Ref<model::settings::ILocalSettings> plain;
    Ref<model::settings::ISettingsIO> packed;
    Ref<model::timers::ITimers> timers;
};

TEST_F(GameRootTest, WhatChangedRightBeforeTheEndIsThereAgain) {
    const auto sounds = [this] {
        injector().map<IVariables>().toProvider(
            make<model::variables::VariablesProvider>("sounds"));
        return injector().create<Sounds>();
    };
    start();
    const auto before = sounds();
    before->plain->writeInt("loud", 1);
    before->packed->writeInt("music", 2);
    before->timers->getTimer("quiet")->append(1, IntervalUnits::HOUR);
    close();
    start();
    const auto after = sounds();
    EXPECT_EQ(after->plain->readInt("loud"), 1);
    EXPECT_EQ(after->packed->readInt("music"), 2);
    EXPECT_TRUE(after->timers->getTimer("quiet")->isRunning());
}

TEST_F(GameRootTest, ASecondFingerDisturbsNothing) {
    start();
    int touches = 0;
    Slot counting = display_->stage().on<TouchEvent>(nullptr, [&](TouchEvent&) { ++touches; });
    for (const int finger : {1, 2}) {
        application_->touch({TouchInput::Phase::Began, 100, 100, finger});
    }
    EXPECT_EQ(touches, 1);
    counting.remove();
}

TEST_F(GameRootTest, AloneItIsLoggedInAndKnowsTheTime) {
    start();
    application_->advance(3000);
    EXPECT_TRUE(injector().get<model::service::IService>()->loginSuccess()->triggerValue());
    EXPECT_EQ(injector().get<model::time::IServerTime>()->ms(), time_->utcMs());
    EXPECT_FALSE(display_->stage().findByName("#accept"));
    EXPECT_EQ(log_, Lines{});
    EXPECT_EQ(uncaught_, Lines{});
}

TEST_F(GameRootTest, TheServerHearsOfErrorsOfTheStartOnceAndAfterConsent) {
    const auto server = make<TestServer>();
    const auto begin = [&] {
        const auto env = desktopEnvironment(ApplicationMode::NORMAL);
        env->setServicesRoot(server->listen());
        // One while the name is shown, one on the preloader.
        for (const double ms : {11, 400}) Timers::once(nullptr, ms, [] { throw Error("early"); });
        start(env, desktopConfigurations());
        application_->advance(1000);
    };
    const auto reports = [&] {
        return std::ranges::count_if(server->postedTo("log"), [](const std::string& body) {
            return body.find("\"early\"") != body.npos;
        });
    };
    begin();
    application_->advance(2000);
    EXPECT_EQ(server->postedTo("log").size(), 0u);
    agree();
    EXPECT_EQ(reports(), 2);
    close();
    begin();
    EXPECT_GT(reports(), 2) << "the device remembers it";
}

TEST_F(GameRootTest, ConsentBringsTheLoginAndALineInTheSettings) {
    const auto server = make<TestServer>();
    server->country = "FR";
    const std::string address = server->listen();
    setenv("POMKI_GEOLOCATION", (address + "/geo").c_str(), 1);
    const auto env = desktopEnvironment(ApplicationMode::NORMAL);
    env->setServicesRoot(address);
    start(env, desktopConfigurations());
    unsetenv("POMKI_GEOLOCATION");
    const auto legalLines = [this] {
        const auto request = make<view::SettingsLicenseRequest>();
        injector().get<view::NtfRequestSettingsLicense>()->call(*request);
        return request->lines().size();
    };
    application_->advance(3000);
    EXPECT_EQ(legalLines(), 0u);
    injector().get<model::text::ILocale>()->setLanguage(model::text::Language::parse("de"));
    application_->advance(1000);
    EXPECT_EQ(server->requests.back().url, "/client/setLang?lang=de");

    agree();
    EXPECT_EQ(legalLines(), 1u);
    ASSERT_EQ(server->postedTo("login").size(), 1u);
    EXPECT_TRUE(server->postedTo("login")[0].starts_with(R"({"platform":"desktop","utcTime":)"));
    EXPECT_TRUE(server->postedTo("login")[0].ends_with(R"("lang":"de"})"));
}

TEST_F(GameRootTest, TellsOfErrorsThatNobodyCaught) {
    start();
    Lines happened;
    injector().get<model::logger::NtfErrorHappend>()->add(
        nullptr, [&](const std::exception_ptr& error) { happened.push_back(messageOf(error)); });
    const auto fail = [this](const auto& error) {
        Timers::once(nullptr, 0, [error] { throw error; });
        application_->advance(5);
    };
    log_.clear();
    fail(Error("a texture of 2048x2048"));
    fail(Error("no such file", failure::inputOutput));
    fail(LoggerError("told already"));
    fail(std::string("oops"));
    ASSERT_EQ(happened.size(), 2u);
    EXPECT_EQ(happened[0], "a texture of 2048x2048");
    EXPECT_EQ(log_.size(), 3u);
    uncaught_.clear();
}

TEST_F(GameRootTest, AnErrorWhileTellingOfAnErrorIsNotToldAgain) {
    start();
    int told = 0;
    injector().get<model::logger::NtfErrorHappend>()->add(nullptr, [&] {
        ++told;
        uncaught::guard([] { throw Error("another"); });
    });
    Timers::once(nullptr, 0, [] { throw Error("one"); });
    application_->advance(5);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(uncaught_, (Lines{"another", "one"}));
    uncaught_.clear();
}

TEST_F(GameRootTest, TheSecondOfTwoQuickBackKeysLeavesTheGame) {
    struct Window final : view::IBackButtonReciever {
        Ref<ITrigger> backButtonEnabled() const override { return open; }
        Ref<ITrigger> backButtonVisible() const override { return open; }
        void backButtonClicked() override { open->setTriggerValue(false); }
        const Ref<Trigger> open = make<Trigger>(true);
    };
    struct Sky final : model::display::IClounds {
        Ref<ISuspended> request(Object*) override { return NoSuspended::INSTANCE; }
        Ref<ITrigger> clearStatus() const override { return clear; }
        Ref<ITrigger> closedStatus() const override { return StaticTrigger::FALSE; }
        const Ref<Trigger> clear = make<Trigger>(true);
    };
    start();
    const auto sky = make<Sky>();
    injector().unmap<model::display::IClounds>();
    injector().map<model::display::IClounds>().toValue(sky);
    const auto press = [this](double afterMs) {
        application_->advance(afterMs);
        application_->pressKey({Key::Back});
        return application_->ended();
    };
    EXPECT_FALSE(press(0));
    EXPECT_FALSE(press(600));
    EXPECT_FALSE(press(600));
    const auto window = make<Window>();
    injector().get<view::IBackButtonService>()->registerReciever(window);
    application_->advance(600);
    EXPECT_FALSE(press(0)) << "the window took it";
    EXPECT_FALSE(window->open->triggerValue());
    sky->clear->setTriggerValue(false);
    EXPECT_FALSE(press(100));
    EXPECT_FALSE(press(100)) << "there are clouds";
    sky->clear->setTriggerValue(true);
    EXPECT_FALSE(press(100));
    EXPECT_TRUE(press(450));
}

}  // namespace
}  // namespace config
