/*
 * Checks the loader's queue and the life of its handles: how many transfers run at once, who goes
 * first, when equal requests share one transfer, and what release() does before, during and after
 * it. Tests request by path, end single tasks and compare the paths that are loading next.
 * isWorking() tells whether anybody is kept waiting, which leaves background requests out. Tests
 * that need another logger or factory map it first and then create a second loader.
 */
#include "services/model/assets/game_assets.h"

#include "services/model/assets/fixture.h"
#include "services/model/assets/sound_resource.h"

namespace model {
namespace {

using Paths = std::vector<std::string>;

class GameAssetsTest : public AssetsTest {
protected:
    bool isWorking() const { return assets_->isWorking()->triggerValue(); }
};

TEST_F(GameAssetsTest, ThreeTransfersRunAtOnceAndEachEndStartsTheNext) {
    int completed = 0;
    for (const char each : std::string("abcde")) {
        // The handle is dropped at once without release(), and the transfer goes on and still
        // calls the handler.
        request(raw({each}))->addCompleteHandler(nullptr, [&] { ++completed; });
    }
    EXPECT_EQ(tasks_->loading(), Paths({"a", "b", "c"}));
    tasks_->task("b").succeed("");
    // The end of "b" frees one of three places and "d" takes it; "e" waits for the next end.
    EXPECT_EQ(tasks_->loading(), Paths({"a", "c", "d"}));
    for (const auto each : {"a", "c", "d"}) {
        tasks_->task(each).succeed("");
        // After these three ends "e" is still running, so the loader keeps working until that one
        // ends as well.
        EXPECT_TRUE(isWorking());
    }
    tasks_->task("e").succeed("");
    EXPECT_FALSE(isWorking());
    EXPECT_EQ(completed, 5);
}

// Three background transfers fill all places and "picture" queues behind them. "screen" is asked
// for later but takes the first free place, since it isn't a background request.
TEST_F(GameAssetsTest, BackgroundRequestsLetOthersGoFirstAndKeepNobodyWaiting) {
    for (const auto each : {"1", "2", "3"}) request(raw(each).asBackground());
    request(raw("picture").asBackground());
    EXPECT_FALSE(isWorking());
    request(raw("screen"));
    EXPECT_TRUE(isWorking());
    tasks_->task("1").succeed("");
    EXPECT_EQ(tasks_->loading(), Paths({"2", "3", "screen"}));
    tasks_->task("screen").succeed("");
    EXPECT_EQ(tasks_->loading(), Paths({"2", "3", "picture"}));
    // Two background transfers and "picture" are still running, but they don't count as work.
    EXPECT_FALSE(isWorking());
}

TEST_F(GameAssetsTest, WhoeverAsksForTheSameSharesIt) {
    const auto first = request(raw("a"));
    const auto second = request(raw("a"));
    // A request without cache doesn't join the shared one and gets a task of its own, the second.
    request(raw("a").withNoCache());
    ASSERT_EQ(tasks_->made.size(), 2u);
    tasks_->made[0]->succeed("text");
    EXPECT_TRUE(first->isLoaded() && second->isLoaded());
    // Another kind has handles of its own, so it can't be shared.
    EXPECT_NE(assets_->getResourceItem<IXMLStorageResource>({"a", ResourceType::XML_STORAGE}),
              nullptr);

    first->release();
    // One of two holders has let go and the data stays. It goes with the last one.
    EXPECT_TRUE(second->isLoaded());
    second->release();
    EXPECT_FALSE(second->isLoaded());
    request(raw("a"));
    // Shared, without cache, as XML and, after the last release, once more: four tasks.
    EXPECT_EQ(tasks_->made.size(), 4u);
}

TEST_F(GameAssetsTest, WhatNobodyWantsAnyMoreIsNotLoaded) {
    for (const auto each : {"1", "2", "3"}) request(raw(each).asBackground());
    // The three places are taken, so this one gets a task that hasn't started loading.
    const auto waiting = request(raw("waiting"));
    int completed = 0;
    waiting->addCompleteHandler(nullptr, [&] {
        ++completed;
        EXPECT_FALSE(waiting->isLoaded());
    });
    // The release completes the handle without data, and the second release must not call the
    // handler again.
    waiting->release();
    waiting->release();
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(isWorking()) << "the clouds would never open";
    tasks_->task("1").succeed("");
    // A place is free now, but the released request has left the queue and is never started.
    EXPECT_FALSE(tasks_->task("waiting").loading);
}

TEST_F(GameAssetsTest, AFailureIsReportedAndTheRestGoesOn) {
    // This logger throws when an error is logged, so reporting the failed transfer fails in its
    // turn. The queue has to survive that.
    class Strict final : public ILogger {
        void log(LogLevel level, const Value& message, const Args& args) override {
            if (level <= LogLevel::Error) throw LoggerError(logText(message, args));
        }
    };
    injector_->unmap<ILogger>();
    injector_->map<ILogger>().toValue(make<Strict>());
    // The logger was mapped anew, so a new loader is needed. request() uses assets_ and goes to
    // this one, too.
    assets_ = injector_->create<IGameAssets>();

    const auto broken = assets_->getResourceItem<IRawResourceItem>(raw("broken"));
    for (const auto each : {"2", "3", "4"}) request(raw(each));
    int completed = 0;
    // A handler that throws comes first, to show that others are still told.
    broken->addCompleteHandler(nullptr, [] { throw Error("a screen that fails"); });
    broken->addCompleteHandler(nullptr, [&] { ++completed; });
    const auto shared = request(raw("broken"));
    shared->addCompleteHandler(nullptr, [&] { ++completed; });

    testing::internal::CaptureStderr();
    tasks_->task("broken").fail("no such file");
    testing::internal::GetCapturedStderr();
    // "broken", "2" and "3" filled the places. "4" could start only because the failure gave its
    // place back.
    EXPECT_EQ(tasks_->loading(), Paths({"2", "3", "4"}));
    EXPECT_FALSE(broken->isLoaded());
    EXPECT_EQ(messageOf(broken->error()), "no such file");
    // Two handlers count, one on the same handle as the one that throws and one on the shared
    // handle. At least one of them must run; the test leaves open which.
    EXPECT_GE(completed, 1) << "other holders must hear of it";
}

TEST_F(GameAssetsTest, HandlersMayReleaseAndAskAgain) {
    const auto first = request(raw("a"));
    Ref<IResourceItem> again;
    first->addCompleteHandler(nullptr, [&] {
        // The handler gives up the last hold while the end is still being told and asks again at
        // once. It must get a new transfer and not the data that is being let go.
        first->release();
        again = request(raw("a"));
    });
    tasks_->task("a").succeed("old");
    ASSERT_EQ(tasks_->made.size(), 2u);
    tasks_->made[1]->succeed("new");
    EXPECT_TRUE(again->isLoaded());

    // The same while the end of the last handle aborts the transfer.
    const auto aborted = request(raw("b"));
    aborted->addCompleteHandler(nullptr, [&] { again = request(raw("b")); });
    aborted->release();
    // The abort ran the handler, which asked for "b" again. task() gives the latest task for a
    // path, so this ends the new transfer and not the aborted one.
    tasks_->task("b").succeed("new");
    EXPECT_TRUE(again->isLoaded());
}

TEST_F(GameAssetsTest, ARequestMayEndBeforeItsHandleIsGivenOut) {
    // This task completes inside load(), so the loader sees the end before getResourceItem has
    // returned the handle.
    class AtOnce final : public IAssetTask {
    public:
        AtOnce(const AssetUrl& url, const ResourceParam& param) : IAssetTask(url, param) {}
        void load() override { complete(make<AssetData>("/files/" + url().url())); }
    };
    class Tasks final : public IAssetTasksFabric {
        Ref<IAssetTask> createTask(const AssetUrl& url, const ResourceParam& param) override {
            return make<AtOnce>(url, param);
        }
    };
    injector_->unmap<IAssetTasksFabric>();
    injector_->map<IAssetTasksFabric>().toValue(make<Tasks>());
    assets_ = injector_->create<IGameAssets>();
    const auto sound =
        assets_->getResourceItem<INativePathResource>({"tap.mp3", ResourceType::NATIVE_PATH});
    EXPECT_EQ(sound->nativePath(), "/files/tap.mp3");
    // An end that comes this early must still be counted, or the loader would seem busy for good.
    EXPECT_FALSE(isWorking());
}

TEST_F(GameAssetsTest, SoundsAreReadyForThePlayer) {
    // SDL's dummy driver lets this run on a machine without sound output. It has to be chosen
    // before Sounds is made.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    injector_->map<Sounds>().toSingleton();
    const auto tap =
        assets_->getResourceItem<SoundResourceReferer>({"tap.mp3", ResourceType::SOUND});
    EXPECT_EQ(tap->sound(), 0);
    std::string silence;
    // The length 4 is given because the literal contains a zero, at which the string would
    // otherwise stop. Each block has 4 + 413 = 417 bytes, and twenty of them make 8340.
    for (int i = 0; i < 20; ++i) silence += std::string("\xFF\xFB\x90\0", 4) + std::string(413, 0);
    tasks_->task("tap.mp3").succeed(silence);
    EXPECT_NE(tap->sound(), 0);
    tap->release();
    // 0 means that there is no sound to play, before loading as well as after the release.
    EXPECT_EQ(tap->sound(), 0);
}

}  // namespace
}  // namespace model
