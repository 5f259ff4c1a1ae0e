#pragma once

#include "board/model/gameLevels/level_id.h"
#include "board/package.h"
#include "screens/view/location/location_energy_view.h"
#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/panels/sound_controls.h"
#include "screens/view/profile/profile_progress_view.h"
#include "screens/view/screen/screen_view.h"

namespace ui {
class game_gui;
}

namespace view::games {

class TaskView;

/// The screen on which a level is played. Its mediators take their controls from its layout.
class GameView final : public IScreenView,
                       public IProfileProgressView,
                       public location::ILocationEnergyView,
                       public ISoundControlsView,
                       public ISettingsToggleDisplay,
                       public IFullscreenButton,
                       public IFullscreenButtonSlide {
public:
    GameView(Ref<ui::game_gui> clip, Ref<model::gameLevels::ILevelId> level, Injector& injector);

    const model::gameLevels::ILevelId& levelId() const { return *level_; }
    ui::game_gui& clip() const { return *clip_; }

    /// Adds a goal behind those that are there. Where they are many, all become smaller.
    void addTaskView(const Ref<TaskView>& view);

    /// While anybody holds it, the board and the panels are out of the way.
    ISuspendable& gameInterfaceHideRequest() const { return *visibleStatus_; }
    Ref<ITrigger> visibleStatus() const { return visibleStatus_; }

    std::string screenName() const override { return "game"; }
    DisplayObject* screenRoot() override;
    Container* windowsContainer() override;
    ClipBinding* clipBinding() override;
    Button* backButton() override;
    void destroyScreen() override;

    TopPanels topPanels() const override;
    bool defaultProfileProgressVisible() const override { return false; }
    location::LocationEnergyPanel locationEnergy() const override;
    bool energyTouchable() const override { return false; }

    DisplayObject* soundControlsPanel() override;
    ISettingsToggleDisplay& soundToggleDisplay() override { return *this; }
    Ref<ISuspended> display(const Ref<model::displayImage::IImage>& image,
                            const Ref<model::text::ITextItem>& text,
                            std::function<void()> command) override;
    Button* fullscreenButton() override;
    DisplayObject* fullscreenButtonGroup() override;

private:
    Ref<ui::game_gui> clip_;
    Ref<model::gameLevels::ILevelId> level_;
    Injector& injector_;
    Ref<SuspendedTrigger> visibleStatus_ = make<SuspendedTrigger>();
};
using IGameView = GameView;

}  // namespace view::games
