/*
 * Hands a window that is already open to the handler at once, or listens for the next one that
 * matches and then stops listening.
 */
#include "screens/model/windows/window_catcher.h"

#include "platform/core/time.h"
#include "utils/flags/conditional_object_value.h"

namespace model::windows {

Ref<ISuspended> WindowCatcher::wait(Object* owner, bool (*isMeant)(view::IWindow&),
                                    std::function<void(view::IWindow&)> handler, bool deferred) {
    for (const Ref<view::IWindow>& each : view_->windowsQueue().windowsList()) {
        if (!isMeant(*each)) continue;
        handler(*each);
        return NoSuspended::INSTANCE;
    }
    // Shared because the listener has to remove the slot that `add()` returns only after the
    // listener was made.
    const auto slot = std::make_shared<Slot>();
    *slot = windowAdded_->add(owner, [=](view::IWindow& window) {
        if (!isMeant(window)) return;
        // Removed first, so that a window opened by the handler isn't caught too.
        slot->remove();
        if (deferred) {
            Timers::once(owner, 0, [handler, window = Ref(&window)] { handler(*window); });
        } else {
            handler(window);
        }
    });
    return make<SuspendedSlot>(*slot);
}

}  // namespace model::windows
