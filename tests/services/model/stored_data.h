/*
 * Runs a small game around the player's data for each test, and can close it and start another one
 * over the same files. SetUp() starts the first game; derived fixtures add their modules in
 * configure(), which each start() calls again. Time stands still until pass() moves it and brings
 * the background jobs to their end. The folder and the collected log outlive a game, while the
 * application, the context and the storage are made anew.
 */
#pragma once

#include "platform/system/jobs.h"
#include "services/config/main_config.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"
#include "services/model/stored_files.h"
#include "utils/memory_logger.h"

/// Tests on the player's data: a small game with nothing but its tables and what these need.
class StoredDataTest : public StoredFilesTest {
protected:
    using DataStorage = model::dataStorage::DataStorage;

    void SetUp() override {
        StoredFilesTest::SetUp();
        start();
    }
    void TearDown() override {
        // A test may have closed the game itself, and close() can't run twice: context_ is null by
        // then.
        if (context_) close();
        StoredFilesTest::TearDown();
    }

    /// The game as it is a moment after its start.
    void start(int build = 93) {
        using namespace model;
        application_ = make<Application>();
        context_ = make<Context>();
        Injector& injector = context_->injector();
        const auto env = make<config::ConfigEnvironment>(config::ApplicationMode::NORMAL, "pomki",
                                                         "1.0", "1.0." + std::to_string(build));
        env->setLogLevel(LogLevel::Debug);
        // Read at each start, so a test that changes readonly_ or beforeLoad_ has to call
        // restart() for it to count.
        if (readonly_) env->setReadonly();
        injector.map<Application>().toValue(application_);
        injector.map<platform::IApplicationActiveStatus>().toSingleton();
        injector.map<config::IClientVersion>().toValue(env->toClientVersion());
        injector.map<settings::ILocalSettings>().toProvider(
            make<settings::LocalSettingsProvider>(false));
        injector.map<settings::ILocalSettings>("secure").toProvider(
            make<settings::LocalSettingsProvider>(true));
        context_->configure<config::MainConfig>();
        context_->configure<dataStorage::DataStorageConfig>();
        context_->configure<dataStorageOffline::OfflineDataStorageConfig>();
        // Further modules come after the data storage and before the environment is handed to the
        // context.
        configure(*context_);
        context_->configure(env);
        injector.map<config::ConfigEnvironment>().toValue(env);
        injector.get<logger::NtfLoggerTraced>()->add(
            this_, [this](Class, LogLevel, const std::string& text) { log_.push_back(text); });
        // The listener refers to the context's own injector, so it must not be called once close()
        // has destroyed the context.
        application_->deactivated.add(
            this_, [&injector] { injector.get<config::NtfDeactivate>()->call(); });
        storage_ = injector.get<DataStorage>();
        if (beforeLoad_) beforeLoad_();
        // Without the application's loop, which would wait for other threads: processes that are
        // forked have none.
        VirtualTimeTest::pass(2);
    }
    /// Lets time pass in the game. Files are written by then.
    void pass(double ms) {
        // The order matters: jobs that begin while time moves are finished next, and their results
        // are delivered last.
        application_->advance(ms);
        Jobs::finish();
        Jobs::deliver();
    }

    /// For further modules.
    virtual void configure(Context&) {}

    /// The player closes the window.
    void close() {
        // The application quits while the context still lives, because the listeners added in
        // start() use it. Timers are cleared and settings closed at the end, so that nothing of
        // this game reaches the next one.
        application_->quit();
        application_->advance(0);
        storage_ = nullptr;
        context_->destroy();
        context_ = nullptr;
        Timers::clear();
        Settings::closeAll();
    }
    // Hides the static restart() of the base class, which knows nothing of a context. Another
    // build number changes the version: restart(94) starts "1.0.94".
    void restart(int build = 93) {
        close();
        start(build);
    }

    model::dataStorage::DataProxy& proxy() const { return storage_->proxy(); }
    bool logged(const std::string& text) const {
        return std::ranges::any_of(
            log_, [&](const std::string& line) { return line.find(text) != std::string::npos; });
    }

    bool readonly_ = false;
    std::function<void()> beforeLoad_;
    Ref<Application> application_;
    Ref<Context> context_;
    Ref<DataStorage> storage_;
    // Isn't emptied by restart(), so logged() also finds lines of earlier games in the same test.
    std::vector<std::string> log_;

private:
    Object* const this_ = nullptr;
};
