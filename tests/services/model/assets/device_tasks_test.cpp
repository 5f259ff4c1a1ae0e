/*
 * Checks where a device's asset tasks find their bytes: inside the program, in the installation,
 * on the content server or among the copies kept of what that server sent. The fixture puts
 * different content into each place, so the text that comes back tells which one served. Tests
 * leave the root empty to do without a server, or start one in an inner block and go on after it
 * has gone. The cache and the proxy task are also checked by themselves.
 */
#include "services/model/assets/device_tasks.h"

#include "platform/system/fixture.h"
#include "platform/system/local_server.h"
#include "services/model/assets/asset_tasks.h"
#include "services/model/assets/file_cache.h"

namespace model {
namespace {

class DeviceTasksTest : public SystemTest {
protected:
    // The logo exists inside the program and a.xml in the installation, each with a text that
    // names its place. The cache gets a temporary folder of its own, so no copy survives into
    // another test.
    void SetUp() override {
        SystemTest::SetUp();
        setenv("no_proxy", "127.0.0.1", 1);
        File::setInstallation(installed_.path());
        installed_.at("asseets/data/a.xml").write(std::string_view("installed"));
        injector_->map<config::IEmbededStorage>().toValue(make<config::EmbededStorage>(
            config::EmbededStorage::Files{{"asseets/logo.png", bytesOf("inside")}}));
        injector_->map<IFileCache>().toValue(make<FileCache>(cache_));
    }
    void TearDown() override {
        SystemTest::TearDown();
        File::setInstallation(before_);
        installed_.remove();
        cache_.remove();
    }

    // The factory is created for this one call and dropped on return, so the task has to work
    // without it. The root is read at each call, and a test may set it once its server runs.
    Ref<IAssetTask> task(const ResourceParam& param) {
        const auto fabric = injector_->create<AssetTasksFabricMobileImpl>();
        return fabric->createTask({root_, param.url()}, param);
    }
    /// What the task brings in the end, or why it fails.
    std::string outcome(const ResourceParam& param) {
        const Ref<IAssetTask> started = task(param);
        started->start();
        return outcome(*started);
    }
    std::string outcome(const IAssetTask& started) {
        for (int i = 0; i < 500 && !started.completed(); ++i) pass(20);
        // Three ends can be told apart: an error with its message, data as its text, and "nothing"
        // for an end without either, as with a missing optional file.
        if (started.hasError()) return "error: " + messageOf(started.error());
        const Ref<AssetData>& data = started.dynamicData();
        return data ? std::string(textOf(*data->bytes)) : "nothing";
    }
    static ResourceParam raw(const std::string& path) { return {path, ResourceType::RAW}; }

    const std::string before_ = File::installation().path();
    const File installed_ = File::makeTemporary();
    const File cache_ = File::makeTemporary();
    std::string root_;
    Ref<Injector> injector_ = make<Injector>();
};

TEST_F(DeviceTasksTest, TheNearestPlaceServes) {
    // The same name now exists in both places, and the one inside the program wins.
    installed_.at("asseets/logo.png").write(std::string_view("installed, too"));
    EXPECT_EQ(outcome(raw("asseets/logo.png")), "inside");
    EXPECT_EQ(outcome(raw("asseets/data/a.xml")), "installed");
    EXPECT_EQ(outcome(raw("asseets/missing.png")), "error: It isn't installed");
    EXPECT_EQ(outcome(raw("asseets/missing.png").asOptional()), "nothing");
    // The path leaves the installation and comes back to a file that does exist. It is refused all
    // the same, with the message for a missing file.
    EXPECT_EQ(outcome(raw("../" + installed_.name() + "/asseets/data/a.xml")),
              "error: It isn't installed");

    const auto path = task({"asseets/data/a.xml", ResourceType::NATIVE_PATH});
    path->start();
    // A native path needs no reading, so the task is complete when start() returns.
    ASSERT_TRUE(path->completed());
    EXPECT_EQ(path->dynamicData()->nativePath, installed_.at("asseets/data/a.xml").path());
}

// Nothing ends inside start(). One run of the timers ends three tasks, the one started last first,
// which gives "321"; the fourth has to wait for the next run.
TEST_F(DeviceTasksTest, FilesInsideTheProgramEndThreeInATurn) {
    std::string ended;
    for (const char each : std::string("1234")) {
        const Ref<IAssetTask> started = task(raw("asseets/logo.png"));
        // The digit is captured by value, because the handlers run after the loop has ended.
        started->completeSignal.add(nullptr, [&, each] { ended += each; });
        started->start();
    }
    EXPECT_EQ(ended, "");
    Timers::run();
    EXPECT_EQ(ended, "321");
    Timers::run();
    EXPECT_EQ(ended, "3214");
}

TEST_F(DeviceTasksTest, AbortedReadingEndsOnceWithoutData) {
    const Ref<IAssetTask> started = task(raw("asseets/data/a.xml"));
    int ended = 0;
    started->completeSignal.add(nullptr, [&] { ++ended; });
    started->start();
    started->abort();
    // Waiting on gives a read that was under way the chance to report a second time; the count
    // below shows that it doesn't.
    EXPECT_EQ(outcome(*started), "nothing");
    EXPECT_EQ(ended, 1);
}

// The server lives in the inner block alone. What is served after it must come from the copy that
// the first request left.
TEST_F(DeviceTasksTest, TheContentServerServesTheRestAndCopiesStandInForIt) {
    {
        LocalServer server;
        server->Get("/asseets/far.png", [](const httplib::Request&, httplib::Response& response) {
            response.set_content("from far away", "image/png");
        });
        server.start();
        root_ = server.address();
        EXPECT_EQ(outcome(raw("asseets/far.png")), "from far away");
        EXPECT_EQ(outcome(raw("asseets/none.png")), "error: The server answered with status 404");
        // For an optional resource the 404 is an end without data and not an error.
        EXPECT_EQ(outcome(raw("asseets/none.png").asOptional()), "nothing");
    }
    pass(100);  // the copy is written
    EXPECT_EQ(outcome(raw("asseets/far.png")), "from far away");
    // A request without cache passes over the copy, and with the server gone it can't succeed.
    EXPECT_NE(outcome(raw("asseets/far.png").withNoCache()), "from far away");
}

// The copy is found by an address without the value of its access token, so a photo fetched with
// "old" also serves "new". Otherwise every new token would mean a new download.
TEST_F(DeviceTasksTest, APhotoIsKnownWithoutTheTokenOfItsAddress) {
    std::string photo;
    {
        LocalServer server;
        server->Get("/me", [](const httplib::Request&, httplib::Response& response) {
            response.set_content("a face", "image/png");
        });
        server.start();
        photo = server.address() + "me?access_token=";
        EXPECT_EQ(outcome(raw(photo + "old")), "a face");
    }
    pass(100);  // the copy is written
    EXPECT_EQ(outcome(raw(photo + "new")), "a face");
}

TEST_F(DeviceTasksTest, TheOldestCopiesMakeRoom) {
    // The limit is 10 bytes and each entry has 6. The second one brings the sum to 12, so the
    // first must go and 6 remain.
    const auto cache = make<FileCache>(cache_, 10);
    const auto data = make<AssetData>(Bytes(6));
    for (const std::string name : {"first", "second"}) {
        cache->cache({"", name}, data);
        // Writing takes a moment, so each copy gets time before the next step.
        pass(20);
    }
    EXPECT_FALSE(cache->hasResource({"", "first"}));
    EXPECT_TRUE(cache->hasResource({"", "second"}));
}

TEST_F(DeviceTasksTest, AProxyWaitsForTheTaskThatItStandsFor) {
    const ResourceParam param = raw("asseets/data/a.xml");
    const auto proxy = make<AssetTaskProxy>(AssetUrl("", param.url()), param);
    // The proxy is started before it has a task, so the start must be remembered and passed on
    // once the origin is set. A second origin is refused.
    proxy->start();
    proxy->setOriginTask(task(param));
    EXPECT_THROW(proxy->setOriginTask(task(param)), Error);
    EXPECT_EQ(outcome(*proxy), "installed");

    const auto aborted = make<AssetTaskProxy>(AssetUrl("", param.url()), param);
    aborted->start();
    // Without an origin the abort completes the proxy at once. An origin that comes later is
    // accepted without an error, but its data doesn't get through.
    aborted->abort();
    EXPECT_TRUE(aborted->completed());
    aborted->setOriginTask(task(param));
    EXPECT_EQ(outcome(*aborted), "nothing");
}

}  // namespace
}  // namespace model
