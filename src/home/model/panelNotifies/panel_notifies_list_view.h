#pragma once

#include "platform/controls/button.h"

class FrameClip;

namespace model::panelNotifies {

/// The buttons at the side of the home screen that have a fixed place.
class IPanelNotifiesListView : public virtual Object {
public:
    virtual Button* diaryButton() const = 0;
    /// Its badge.
    virtual DisplayObject* diaryNotifyIcon() const = 0;
    /// Scaled to nothing while there is no diary to read.
    virtual DisplayObject* diaryButtonContainer() const = 0;

    virtual Button* achievementsButton() const = 0;
    virtual FrameClip* achievementsNotifyIcon() const = 0;
    /// Scaled to nothing while no achievement runs.
    virtual DisplayObject* achievementsButtonContainer() const = 0;
};

}  // namespace model::panelNotifies
