#pragma once

#include <functional>
#include <utility>

#include "platform/core/time.h"
#include "utils/workflow/owner.h"

namespace utils {

/// Puts work off until the current call has returned. Such calls run one at a time, a timer tick
/// each, in the order in which they were asked for; what a call puts off itself comes right after
/// it, before everything that waited already. An owner that ends takes its calls along.
void callInNextFrame(Object* owner, std::function<void()> call);

/// The function as one that only starts a timer and is called by that, with the same arguments.
template <class Function>
auto FrameExit(Object* owner, Function function) {
    return [owner = Owner(owner), function](auto... arguments) {
        Timers::once(nullptr, 0, [owner, function, arguments...] {
            if (owner.isThere()) function(arguments...);
        });
    };
}

}  // namespace utils
