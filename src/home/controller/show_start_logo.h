#pragma once

#include "screens/controller/show_confirm_window.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/settings/local_settings.h"

namespace controller {

/// Greets the player with the game's name, once in a run, when they arrive at home.
class ShowStartLogo final : public ShowConfirmWindow, public IAsyncQueueTask {
public:
    explicit ShowStartLogo(Inject in)
        : ShowConfirmWindow(in), request_(in), session_(in.named("session")) {}

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return 0; }

protected:
    void beforeExecute() override;
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    void onWindowResult(const Value&) override { done_->release(); }
    /// The queue goes on even if there never was a window.
    void onRelaseAssets() override { done_->release(); }

private:
    Ref<model::displayScreen::IScreenEnterTasksRequest> request_;
    Ref<model::settings::ILocalSettings> session_;
    Ref<ISuspended> waitsForItsTurn_;
    Ref<ISuspended> done_;
};

}  // namespace controller
