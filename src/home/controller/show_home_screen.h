#pragma once

#include "home/view/home/home_view.h"
#include "level/model/gameLevels/game_levels.h"
#include "screens/controller/show_screen_base.h"

namespace controller {

/// Takes the player home.
class ShowHomeScreen final : public ShowScreenBase {
public:
    explicit ShowHomeScreen(Inject in) : ShowScreenBase(in, {"system_home"}), levels_(in) {}

protected:
    void prepareScreenGroup(ScreenResources&) override {}
    Ref<view::IScreenView> createScreen(ScreenResources&) override {
        return make<view::HomeView>(ui::home_gui::create(injector()),
                                    ui::home_overlay::create(injector()),
                                    levels_->mainSequence());
    }

private:
    Ref<model::gameLevels::IGameLevels> levels_;
};

}  // namespace controller
