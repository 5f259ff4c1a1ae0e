#pragma once

#include <functional>

#include "platform/core/injector.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/notify.h"

namespace model::windows {

/// Waits for a window of a certain class to be shown.
class WindowCatcher final : public virtual Object {
public:
    explicit WindowCatcher(Inject in) : view_(in), windowAdded_(in) {}

    /// Calls `handler` once: at once with the lowest such window, if one is shown, else with the
    /// next one. `deferred` lets whatever is just happening to that one end first. Releasing the
    /// handle stops waiting.
    template <class T>
    Ref<ISuspended> onCatch(Object* owner, std::function<void(T&)> handler, bool deferred = false) {
        return wait(
            owner, [](view::IWindow& window) { return dynamic_cast<T*>(&window) != nullptr; },
            [handler](view::IWindow& window) { handler(dynamic_cast<T&>(window)); }, deferred);
    }

private:
    Ref<ISuspended> wait(Object* owner, bool (*isMeant)(view::IWindow&),
                         std::function<void(view::IWindow&)> handler, bool deferred);

    Ref<view::IApplicationView> view_;
    Ref<view::NtfWindowAdded> windowAdded_;
};
using IWindowCatcher = WindowCatcher;

}  // namespace model::windows
