#pragma once

#include <SDL.h>

#include <functional>

#include "app/config/mvc/game_root.h"
#include "platform/system/application.h"
#include "platform/system/window.h"
#include "services/model/logger/logger.h"
#include "services/model/stored_files.h"

/// Tests on the whole game, in a window that nobody sees.
class RunningGameTest : public StoredFilesTest {
protected:
    using Lines = std::vector<std::string>;

    void SetUp() override {
        StoredFilesTest::SetUp();
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        uncaught::setHandler(
            [this](const std::exception_ptr& error) { uncaught_.push_back(messageOf(error)); });
    }
    void TearDown() override {
        if (game_) close();
        uncaught::setHandler(nullptr);
        StoredFilesTest::TearDown();
    }

    void start(const Ref<config::ConfigEnvironment>& env, config::PlatformConfigurations platform) {
        if (!lessons_) env->setNoLessons();
        application_ = make<Application>();
        window_ = make<Window>("test", 640, 480);
        display_ = make<Display>(application_, window_);
        game_ = make<config::GameRoot>(display_, env, std::move(platform));
        prepare_(injector());
        application_->advance(10);
        if (!injector().has<ILogger>()) return;
        injector().get<model::logger::NtfLoggerTraced>()->add(
            nullptr, [this](Class, LogLevel, const std::string& text) { log_.push_back(text); });
        application_->advance(50);
    }
    void start() {
        start(config::desktopEnvironment(config::ApplicationMode::NORMAL),
              config::desktopConfigurations());
    }

    /// The player closes the window. Returns what the program tells whoever started it.
    int close() {
        application_->quit();
        application_->advance(0);
        game_->destroy();
        display_->destroy();
        window_->destroy();
        game_ = nullptr;
        Timers::clear();
        Settings::closeAll();
        return application_->exitCode();
    }

    Injector& injector() const { return game_->injector(); }

    /// Maps what stands in for a part of the game, each time before it starts.
    std::function<void(Injector&)> prepare_ = [](Injector&) {};
    /// Whether the tutorial teaches the player, which disturbs most tests.
    bool lessons_ = false;
    Ref<Application> application_;
    Ref<Window> window_;
    Ref<Display> display_;
    Ref<config::GameRoot> game_;
    Lines log_;
    Lines uncaught_;
};
