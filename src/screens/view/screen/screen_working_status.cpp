/*
 * Swaps in a fresh trigger, so that holds on the former one no longer count.
 */
#include "screens/view/screen/screen_working_status.h"

#include <utility>

namespace view {

void ScreenWorkingStatus::drop() {
    const Ref<SuspendedTrigger> former = std::exchange(current_, make<SuspendedTrigger>(true));
    status_->remove(former);
    status_->connect(current_);
}

}  // namespace view
