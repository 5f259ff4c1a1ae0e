#pragma once

#include "screens/controller/show_screen_base.h"

namespace controller {

/// Shows the level editor. Its pictures and its theme are there for as long as the screen is.
class ShowMatch3EditorScreen final : public ShowScreenBase {
public:
    explicit ShowMatch3EditorScreen(Inject in)
        : ShowScreenBase(in, {"game_editor", "game_atlas_1", "game_atlas_3", "game_atlas_items"}) {}

private:
    Ref<view::IScreenView> createScreen(ScreenResources& resources) override;
    void onScreenResult() override;
};

}  // namespace controller
