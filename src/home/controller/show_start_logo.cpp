#include "home/controller/show_start_logo.h"

#include "home/view/home/home_view.h"
#include "home/view/home/start_logo_view.h"
#include "ui/window_start_logo.h"

namespace controller {

void ShowStartLogo::beforeExecute() {
    const auto request = std::exchange(request_, nullptr);
    if (session_->hasKey("showed")) {
        cancel();
        return;
    }
    session_->write("showed", true);
    request->register_<view::HomeView>(this);
    waitsForItsTurn_ = suspendWindowShow(this);
}

void ShowStartLogo::start(const Ref<ISuspended>& done) {
    done_ = done;
    waitsForItsTurn_->release();
}

Ref<view::IWindow> ShowStartLogo::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return make<view::StartLogoView>(ui::window_start_logo::create(injector()));
}

}  // namespace controller
