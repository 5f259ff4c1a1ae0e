#pragma once

#include <functional>
#include <utility>

#include "platform/core/time.h"

namespace utils {

/// Puts work off until the current call has returned. Such calls run one at a time, a timer tick
/// each, in the order in which they were asked for; what a call puts off itself comes right after
/// it, before everything that waited already. An owner that ends takes its calls along.
void callInNextFrame(Object* owner, std::function<void()> call);

/// The function as one that only starts a timer and is called by that, with the same arguments.
template <class Function>
auto FrameExit(Object* owner, Function function) {
    return [owner = Weak<Object>(owner), owned = owner != nullptr, function](auto... arguments) {
        if (owned && !owner) return;
        Timers::once(owner.get(), 0, [function, arguments...] { function(arguments...); });
    };
}

}  // namespace utils
