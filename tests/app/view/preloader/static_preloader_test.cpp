/*
 * Starts the game against a service that answers late and against installations with one damaged
 * file, and checks what the preloader shows and how the game ends. `spoil` points the global
 * installation of `File` at a changed copy of the assets, so it has to run before the game starts,
 * and `TearDown` puts the old path back. `NetworkConfig` hands its suspended request to the test
 * through a static member.
 */
#include "app/view/preloader/static_preloader.h"

#include <filesystem>
#include <fstream>

#include "screens/view/player.h"
#include "social/model/social/social_data.h"

namespace view {
namespace {

namespace fs = std::filesystem;

class StaticPreloaderTest : public PlayerTest {
protected:
    void TearDown() override {
        // The game is torn down while the changed installation is still in place. The old path is
        // set afterwards, because `File` keeps it beyond a single test.
        PlayerTest::TearDown();
        File::setInstallation(installed_);
    }

    /// The game is installed anew, with another content in one file; null takes the file away.
    void spoil(const std::string& file, const char* content) {
        const fs::path copy = fs::path(folder_.path()) / "game";
        fs::create_directories(copy);
        // `skip_existing` would keep the file spoiled last time, so it is deleted first and the
        // copy below brings the original back. When atlases.xml is spoiled after sounds.xml, only
        // the atlases differ from the installed game.
        if (!spoiled_.empty()) fs::remove(spoiled_);
        fs::copy(installed_ + "/asseets", copy / "asseets",
                 fs::copy_options::recursive | fs::copy_options::skip_existing);
        spoiled_ = copy / "asseets" / file;
        fs::remove(spoiled_);
        if (content) std::ofstream(spoiled_) << content;
        File::setInstallation(copy);
    }
    std::string screenName() const {
        return injector().get<IApplicationView>()->activeScreen()->screenName();
    }

    // Taken when the fixture is built, before `spoil` can change the installation. Both the
    // copying and the restoring rely on it.
    const std::string installed_ = File::installation().path();
    fs::path spoiled_;
};

/// A social network that takes its time.
struct NetworkConfig final : Config {
    using Config::Config;
    void configure() override {
        injector().ensure<model::social::NtfRequestSocialProxy>();
        injector().get<model::social::NtfRequestSocialProxy>()->add(
            nullptr,
            [](model::social::SocialProxyRequest& request) { waiting = request.suspend(nullptr); });
    }
    // Static because the configuration is added by its type alone, so the test has no object of it
    // to ask.
    static inline Ref<ISuspended> waiting;
};

TEST_F(StaticPreloaderTest, StaysUntilTheLastServiceIsReady) {
    start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
          config::desktopConfigurations().add<NetworkConfig>());
    int requests = 0;
    injector().get<NtfRequestHomeScreen>()->add(nullptr, [&] { ++requests; });
    wait(5);
    auto& screen = dynamic_cast<StaticPreloaderScreenView&>(
        *injector().get<IApplicationView>()->activeScreen());
    // Writes one sign for each icon in the row: '|' when it stands straight, '/' while it is
    // turned. "|||/|" thus means that only the fourth of five is still waiting.
    const auto waiting = [&row = dynamic_cast<Container&>(*screen.contentRoot().childAt(1))] {
        std::string icons;
        for (const auto& each : row.children()) {
            icons += cast<Container>(each)->childAt(0)->rotation() == 0 ? '|' : '/';
        }
        return icons;
    };
    EXPECT_EQ(waiting(), "|||/|");
    // The static reference is emptied in the same step, so that nothing of this game is kept for
    // the next test.
    std::exchange(NetworkConfig::waiting, nullptr)->release();
    EXPECT_EQ(waiting(), "|||||");
    // The home screen is not asked for at once: after 0.09 there is no request yet, and after 3
    // more there is exactly one.
    wait(0.09);
    EXPECT_EQ(requests, 0);
    wait(3);
    EXPECT_EQ(requests, 1);
    EXPECT_EQ(screenName(), "home");
}

TEST_F(StaticPreloaderTest, ABadFileIsNamedWithWhatIsWrongAndTheGameEndsAsAFailure) {
    struct Case {
        const char* file;
        const char* content;
        Lines told;
    };
    const Case cases[] = {
        {"data/sounds.xml", nullptr, {"data/sounds.xml", "isn't installed"}},
        {"data/sounds.xml", "<sounds>\n<Sound></sounds>", {"data/sounds.xml", "line 2"}},
        {"data/sounds.xml",
         "<sounds><Sound group='fx'><resource>a</resource><Rule type='fullMoon'/></Sound></sounds>",
         {"data/sounds.xml", "Rule", "fullMoon"}},
        {"data/generated/atlases.xml",
         "<atlases><group name='twin'/><group name='twin'/></atlases>",
         {"generated/atlases.xml", "twin", "already in"}},
        {"data/generated/atlases.xml", nullptr, {"generated/atlases.xml", "isn't installed"}},
        {"data/generated/atlases.xml",
         "<atlases><group name='system'><texture>moon</texture></group></atlases>",
         {"Не найдена текстура moon в атласе system"}},
    };
    // Flips in each round, so the first, third and fifth case end by the button and the others by
    // `close()` alone. The exit code must differ from 0 either way.
    bool byButton = false;
    for (const Case& each : cases) {
        SCOPED_TRACE(each.told.back());
        spoil(each.file, each.content);
        start();
        wait(5);
        EXPECT_EQ(screenName(), "staticPreloader");
        const auto* errors = dynamic_cast<TextField*>(stage().findByName("#errors"));
        ASSERT_TRUE(errors);
        for (const std::string& word : each.told) {
            EXPECT_NE(errors->text().find(word), std::string::npos) << errors->text();
        }
        if ((byButton = !byButton)) {
            tap(*stage().findByName("#button_close"));
            EXPECT_TRUE(application_->ended());
        }
        EXPECT_NE(close(), 0);
        uncaught_.clear();
    }
}

TEST_F(StaticPreloaderTest, ABadFileOfTextsIsNamedButKeepsNobodyFromPlaying) {
    spoil("data/text/en/ui.xml", "<texts><key");
    arriveHome();
    EXPECT_EQ(screenName(), "home");
    // Exactly one error is reported. Taking it out with `exchange` also leaves the list empty.
    ASSERT_EQ(uncaught_.size(), 1u);
    EXPECT_TRUE(std::exchange(uncaught_, {})[0].starts_with("text/en/ui.xml: "));
}

}  // namespace
}  // namespace view
