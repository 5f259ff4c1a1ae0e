#pragma once

#include "platform/controls/layout_group.h"

namespace view::questsTimedChain {

/// A screen with room for the panels of the quests that run against the clock.
class ITimedQuestProgressPlaceView : public virtual Object {
public:
    virtual LayoutGroup* timedChainContainer() const = 0;
};

}  // namespace view::questsTimedChain
