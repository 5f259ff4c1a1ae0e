/*
 * Gives tests the game's loader with transfers that end when the test decides. AssetsTest maps a
 * factory that records each task it makes, then gets the loader from the injector. A test requests
 * resources through the loader, finds the matching task by its path and ends it with content, an
 * error or nothing. Time is virtual and the log is kept in memory, so no test depends on files, a
 * network or a clock.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <vector>

#include "services/model/assets/game_assets.h"
#include "utils/memory_logger.h"
#include "utils/virtual_time.h"

namespace model {

/// A transfer that ends when the test says so.
class TestTask final : public IAssetTask {
public:
    TestTask(const AssetUrl& url, const ResourceParam& param) : IAssetTask(url, param) {}
    bool isTransfer() const override { return true; }

    void succeed(const std::string& content) {
        // The bytes are copied into the data, so the content may be a temporary.
        const std::span<const uint8_t> bytes = bytesOf(content);
        complete(make<AssetData>(Bytes(bytes.begin(), bytes.end())));
    }
    void fail(const std::string& why) { complete(nullptr, std::make_exception_ptr(Error(why))); }
    void endWithoutData() { complete(); }

    // This stays true after the end. A transfer that runs is therefore one that is loading and not
    // yet completed.
    bool loading = false;

private:
    void load() override { loading = true; }
    // An aborted task ends right here, without data or error, so its handlers run inside the
    // abort.
    void stop() override { complete(); }
};

// Every task is kept here, also after its end, so the size of made tells how many loads were asked
// for in all.
class TestTasks final : public IAssetTasksFabric {
public:
    Ref<IAssetTask> createTask(const AssetUrl& url, const ResourceParam& param) override {
        made.push_back(make<TestTask>(url, param));
        return made.back();
    }

    /// The transfers that run, by their paths.
    std::vector<std::string> loading() const {
        std::vector<std::string> paths;
        for (const Ref<TestTask>& each : made) {
            if (each->loading && !each->completed()) paths.push_back(each->url().url());
        }
        return paths;
    }
    /// The latest task for that path.
    TestTask& task(const std::string& path) const {
        // The search runs from the back, because a path that was released and requested again has
        // several tasks. A path that was never requested throws and so ends the test.
        for (auto each = made.rbegin(); each != made.rend(); ++each) {
            if ((*each)->url().url() == path) return **each;
        }
        throw Error("Nobody asked for " + path);
    }

    std::vector<Ref<TestTask>> made;
};

/// The game's loader over transfers that the test controls.
class AssetsTest : public utils::VirtualTimeTest {
protected:
    AssetsTest() {
        injector_->map<Injector>().toValue(injector_);
        injector_->map<ILogger>().toValue(logger_);
        injector_->map<assets::PlatformConnectionType>().toValue(
            assets::PlatformConnectionType::DESKTOP);
        injector_->map<IAssets>().toSingleton<DesktopAssets>();
        injector_->map<IAssetTasksFabric>().toValue(tasks_);
        injector_->map<std::string>("resourceRoot").toValue("R/");
        injector_->map<IGameAssets>().toSingleton();
        // This comes last: the loader is built from the mappings above, and a later change reaches
        // only a loader that is created after it.
        assets_ = injector_->get<IGameAssets>();
    }
    ~AssetsTest() override { injector_->destroy(); }  // it holds itself

    static ResourceParam raw(const std::string& path) { return {path, ResourceType::RAW}; }
    Ref<IResourceItem> request(const ResourceParam& param) {
        return assets_->getResourceItem(param);
    }

    Ref<Injector> injector_ = make<Injector>();
    Ref<utils::MemoryLogger> logger_ = make<utils::MemoryLogger>();
    Ref<TestTasks> tasks_ = make<TestTasks>();
    Ref<IGameAssets> assets_;
};

}  // namespace model
