#pragma once

#include "app/config/mvc/application_config.h"
#include "app/view/preloader/start_logo.h"
#include "services/config/uncaught_errors.h"

namespace model::service {
class ErrorReports;
}

namespace config {

/// The running game. First it shows its name, then it brings everything up. What fails on the way
/// is shown instead, and the exit code tells it.
class GameRoot final : public virtual Object {
public:
    GameRoot(Ref<Display> display, Ref<ConfigEnvironment> env, PlatformConfigurations platform)
        : display_(std::move(display)), env_(std::move(env)), platform_(std::move(platform)) {}
    void init() override;

    /// What everything in the game can be asked for.
    Injector& injector() const { return context_->injector(); }

protected:
    void onDestroy() override;

private:
    void start();
    void reportErrors();
    void fail(const std::exception_ptr& error);

    Ref<Display> display_;
    Ref<ConfigEnvironment> env_;
    PlatformConfigurations platform_;
    const Ref<UncaughtErrors> errors_ = make<UncaughtErrors>();
    const Ref<Context> context_ = make<Context>();
    Ref<view::StartLogo> logo_;
    Ref<model::service::ErrorReports> reports_;
    Ref<ApplicationConfig> application_;
};

/// The game in a window: its environment, what it adds to every game, and both together.
Ref<ConfigEnvironment> desktopEnvironment(ApplicationMode* mode);
PlatformConfigurations desktopConfigurations();
Ref<GameRoot> startOnDesktop(const Ref<Display>& display, ApplicationMode* mode);

}  // namespace config
