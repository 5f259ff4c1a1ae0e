#pragma once

#include "view/windows/settings/settings_toggle.h"

namespace view {

/// A screen with a panel of sound toggles. The panel is out of sight unless the window on top names
/// this class in its flags.
class ISoundControlsView : public virtual Object {
public:
    virtual DisplayObject* soundControlsPanel() = 0;
    /// Puts toggles into the panel.
    virtual ISettingsToggleDisplay& soundToggleDisplay() = 0;
};

}  // namespace view
