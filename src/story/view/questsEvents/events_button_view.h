#pragma once

#include "platform/controls/button.h"
#include "utils/package.h"

class FrameClip;

namespace view::questsEvents {

/// A screen with the button that leads to the story's quests.
class IEventsButtonView : public virtual Object {
public:
    virtual Button* eventButton() const = 0;
    /// The chapter's picture stands on its origin.
    virtual Container* eventIconContainer() const = 0;
    /// The badge for news, and the one for a quest that can be handed in.
    virtual DisplayObject* eventNotifyIcon() const = 0;
    virtual FrameClip* eventAlarmIcon() const = 0;
};

}  // namespace view::questsEvents
