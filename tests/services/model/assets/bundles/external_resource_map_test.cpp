/*
 * Checks how bundles of external resources are announced by a map, offered to the player,
 * downloaded, verified and unpacked, and what happens when a step fails. A local server answers
 * from served_, which a test fills before it calls start() and may change later to play a changed
 * or lost archive. start() builds a new injector, loader and window over the same folders, so
 * calling it twice plays a restart of the game. A request for a bundled resource stays open until
 * download() acts as the player who agrees.
 */
#include "services/model/assets/bundles/external_resource_map.h"

#include "data/ui.h"
#include "datafiles/assets/xml/platform_connection_type.h"
#include "datafiles/model/text/text_config.h"
#include "platform/core/encoding/digest.h"
#include "platform/system/fixture.h"
#include "platform/system/local_server.h"
#include "platform/system/make_zip.h"
#include "services/model/assets/assets_config.h"
#include "services/model/assets/file_cache.h"
#include "utils/memory_logger.h"

namespace model {
namespace {

using Files = std::vector<std::pair<std::string, std::string>>;

/// A device that asks a content server on this machine for its bundles.
class ExternalResourceMapTest : public SystemTest {
protected:
    void SetUp() override {
        SystemTest::SetUp();
        // Requests to this machine must not go through a proxy that the environment may name.
        setenv("no_proxy", "127.0.0.1", 1);
        // The installation becomes an empty temporary folder, so a test finds there just what it
        // has written itself.
        File::setInstallation(installed_.path());
        server_->Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
            // The request path begins with a slash and the keys of served_ don't, so the first
            // character is cut off.
            const auto found = served_.find(request.path.substr(1));
            if (found == served_.end()) {
                response.status = 404;
            } else {
                response.set_content(found->second, "application/octet-stream");
            }
        });
        server_.start();
    }
    // The installation path is static in File and would outlast this test, so the former one is
    // put back. The window, which holds the map, the loader and the injector are let go before the
    // base class tears down.
    void TearDown() override {
        window_ = nullptr;
        assets_ = nullptr;
        injector_ = nullptr;
        SystemTest::TearDown();
        File::setInstallation(before_);
        installed_.remove();
    }

    /// Puts an archive on the server and gives its line in the map.
    std::string bundle(const std::string& name, const Files& files, const std::string& paths) {
        const std::string archive = File(makeZip(installed_, files)).readText();
        // The hash is taken over the finished archive and goes into both the file name and the
        // map. Other bytes put under the same name therefore no longer fit it.
        const std::string hash = sha256(bytesOf(archive));
        served_["asseets_external/" + name + "-" + hash + ".zip"] = archive;
        // The paths go into the element as they are, so a caller can list several by closing and
        // reopening it: "oak</r><r>elm" makes two entries.
        return "<Bundle name='" + name + "' hash='" + hash + "' size='2097152.75'><r>" + paths +
               "</r></Bundle>";
    }
    void serveMap(const std::string& bundles) {
        served_["asseets/data/externalMap.xml"] = "<bundles>" + bundles + "</bundles>";
    }

    /// Starts the game; what was unpacked before is still there.
    void start() {
        // The window is new with every start, so asked counts the questions since the last start
        // and not those of the whole test.
        window_ = make<Window>();
        injector_ = make<Injector>();
        injector_->map<ILogger>().toValue(logger_);
        injector_->map<assets::PlatformConnectionType>().toValue(
            assets::PlatformConnectionType::ANDROID);
        injector_->map<IAssets>().toSingleton();
        injector_->map<std::string>("resourceRoot").toValue(server_.address());
        // The list of embedded storages is empty, so nothing can be served from inside the
        // program.
        injector_->map<config::IEmbededStorage>().toValue(
            make<config::EmbededStorageList>(std::vector<Ref<config::IEmbededStorage>>()));
        injector_->map<text::ILocaleDevice>().toValue(make<Device>());
        injector_->map<text::ILocale>().toSingleton();
        injector_->map<text::TextStorageEnv>().toSingleton();
        injector_->map<text::ITextStorage>().toSingleton();
        injector_->map<IExternalResourcesConfirmWindow>().toValue(window_);
        injector_->map<IAssetTasksFabric>().toSingleton<ServerTasksFactory>();
        injector_->map<IGameAssets>().toSingleton();
        assets_ = injector_->get<IGameAssets>();
    }
    void waitFor(const std::function<bool()>& done) {
        // Waits for at most 500 rounds. The check below doesn't end the test, so a caller goes on
        // after a timeout and must cope with an unfinished state.
        for (int i = 0; i < 500 && !done(); ++i) pass(20);
        EXPECT_TRUE(done());
    }
    Ref<IRawResourceItem> request(const std::string& path) {
        return assets_->getResourceItem<IRawResourceItem>({path, ResourceType::RAW});
    }
    std::string load(const std::string& path) {
        const auto item = request(path);
        bool completed = false;
        item->addCompleteHandler(nullptr, [&] { completed = true; });
        waitFor([&] { return completed; });
        // The text is copied out before the item is released. A failure comes back as its message,
        // so a test can compare either end with a string.
        const std::string content =
            item->isLoaded() ? std::string(textOf(*item->rawData())) : messageOf(item->error());
        item->release();
        return content;
    }
    /// What the player reads when the download has ended; "" when all went well.
    std::string download() {
        // An empty optional means that the download hasn't ended, which "" couldn't tell apart
        // from success.
        std::optional<std::string> outcome;
        window_->map->startLoading()->handle(nullptr, [&](const Value& error, const Value&) {
            outcome = error.isNone() ? "" : error.toText();
        });
        waitFor([&] { return outcome.has_value(); });
        return outcome.value_or("never ended");
    }

    class Window final : public IExternalResourcesConfirmWindow {
    public:
        // Showing the window just stores the map and counts. Nothing is downloaded until a test
        // calls download(), so it can look at the state in between.
        void display(const Ref<IExternalResourceMap>& shown) override {
            map = shown;
            ++asked;
        }
        Ref<IExternalResourceMap> map;
        int asked = 0;
    };
    class Device final : public text::ILocaleDevice {
        std::vector<std::string> preferredLanguages() const override { return {"en"}; }
        std::string interfaceLocale() const override { return "en"; }
        std::optional<std::string> readLanguage() const override { return {}; }
        void writeLanguage(const std::string&) override {}
    };

    // This is read while the fixture is constructed, before SetUp points the installation
    // elsewhere.
    const std::string before_ = File::installation().path();
    const File installed_ = File::makeTemporary();
    std::map<std::string, std::string> served_;
    LocalServer server_;
    Ref<utils::MemoryLogger> logger_ = make<utils::MemoryLogger>();
    Ref<Injector> injector_;
    Ref<IGameAssets> assets_;
    Ref<Window> window_;
};

TEST_F(ExternalResourceMapTest, ThreeTransfersRunAtOnceAndWaitingForThePlayerIsNone) {
    // The bundle lists oak, elm and ash, although the archive holds oak alone; this test never
    // downloads it.
    serveMap(bundle("trees", {{"oak", "an oak"}}, "oak</r><r>elm</r><r>ash"));
    served_["asseets/near.txt"] = "near";
    for (int i = 0; i < 10; ++i) served_["asseets/" + std::to_string(i) + ".txt"] = "far";
    start();
    // Three requests wait for the player, as many as transfers may run at once. If they took up
    // places, near.txt could never load.
    std::vector<Ref<IRawResourceItem>> items{request("oak"), request("elm"), request("ash")};
    EXPECT_EQ(load("asseets/near.txt"), "near");

    logger_->lines.clear();
    for (int i = 0; i < 10; ++i) items.push_back(request("asseets/" + std::to_string(i) + ".txt"));
    const auto isStart = [](const std::string& line) {
        return line.starts_with("Началась загрузка");
    };
    // The log was cleared just before, so of the ten new requests exactly three have been reported
    // as started.
    EXPECT_EQ(std::ranges::count_if(logger_->lines, isStart), 3);
    // The last of the ten was not among the first three, so it arrives only if ended transfers
    // make room for it.
    EXPECT_EQ(load("asseets/9.txt"), "far");
    for (const auto& each : items) each->release();
}

TEST_F(ExternalResourceMapTest, ResourcesOfABundleWaitForThePlayerOnce) {
    // The archive also has an entry for the folder itself, with a name that ends in a slash and no
    // content; unpacking must accept it.
    serveMap(bundle("trees", {{"asseets/far/", ""}, {"asseets/far/oak.txt", "an oak"}},
                    "asseets/far/oak.txt"));
    served_["asseets/near.txt"] = "near";
    start();
    const auto oak = request("asseets/far/oak.txt");
    EXPECT_EQ(load("asseets/near.txt"), "near") << "others don't wait";
    // A second request for the waiting path must not bring up the window again.
    request("asseets/far/oak.txt");
    ASSERT_EQ(window_->asked, 1);
    // The map says 2097152.75, and the fraction is cut off.
    EXPECT_EQ(window_->map->bundlesSize(), 2097152);
    EXPECT_FALSE(oak->isLoaded());

    EXPECT_EQ(download(), "");
    EXPECT_EQ(window_->map->progress().value(), 1);
    // The handle from before the download is served, so whoever waited needn't ask again.
    waitFor([&] { return oak->isLoaded(); });
    EXPECT_EQ(textOf(*oak->rawData()), "an oak");

    // From now on it is here, also when the server has it no more.
    std::erase_if(served_, [](const auto& each) { return each.first.ends_with(".zip"); });
    // The archive has left the server, so the text below can come only from what was unpacked
    // earlier. The new window must not be shown.
    start();
    EXPECT_EQ(load("asseets/far/oak.txt"), "an oak");
    EXPECT_EQ(window_->asked, 0);
}

// Four ways to go wrong: other bytes than the hash promises, an entry that climbs out of its
// folder, an entry of 20000000 bytes where the map announces about two million, and an archive
// that isn't there. Each archive is built with a harmless "a" as well, to show that no part of a
// refused bundle stays behind.
TEST_F(ExternalResourceMapTest, WhatIsNoHonestBundleIsRefusedAndLeavesNothing) {
    const std::string failed = "text:external_resources_write_to_disk:error";
    const struct {
        const char* name;
        Files files;
        std::string instead;  // what the server sends in place of the archive
        std::string error;
    } cases[] = {
        {"changed", {{"a", "a"}}, "another archive", failed},
        {"evil", {{"a", "a"}, {"../../evil", "e"}}, "", failed},
        {"bomb", {{"a", "a"}, {"b", std::string(20000000, 'x')}}, "", failed},
        {"missing", {{"a", "a"}}, "404", "text:external_resources_not_found:error"},
    };
    for (const auto& each : cases) {
        served_.clear();
        serveMap(bundle(each.name, each.files, "a"));
        // served_ holds two entries here, the map and the archive. The one that ends in .zip is
        // picked, whichever comes first.
        auto& archive = served_.begin()->first.ends_with(".zip") ? *served_.begin()
                                                                 : *std::next(served_.begin());
        // An empty text leaves the archive as it is, and "404" takes it off the server.
        if (!each.instead.empty()) archive.second = each.instead;
        if (each.instead == "404") served_.erase(archive.first);
        start();
        const auto waiting = request("a");
        waitFor([&] { return window_->asked == 1; });
        EXPECT_EQ(download(), each.error) << each.name;
        // After a failure the progress is back at 0 and doesn't stay where the download stopped.
        EXPECT_EQ(window_->map->progress().value(), 0) << each.name;
        EXPECT_TRUE(folder_.at("external").list().empty()) << each.name;
        // Bundles are unpacked to external/<name>, so "../../evil" would land right here, beside
        // the external folder.
        EXPECT_FALSE(folder_.at("evil").exists());
        EXPECT_FALSE(waiting->isLoaded());
    }
}

TEST_F(ExternalResourceMapTest, AFolderThatCantBeClearedEndsTheDownloadAndNotTheNextOne) {
    serveMap(bundle("trees", {{"oak", "an oak"}}, "oak"));
    // A plain file stands where the folder should be, so the folder can't be prepared.
    folder_.at("external").write(std::string_view("no folder"));
    start();
    const auto oak = request("oak");
    waitFor([&] { return window_->asked == 1; });
    EXPECT_EQ(download(), "text:external_resources_write_to_disk:error");
    folder_.at("external").remove();
    // The same map is started a second time, without a restart in between. The failed attempt must
    // not block it, and the request made before that failure is still served.
    EXPECT_EQ(download(), "");
    waitFor([&] { return oak->isLoaded(); });
}

// The maps are, in turn, missing, with a bundle name that leaves its folder, with a hash that
// does, and broken as XML. In the second one the hash has the usual 64 characters, so the name is
// all that is wrong with it.
TEST_F(ExternalResourceMapTest, WithoutAMapTheGameGoesOnWithWhatIsInstalled) {
    const std::string hash(64, 'a');
    const std::string maps[] = {
        "",
        "<Bundle name='../evil' hash='" + hash + "' size='1'><r>a</r></Bundle>",
        "<Bundle name='a' hash='../../evil' size='1'><r>a</r></Bundle>",
        "<Bundle",
    };
    installed_.at("a").write(std::string_view("installed"));
    for (const std::string& map : maps) {
        served_.clear();
        // For the empty text nothing is served, so the request for the map itself ends with status
        // 404.
        if (!map.empty()) serveMap(map);
        start();
        // The resource named in a refused map is treated like any other one and comes from the
        // installation.
        EXPECT_EQ(load("a"), "installed") << map;
        EXPECT_EQ(window_->asked, 0);
    }
}

// It takes two starts to recover. The first still counts the bundle as present, so the request
// fails and the player isn't asked; the second offers the download again.
TEST_F(ExternalResourceMapTest, ALostFileIsDownloadedAgainWithTheNextStart) {
    serveMap(bundle("trees", {{"oak", "an oak"}}, "oak"));
    start();
    request("oak");
    waitFor([&] { return window_->asked == 1; });
    EXPECT_EQ(download(), "");
    // Just the unpacked file is removed; whatever else the download left behind stays.
    folder_.at("external/trees/oak").remove();
    start();
    EXPECT_NE(load("oak").find("not exists"), std::string::npos);
    EXPECT_EQ(window_->asked, 0);
    start();
    request("oak");
    waitFor([&] { return window_->asked == 1; });
}

}  // namespace
}  // namespace model
