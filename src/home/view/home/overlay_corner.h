#pragma once

#include "screens/view/effects/presentation_effects.h"
#include "utils/trigger/trigger.h"

namespace view {

/// Something in a lower corner of the home screen that waits for what is dragged there: the basket,
/// the chest. It slides in while anybody holds it, and rises to what comes over it.
class OverlayCorner final : public ISuspendable {
public:
    /// `panel` slides in; what lies in it ducks to `aside` and rises to its place again.
    OverlayCorner(Ref<IActiveClock> clock, DisplayObject* panel, const Ref<SlideEffect>& effect,
                  DisplayObject* thing, const Point& aside);

    Ref<ISuspended> suspend(Object* owner) override { return wanted_->suspend(owner); }

    void duck() { moveTo(aside_); }
    void rise() { moveTo({0, 0}); }

private:
    void moveTo(const Point& place);

    const Ref<IActiveClock> clock_;
    const Ref<DisplayObject> thing_;
    const Point aside_;
    const Ref<SuspendedTrigger> wanted_ = make<SuspendedTrigger>(true);
};

}  // namespace view
