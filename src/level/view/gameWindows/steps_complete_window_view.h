#pragma once

#include <string>

#include "match3/tasks/game_tasks_list.h"
#include "platform/core/injector.h"
#include "player/model/inventory/inventory_item.h"
#include "screens/view/windows/window_roles.h"

namespace ui {
class I_game_moves_ended_window;
}

namespace view::gameWindows {

class LeaveWarning;

/// The moves have run out: shows how near the goals are, and sells more. It closes with "success"
/// when they are paid for, and by itself when the time of the levels is up.
class StepsCompleteWindowView final : public LayoutWindow,
                                      public IWindowWithButtonBack,
                                      public IWindowWithPresentationSound,
                                      public IWindowWithTouchOut {
public:
    /// `withBonus` shows the picture of what is sold beside that of the moves.
    StepsCompleteWindowView(Inject in, const Ref<ui::I_game_moves_ended_window>& clip,
                            Ref<match3::GameTasksList> goals,
                            Ref<model::inventory::InventoryItemAsset> sold, bool withBonus);
    void init() override;

    void destroyWindow() override { destroy(); }
    std::string windowPresentationSoundName() const override { return "steps_complete_window"; }

    /// Who taps his boosters beside it doesn't mean to give the level up.
    void touchOutOfWindow() override {}
    bool backButtonClicked() override {
        giveUp();
        return true;
    }

private:
    void showOffer();
    void buy();
    void giveUp();

    Injector& injector_;
    const Ref<ui::I_game_moves_ended_window> clip_;
    const Ref<match3::GameTasksList> goals_;
    const Ref<model::inventory::InventoryItemAsset> sold_;
    const bool withBonus_;
    LeaveWarning* warning_ = nullptr;
    /// Nothing closes it meanwhile: what is paid for must still be of use.
    bool buying_ = false;
};

}  // namespace view::gameWindows
