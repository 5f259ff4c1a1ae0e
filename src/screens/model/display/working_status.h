#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger_listener.h"

namespace model::display {

/// Whether something is busy: because somebody holds it, or because one of the connected triggers
/// is true.
class WorkingStatus : public ISuspendable, public ITriggerSlot {
public:
    Ref<ITrigger> status() const { return status_; }
    Ref<ISuspended> suspend(Object* owner) override { return held_->suspend(owner); }
    void connect(const Ref<ITrigger>& trigger) override { status_->connect(trigger); }
    void remove(const Ref<ITrigger>& trigger) override { status_->remove(trigger); }

private:
    const Ref<SuspendedTrigger> held_ = make<SuspendedTrigger>(true);
    const Ref<OrTrigger> status_ = make<OrTrigger>(held_);
};
using IWorkingStatus = WorkingStatus;

/// A cut scene: the camera moves by itself, and black bars frame the picture.
class WorkingCutSceneStatus final : public WorkingStatus {};

}  // namespace model::display
