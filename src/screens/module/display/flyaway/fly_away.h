#pragma once

#include <functional>

#include "platform/display/easing.h"
#include "screens/module/display/flyaway/fly_away_item.h"

namespace module::display::flyaway {

/// Things on their way.
class IFlyAwayHandle : public virtual Object {
public:
    /// Called once, when the last one has arrived; at once when it has already.
    virtual void addCompleteHandler(Object* owner, std::function<void()> handler) = 0;
};

/// Lets things that were won fly to where they belong. Every user has one of its own.
class IFlyAway : public virtual Object {
public:
    /// Adds an item to the next flight. One that is registered several times flies as often.
    virtual void register_(IFlyAwayItem* item) = 0;
    /// Starts them one after another, the last one after `maxSpread` seconds at most.
    virtual Ref<IFlyAwayHandle> apply(double maxSpread = 2, Easing easing = easing::linear) = 0;
};

}  // namespace module::display::flyaway
