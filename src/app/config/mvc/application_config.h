#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "platform/core/context.h"
#include "platform/display/display.h"
#include "services/config/config_environment.h"

namespace view {
class ApplicationView;
}

namespace config {

/// The configurations that a build adds to those of every game, in their order.
class PlatformConfigurations {
public:
    template <class Configuration>
    PlatformConfigurations&& add() && {
        list_.push_back([](Context& context) { context.configure<Configuration>(); });
        return std::move(*this);
    }
    template <class Configuration>
    PlatformConfigurations&& add(const Ref<Configuration>& configuration) && {
        list_.push_back([configuration](Context& context) { context.configure(configuration); });
        return std::move(*this);
    }
    void apply(Context& context) const {
        for (const auto& each : list_) each(context);
    }

private:
    std::vector<std::function<void(Context&)>> list_;
};

/// The whole game: all modules together, and the root of all views on the stage.
class ApplicationConfig final : public virtual Object {
public:
    /// `context` holds what there was before: the display, the logo, the settings of the build.
    ApplicationConfig(Ref<Context> context, Ref<Display> display, Ref<ConfigEnvironment> env,
                      PlatformConfigurations platform)
        : context_(std::move(context)),
          display_(std::move(display)),
          env_(std::move(env)),
          platform_(std::move(platform)) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    void configure();
    void showView();

    Ref<Context> context_;
    Ref<Display> display_;
    Ref<ConfigEnvironment> env_;
    PlatformConfigurations platform_;
    Ref<view::ApplicationView> view_;
};

}  // namespace config
