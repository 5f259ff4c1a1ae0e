#pragma once

#include "home/view/home/home_view.h"
#include "screens/controller/show_screen_base.h"

namespace controller {

/// Takes the player home.
class ShowHomeScreen final : public ShowScreenBase {
public:
    explicit ShowHomeScreen(Inject in) : ShowScreenBase(in), assets_(in) {}

protected:
    void prepareScreenGroup(ScreenResources& resources) override {
        const model::ResourceParam meadow(assets_->imageFileSource("home_background.png"),
                                          model::ResourceType::IMAGE);
        resources.addResource(meadow.withAlias("meadow"));
    }
    Ref<view::IScreenView> createScreen(ScreenResources& resources) override {
        const auto clip = ui::home_screen::create(injector());
        clip->meadow()->setTexture(
            resources.getResource<model::IImageResource>("meadow")->texture());
        clip->meadow()->readjustSize();
        return make<view::HomeView>(clip);
    }

private:
    Ref<model::IAssets> assets_;
};

}  // namespace controller
