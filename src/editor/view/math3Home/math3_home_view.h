#pragma once

#include "screens/controller/show_screen_base.h"
#include "screens/view/screen/screen_view.h"
#include "ui/match3_test_gui.h"

namespace view {

/// The home of those who only test the board: nothing but a place for levels to come back to.
class Math3HomeView final : public IScreenView {
public:
    explicit Math3HomeView(Ref<ui::match3_test_gui> clip) : clip_(std::move(clip)) {}

    std::string screenName() const override { return "home"; }
    DisplayObject* screenRoot() override { return clip_->clip(); }
    Container* windowsContainer() override { return clip_->windows_container(); }
    ClipBinding* clipBinding() override { return clip_.get(); }
    Button* backButton() override { return clip_->back_button(); }

private:
    const Ref<ui::match3_test_gui> clip_;
};

}  // namespace view

namespace controller {

class ShowMath3TestHomeScreen final : public ShowScreenBase {
public:
    explicit ShowMath3TestHomeScreen(Inject in) : ShowScreenBase(in) {}

private:
    Ref<view::IScreenView> createScreen(ScreenResources&) override {
        return make<view::Math3HomeView>(ui::match3_test_gui::create(injector()));
    }
};

}  // namespace controller
