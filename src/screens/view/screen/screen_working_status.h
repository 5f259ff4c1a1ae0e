#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger_listener.h"

namespace view {

/// Whether the screen is busy with something that the player must not disturb: while somebody holds
/// it, no touch reaches anything. Each screen begins anew, and what was held for the one before
/// counts no more.
class ScreenWorkingStatus final : public ISuspendable {
public:
    Ref<ITrigger> status() const { return status_; }
    Ref<ISuspended> suspend(Object* owner) override { return current_->suspend(owner); }

private:
    friend class ApplicationMediator;

    /// The screen has gone.
    void drop();

    Ref<SuspendedTrigger> current_ = make<SuspendedTrigger>(true);
    Ref<OrTrigger> status_ = make<OrTrigger>(StaticTrigger::FALSE, current_);
};
using IScreenWorkingStatus = ScreenWorkingStatus;

}  // namespace view
