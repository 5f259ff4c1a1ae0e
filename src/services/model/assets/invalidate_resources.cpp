/*
 * Each invalidate() raises the total and suspends the status; releasing its handle lifts that
 * hold, then validate() counts one more as back or, after the last, resets both numbers. Observers
 * hear of real changes only.
 */
#include "services/model/assets/invalidate_resources.h"

namespace model {

Ref<ISuspended> InvalidateResources::invalidate(Object* owner) {
    setTotal(total_ + 1);
    const Ref<ISuspended> hold = status_->suspend(owner);
    return make<SuspendedWithCallback>([self = Ref(this), hold] {
        // Goes before validate(), which would otherwise still see this picture's own hold and
        // never reset.
        hold->release();
        self->validate();
    });
}

void InvalidateResources::validate() {
    // Still true while others hold: three pictures give 1 of 3, 2 of 3, then 0 of 0.
    if (status_->triggerValue()) {
        setValidated(validated_ + 1);
        return;
    }
    setTotal(0);
    setValidated(0);
}

void InvalidateResources::setTotal(int total) {
    if (std::exchange(total_, total) != total) notify("totalResourcesCount", total);
}

void InvalidateResources::setValidated(int validated) {
    if (std::exchange(validated_, validated) != validated) {
        notify("validateResourcesCount", validated);
    }
}

const PropertyTable* InvalidateResources::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&InvalidateResources::totalResourcesCount>("totalResourcesCount")
            .add<&InvalidateResources::validateResourcesCount>("validateResourcesCount");
    return &table;
}

}  // namespace model
