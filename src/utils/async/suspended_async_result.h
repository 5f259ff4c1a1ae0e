#pragma once

#include "utils/async/async_results.h"
#include "utils/workflow/suspended.h"

namespace utils {

/// The same result, but `handle` (a waiting indicator) is released before anybody hears of the
/// outcome.
inline Ref<IAsyncResult> suspendedAsyncResult(const Ref<IAsyncResult>& origin,
                                              const Ref<ISuspended>& handle) {
    return make<AsyncResultProxy>(origin, nullptr,
                                  [handle](const Value&, const Value&) { handle->release(); });
}

}  // namespace utils
