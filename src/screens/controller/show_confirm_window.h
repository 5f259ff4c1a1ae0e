#pragma once

#include <string>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "services/model/assets/assets_group.h"
#include "services/model/assets/layout_ui_resource.h"

namespace controller {

/// Shows a window that has to load something first: loads, waits for a screen on which the player
/// can see it, opens it, and lets go of what was loaded when it has left.
///
///     class AskToLeave final : public ShowConfirmWindow {
///     public:
///         explicit AskToLeave(Inject in) : ShowConfirmWindow(in, DEFAULT_WINDOW) {}
///
///     protected:
///         Ref<view::IWindow> createWindow(const Ref<ClipBinding>& clip, AssetsGroup&) override;
///         void onWindowResult(const Value& result) override;
///     };
class ShowConfirmWindow : public Command {
public:
    static constexpr const char* DEFAULT_WINDOW = "window_confirm.json";

    void execute() final;

protected:
    using AssetsGroup = model::AssetsGroup;

    /// `source` is the file of the layout. A window of a compiled layout needs none.
    explicit ShowConfirmWindow(Inject in, std::string source = {});

    // ---- What each kind of window has to say, in the order in which it is asked.

    virtual void beforeExecute() {}
    /// Adds what the window needs besides its layout.
    virtual void prepareGroup(AssetsGroup&) {}
    /// Whose texts the layout shows: the name of its file, unless said otherwise.
    virtual std::string componentName() const;
    /// `clip` is null without a source.
    virtual Ref<view::IWindow> createWindow(const Ref<ClipBinding>& clip, AssetsGroup& group) = 0;
    virtual void onWindowShow(view::IWindow&) {}
    virtual void onWindowResult(const Value&) {}
    /// Called once: the window has left, couldn't be made, or was cancelled after its loading
    /// began.
    virtual void onRelaseAssets() {}

    // ---- What it can do meanwhile.

    /// The window waits until the handle is released.
    Ref<ISuspended> suspendWindowShow(Object* owner) { return mayShow_->suspend(owner); }
    /// Keeps the window from being shown, unless it is already.
    void cancel();

    Injector& injector() const { return injector_; }
    ILogger& logger() const { return *logger_; }
    /// Both are null until the window is made.
    const Ref<model::LayoutUIResourceReferer>& resource() const { return resource_; }
    Ref<view::IWindowHandle> windowHandle() const { return handle_.get(); }

private:
    void waitForScreen();
    void show();
    void releaseAssets();

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<model::IGameAssets> loader_;
    Later<view::IApplicationView> view_;
    Ref<view::IActiveScreenTriggerFabric> screens_;

    const std::string source_;
    const Ref<SuspendedTrigger> mayShow_ = make<SuspendedTrigger>();
    Weak<ISuspended> wait_;
    bool cancelled_ = false;
    bool released_ = false;
    Ref<AssetsGroup> group_;
    Ref<model::LayoutUIResourceReferer> resource_;
    Weak<view::IWindowHandle> handle_;
};

}  // namespace controller
