/*
 * Checks the window that offers to download missing bundles, against an HTTP server on this
 * machine. SetUp serves two small archives and the list that names them, and starts the game with
 * that server as its resource root. Asking the map for a file opens the window, #start fetches the
 * bundles, and the window stays until they are here. hillIsGone_ turns one of them into a 404,
 * which makes the first try fail and the second succeed.
 */
#include "screens/view/windows/download/external_resources_confirm_window.h"

#include "platform/controls/progress_view.h"
#include "platform/core/encoding/digest.h"
#include "platform/system/local_server.h"
#include "platform/system/make_zip.h"
#include "screens/view/player.h"
#include "services/model/assets/asset_tasks.h"

namespace view {
namespace {

/// A device on which nothing is installed.
class FromServer final : public model::IAssetTasksFabric {
    Ref<model::IAssetTask> createTask(const model::AssetUrl& url,
                                      const model::ResourceParam& param) override {
        // A web task whatever the url, so each bundle has to come from the server.
        return make<model::AssetTaskWebImpl>(url, param, nullptr);
    }
};

/// The game, and a content server with two bundles: "pond" of 1.5 MB and "hill" of 2 MB.
class DownloadWindowTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        // Keeps a proxy set in the environment from getting the requests meant for this machine.
        setenv("no_proxy", "127.0.0.1", 1);
        const std::string bundles = bundle("pond", 1.5) + bundle("hill", 2);
        served_["/asseets/data/externalMap.xml"] = "<bundles>" + bundles + "</bundles>";
        // Takes every GET. For a path that isn't in served_ at() throws, so a wrong address can't
        // pass as an empty file.
        server_->Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            if (hillIsGone_ && request.path.find("hill") != std::string::npos) {
                response.status = 404;
            } else {
                response.set_content(served_.at(request.path), "application/octet-stream");
            }
        });
        // served_ is complete by now and is only read from here on, as the handler runs on the
        // server's threads.
        server_.start();

        const auto env = config::desktopEnvironment(config::ApplicationMode::NORMAL);
        env->setResourceRoot(server_.address());
        // Has to come before arriveHome(), which would otherwise start the game without this
        // environment.
        start(env, config::desktopConfigurations().add<AssetsFromServerConfig>());
        arriveHome();
        map_ = injector().create<model::ExternalResourceMap>(make<FromServer>());
        waitFor([&] { return map_->ready()->triggerValue(); });
    }
    void TearDown() override {
        map_ = nullptr;
        PlayerTest::TearDown();
    }

    std::string bundle(const std::string& name, double megabytes) {
        // The archive is tiny, and the size in the list is merely claimed: 1.5 becomes 1572864
        // bytes, and the window reckons with that. The hash is also part of the path, so it must
        // be taken from these very bytes.
        const std::string archive = File(makeZip(folder_, {{name + ".txt", name}})).readText();
        const std::string hash = sha256(bytesOf(archive));
        served_["/asseets_external/" + name + "-" + hash + ".zip"] = archive;
        return "<Bundle name='" + name + "' hash='" + hash + "' size='" +
               std::to_string(megabytes * 1024 * 1024) + "'><r>" + name + ".txt</r></Bundle>";
    }
    /// The game needs a file of the hill.
    Ref<IAsyncResult> askForHill() {
        const auto task =
            map_->createTask({"", "hill.txt"}, {"hill.txt", model::ResourceType::RAW});
        const auto result = model::AsyncResultFromAssetsTask(task);
        wait(1);
        return result;
    }
    void waitFor(const std::function<bool()>& done) {
        // At most 500 × 0.02 = 10 seconds of game time. The ASSERT below leaves only this
        // function; the test itself goes on.
        for (int i = 0; i < 500 && !done(); ++i) wait(0.02);
        ASSERT_TRUE(done());
    }
    /// Whether the player reads a text above the window and its dark ground.
    bool sees(const std::string& text) {
        bool seen = false;
        Container& top = injector().get<IApplicationView>()->systemEffectsContainer();
        forEachText(top, [&](TextField& field) { seen |= field.text() == text; });
        return seen;
    }
    bool screenIsHeld() const {
        return injector().get<model::display::IScreenSuspender>()->suspended()->triggerValue();
    }

    std::map<std::string, std::string> served_;
    std::atomic<bool> hillIsGone_ = false;
    // Declared after the fields that its handler reads, so it is destroyed before them.
    LocalServer server_;
    Ref<model::ExternalResourceMap> map_;
};

TEST_F(DownloadWindowTest, StaysUntilAllIsHereAndSaysWhatWentWrong) {
    hillIsGone_ = true;
    const Ref<IAsyncResult> hill = askForHill();
    // 1.5 + 2 = 3.5 MB, rounded up. Both bundles are offered, though only the hill was asked for.
    EXPECT_EQ(textOf("#description"), "Shall we fetch them?\nThat’s 4 MB.");
    EXPECT_EQ(textOf("#progressText"), "0%");
    EXPECT_TRUE(screenIsHeld());
    // Neither Back nor a tap beside the window may close it: #start has to be found below.
    press(Key::Back);
    tapAt({5, 5});

    bool startWasOffered = false;
    const Slot watching =
        map_->progress().connect(nullptr, [&] { startWasOffered |= find("#start").visible(); });
    tap("#start");
    waitFor([&] { return find("#start").visible(); });
    // The listener must go before the second try, which closes the window: find() throws when
    // there is none.
    Slot(watching).remove();
    EXPECT_FALSE(startWasOffered);
    EXPECT_TRUE(sees("Something is missing. Please try again later."));
    EXPECT_EQ(textOf("#description"), "Shall we fetch them?\nThat’s 2 MB.");
    // One bundle of two is here. Reckoned in megabytes it would be 1.5 of 3.5, about 43%.
    EXPECT_EQ(textOf("#progressText"), "50%");
    EXPECT_EQ(find<ProgressView>("#progress").progress(), 0.5);
    // Rounded down, so that 100% doesn't appear before all is done.
    map_->progress().setValue(0.999);
    EXPECT_EQ(textOf("#progressText"), "99%");

    hillIsGone_ = false;
    std::string content;
    // This is still the request from before the failure: the second try answers it, and the game
    // needn't ask again.
    hill->handle(nullptr, [&](const Value&, const Value& data) {
        content = ::textOf(*data.object<model::AssetData>()->bytes);
    });
    tap("#start");
    waitFor([&] { return !windows().hasWindows()->triggerValue(); });
    EXPECT_EQ(content, "hill");
    EXPECT_FALSE(screenIsHeld());
}

TEST_F(DownloadWindowTest, ThePortalAnswersOneTapAtATime) {
    askForHill();
    DisplayObject& portal = find("#portalButton");
    const Rectangle place = portal.bounds(nullptr);
    const Point middle{place.x + place.width / 2, place.y + place.height / 2};
    // Touched directly, because tap() waits a second before it returns, and the button has to
    // refuse touches at once.
    stage().touchBegan(1, middle);
    stage().touchEnded(1, middle);
    EXPECT_FALSE(portal.touchable());
    wait(3);
    EXPECT_TRUE(portal.touchable());
}

}  // namespace
}  // namespace view
