#pragma once

#include "utils/package.h"
#include "utils/trigger/trigger_listener.h"

namespace model::features {

/// A part of the game that isn't always there: bushes, friends, the pet's sleep. As a rule it comes
/// with a quest; other modules can keep it away for a while, or bring it all the same.
class DirectionalFeature : public virtual Object {
public:
    void init() override;

    /// True while its rule holds and nobody blocks it, or while somebody requests it.
    const Ref<OrTrigger>& active() const { return active_; }
    Ref<ISuspended> block(Object* owner) { return block_->suspend(owner); }
    Ref<ISuspended> request(Object* owner) { return holds_->suspend(owner); }
    /// The same as a request, for as long as a trigger is true.
    Ref<ITriggerSlot> requestSlot() const { return requests_; }

protected:
    /// Always true unless a feature knows better.
    virtual Ref<ITrigger> createDefaultRule() { return StaticTrigger::TRUE; }

    void onDestroy() override {
        if (active_) active_->release();
    }

private:
    const Ref<SuspendedTrigger> block_ = make<SuspendedTrigger>(true);
    const Ref<SuspendedTrigger> holds_ = make<SuspendedTrigger>(true);
    const Ref<OrTrigger> requests_ = make<OrTrigger>(holds_);
    Ref<OrTrigger> active_;
};
using IDirectionalFeature = DirectionalFeature;

}  // namespace model::features
