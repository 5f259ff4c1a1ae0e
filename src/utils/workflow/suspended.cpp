/*
 * Ends holds and settles what a second release does: the collection, callback and safe handles
 * empty their field first and then find nothing, while EmptySuspended throws.
 */
#include "utils/workflow/suspended.h"

#include "platform/core/error.h"

namespace utils {

void SuspendedCollection::release() {
    const auto handles = std::exchange(handles_, {});
    FirstError error;
    // A handle that throws doesn't stop the rest; the first error is thrown again after the loop.
    for (const Ref<ISuspended>& each : handles) error.guard([&] { each->release(); });
    error.rethrow();
}

std::string SuspendedCollection::toString() const {
    std::string text;
    for (const Ref<ISuspended>& each : handles_) {
        text += (text.empty() ? "" : ",") + each->toString();
    }
    return "SuspendedCollection(" + text + ")";
}

void SuspendedWithCallback::release() {
    if (const auto callback = std::exchange(callback_, nullptr)) callback();
}

void SafeSuspended::release() {
    if (const auto handle = std::exchange(handle_, nullptr)) handle->release();
}

void EmptySuspended::release() {
    if (std::exchange(released_, true)) throw Error("Already release");
}

}  // namespace utils
