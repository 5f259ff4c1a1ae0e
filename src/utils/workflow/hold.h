#pragma once

#include "platform/core/error.h"

namespace utils {

/// Makes a change that lasts until `handle` is released. When a listener throws, the caller gets no
/// handle, so the change is taken back at once.
template <class Change>
Ref<ISuspended> holdBy(Ref<ISuspended> handle, const Change& change) {
    try {
        change();
    } catch (...) {
        uncaught::guard([&] { handle->release(); });
        throw;
    }
    return handle;
}

}  // namespace utils
