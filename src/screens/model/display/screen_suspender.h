#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::display {

/// Says that the screen mustn't be replaced yet: one of its windows is open, a level is just being
/// completed. Who changes screens waits until nobody holds it.
class ScreenSuspender final : public ISuspendable {
public:
    /// True while somebody holds it.
    Ref<ITrigger> suspended() const { return suspended_; }
    Ref<ISuspended> suspend(Object* owner) override { return suspended_->suspend(owner); }

private:
    const Ref<SuspendedTrigger> suspended_ = make<SuspendedTrigger>(true);
};
using IScreenSuspender = ScreenSuspender;

}  // namespace model::display
