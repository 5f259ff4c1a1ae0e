/*
 * Switches holds on and off and moves them between targets. A Suspender keeps the one handle that
 * its function gave; a proxy keeps a record of its open holds and asks its present target for the
 * real handles. Handles leave their fields before they are released, so a nested call can't
 * release them twice.
 */
#include "utils/workflow/suspendable.h"

#include "platform/core/properties.h"
#include "utils/workflow/hold.h"

namespace utils {

void Suspender::setSuspend(bool suspend) {
    if (suspended_ == suspend || !function_) return;
    suspended_ = suspend;
    if (suspend) {
        handle_ = function_(target_.get());
    } else if (const auto handle = std::exchange(handle_, nullptr)) {
        handle->release();
    }
}

void Suspender::release() {
    // Must come first: without its function, setSuspend() returns early and the handle would stay
    // held.
    setSuspend(false);
    forget(function_);
}

const PropertyTable* Suspender::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&Suspender::suspend, &Suspender::setSuspend>("suspend");
    return &table;
}

void SuspendableProxy::setSuspendable(const Ref<ISuspendable>& target) {
    if (target == target_) return;
    // Whoever is told may take and release holds meanwhile.
    target_ = nullptr;
    for (const Ref<Hold>& each : std::vector(holds_)) {
        if (const auto handle = std::exchange(each->handle, nullptr)) handle->release();
    }
    target_ = target;
    if (!target) return;
    for (const Ref<Hold>& each : std::vector(holds_)) {
        // Skips holds that were released while the loop runs over its copy.
        if (each->open && !each->handle) each->handle = target->suspend(each->owner.get());
    }
}

Ref<ISuspended> SuspendableProxy::suspend(Object* owner) {
    const Ref<Hold> hold = make<Hold>();
    hold->owner = owner;
    // The hold is captured strongly, the proxy weakly: the handle can still be released after the
    // proxy has gone.
    const auto end = make<SuspendedWithCallback>([hold, self = Weak<SuspendableProxy>(this)] {
        hold->open = false;
        if (const auto handle = std::exchange(hold->handle, nullptr)) handle->release();
        if (self) std::erase(self->holds_, hold);
    });
    return holdBy(end, [&] {
        holds_.push_back(hold);
        if (target_) hold->handle = target_->suspend(owner);
    });
}

}  // namespace utils
