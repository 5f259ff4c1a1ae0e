#pragma once

#include "screens/view/panels/flagged_panel_mediator.h"
#include "screens/view/windows/settings/toggle_factory.h"

namespace view {

/// A screen with a panel of sound toggles. The panel is out of sight unless the window on top names
/// this class in its flags.
class ISoundControlsView : public virtual Object {
public:
    virtual DisplayObject* soundControlsPanel() = 0;
    /// Puts toggles into the panel.
    virtual ISettingsToggleDisplay& soundToggleDisplay() = 0;
};

/// Fills the panel, and slides it in and out.
class SoundControlsMediator final : public FlaggedPanelMediator {
public:
    explicit SoundControlsMediator(Inject in)
        : FlaggedPanelMediator(in, in.get<ISoundControlsView>()->soundControlsPanel(),
                               classOf<ISoundControlsView>()),
          view_(in),
          toggles_(make<ToggleFactoryFromSoundSystem>(in)) {}

    void init() override {
        hold(toggles_->display(view_->soundToggleDisplay()));
        FlaggedPanelMediator::init();
    }

private:
    Ref<ISoundControlsView> view_;
    Ref<ISettingsToggleFactory> toggles_;
};

}  // namespace view
