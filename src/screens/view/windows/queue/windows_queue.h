#pragma once

#include <map>
#include <vector>

#include "screens/model/display/screen_suspender.h"
#include "screens/view/windows/queue/window_handle.h"

namespace view {

/// Every window opens here and tells its result here. Windows stack: each is shown at once above
/// the others, only top-most ones stay above it, and the highest is the one that the player deals
/// with.
///
///     const auto window = make<GiftWindow>(ui::gift_window::create(injector));
///     view->windowsQueue().appendWindow(window)->addResultHandler(
///         this, [this](IWindow&, const Value& result) {
///             if (result == WindowResult::SUCCESS) take();
///         });
class WindowsQueue final : public ObservableObject {
public:
    explicit WindowsQueue(Ref<model::display::IScreenSuspender> screenSuspender)
        : screenSuspender_(std::move(screenSuspender)) {}

    /// A window object is appended once. It is shown when this returns, unless another one is just
    /// being shown: then right after that.
    Ref<IWindowHandle> appendWindow(const Ref<IWindow>& window);

    /// Closes the highest one; an error when there is none.
    void removeTopWindow();
    /// Closes all that are shown, the lowest first.
    void clear();
    /// For a window that can't be seen any more: it ends with "close", even if it would refuse.
    void drop(IWindow& window);

    /// True from the moment a window is appended until it has left the stage, for any window.
    const Ref<ITrigger>& hasWindows() const { return hasWindows_; }
    IWindow* topWindow() const { return shown_.empty() ? nullptr : shown_.back().get(); }
    /// The shown ones, the lowest first.
    std::vector<Ref<IWindow>> windowsList() const { return shown_; }
    /// The shown windows of one class or role.
    template <class T>
    std::vector<Ref<T>> selectWindows() const {
        std::vector<Ref<T>> selected;
        for (const Ref<IWindow>& each : shown_) {
            if (const auto window = cast<T>(each)) selected.push_back(window);
        }
        return selected;
    }
    /// -1 when it isn't shown.
    int getWindowIndex(const IWindow* window) const;

    /// Null once the window has its result.
    Ref<IWindowHandle> getWindowHandle(const IWindow* window) const;
    Ref<IWindowPosition> getWindowPosition(const IWindow* window) const {
        return getWindowHandle(window);
    }

    /// A window has just been shown; a shown window has just got its result.
    Signal<IWindow&> windowAddedSignal;
    Signal<IWindow&> windowRemovedSignal;

    /// "topWindow" and "windowsList".
    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    struct Entry {
        Ref<WindowHandle> handle;
        Slot result;
    };

    void update();
    void showNext();
    void updatePositions();
    /// The window has its result.
    void take(IWindow& window, Value result);
    void notifyChanged();
    Value windowsValue() const;

    Ref<model::display::IScreenSuspender> screenSuspender_;
    bool updating_ = false;
    std::vector<Ref<IWindow>> pending_;
    std::vector<Ref<IWindow>> shown_;
    std::map<const IWindow*, Entry> entries_;
    const Ref<SuspendedTrigger> opened_ = make<SuspendedTrigger>(true);
    const Ref<ITrigger> hasWindows_ = opened_;
};
using IWindowsQueue = WindowsQueue;

}  // namespace view
