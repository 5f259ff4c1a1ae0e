/*
 * Raises a game event for each viewed reward, under its drop name, and withdraws the container's
 * temporary mapping even if the call throws.
 */
#include "rewards/model/drop/drop_events.h"

#include "utils/context/suspended_map.h"
#include "utils/workflow/finally.h"

namespace model::drop {

void DropEvents::init() {
    viewed_->add(this, [this](IDropViewedResult& viewed) {
        const auto offered = suspendedValueMap<ISubscriptional>(injector_, Ref(&viewed));
        const Finally withdraw([&] { offered->release(); });
        event_->call(viewed.dropInfo()->dropName());
    });
}

}  // namespace model::drop
