#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "screens/model/display/clounds.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/display/screen_suspender.h"
#include "screens/view/application/application_view.h"

namespace controller {

/// Shows a screen: closes the clouds over the old one, lets go of that, loads the new one, and
/// opens the clouds again. One such change runs at a time; what is asked for meanwhile is dropped.
///
///     class OpenGame final : public ShowScreenBase {
///     public:
///         explicit OpenGame(Inject in) : ShowScreenBase(in, {"game_atlas_1"}) {
///             mapScreenTo<view::IGameView>();
///         }
///
///     protected:
///         void prepareScreenGroup(ScreenResources& resources) override { … }
///         Ref<view::IScreenView> createScreen(ScreenResources& resources) override { … }
///     };
///
/// A screen that can't be loaded or built leaves the player with a message and then at home.
class ShowScreenBase : public Command {
public:
    void execute() final;

protected:
    using ScreenResources = model::display::ScreenResources;

    explicit ShowScreenBase(Inject in, std::vector<std::string> atlasGroups = {});

    void addGroup(const std::string& atlasGroup) { atlasGroups_.push_back(atlasGroup); }
    /// While the screen is shown, the container gives it as a `T`. To be called in the constructor.
    template <class T>
    void mapScreenTo() {
        addMapping({classOf<T>(), [](Injector& injector, const Ref<view::IScreenView>& screen) {
                        injector.map<T>().toValue(cast<T>(screen));
                    }});
    }

    /// False leaves everything as it is.
    virtual bool checkConditions() { return true; }
    /// Adds what the screen needs besides its atlases.
    virtual void prepareScreenGroup(ScreenResources&) {}
    virtual Ref<view::IScreenView> createScreen(ScreenResources& resources) = 0;
    virtual void onScreenAdded(view::IScreenView&, ScreenResources&) {}
    /// The screen has gone, and its resources, too; or it could not be shown, however far it got.
    virtual void onScreenResult() {}

    Injector& injector() const { return injector_; }

private:
    struct Mapping {
        Class type;
        void (*map)(Injector&, const Ref<view::IScreenView>&);
    };

    void addMapping(const Mapping& mapping);

    // The way of a change, step by step.
    void closeClouds();
    void dropOldScreen();
    void load();
    void show();
    void unload();
    /// Calls a step later. It keeps the command alive, and what it throws ends the change.
    std::function<void()> step(void (ShowScreenBase::*next)());
    void fail(const std::exception_ptr& error);
    void releaseResources();
    void unmapScreen();

    Injector& injector_;
    Ref<ILogger> logger_;
    Later<view::IApplicationView> view_;
    Later<model::display::IClounds> clouds_;
    Ref<model::display::IScreenSuspender> suspender_;
    Ref<model::display::IScreenAssetsGroup> assets_;

    bool executed_ = false;
    bool unloaded_ = false;
    Ref<ISuspended> cover_ = NoSuspended::INSTANCE;
    Ref<ScreenResources> resources_;
    std::vector<std::string> atlasGroups_;
    std::vector<Mapping> mappings_;
};

}  // namespace controller
