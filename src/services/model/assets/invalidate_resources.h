#pragma once

#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model {

/// Counts the pictures that travel to the graphics card once more after it lost everything. The
/// game is hidden for as long.
class InvalidateResources final : public ObservableObject {
public:
    /// A picture is on its way until the handle is released.
    Ref<ISuspended> invalidate(Object* owner);
    Ref<ITrigger> invalidateStatus() const { return status_; }

    /// How many there were since the card lost them, and how many are back. Both start anew when
    /// the last one is back.
    int totalResourcesCount() const { return total_; }
    int validateResourcesCount() const { return validated_; }

    const PropertyTable* properties() const override;

private:
    void validate();
    void setTotal(int total);
    void setValidated(int validated);

    Ref<SuspendedTrigger> status_ = make<SuspendedTrigger>(true);
    int total_ = 0;
    int validated_ = 0;
};
using IInvalidateResources = InvalidateResources;

}  // namespace model
