#pragma once

#include <functional>

#include "screens/view/windows/window.h"
#include "utils/trigger/trigger.h"

namespace view {

/// A window in the queue, for whoever opened it, and its place among those that are shown.
class WindowHandle final : public ObservableObject {
public:
    using ResultHandler = std::function<void(IWindow& window, const Value& result)>;

    /// `holds` is released when the window has left the stage.
    WindowHandle(Ref<IWindow> window, Ref<ISuspended> holds)
        : window_(std::move(window)), holds_(std::move(holds)) {}

    /// Calls `handler` once, with the result; at once when there is one.
    void addResultHandler(Object* owner, ResultHandler handler);
    /// True from the moment the window has its result.
    const Ref<ITrigger>& hasResultStatus() const { return hasResultStatus_; }

    /// Keeps the closed window on the stage, for what still moves. Once the result was told it is
    /// too late: an error.
    Ref<ISuspended> suspendForRemoveFromStage(Object* owner);
    /// True while nobody keeps it there.
    const Ref<ITrigger>& readyToRemoveFromStage() const { return readyToRemoveFromStage_; }

    /// True until the result was told.
    const Ref<ITrigger>& activeStatus() const { return activeStatus_; }
    /// 0 is the lowest. It stays as it was when windows leave, until the next one comes.
    int windowIndex() const { return windowIndex_; }
    /// The one directly below, or null.
    IWindow* bottomWindow() const { return bottomWindow_.get(); }

    const PropertyTable* properties() const override;

private:
    friend class WindowsQueue;

    void setPosition(int index, const Ref<IWindow>& bottom);
    void complete(const Value& result);

    Ref<IWindow> window_;
    Ref<ISuspended> holds_;
    Value result_;
    bool told_ = false;
    bool closed_ = false;
    Signal<IWindow&, const Value&> resultSignal_;

    int windowIndex_ = 0;
    Weak<IWindow> bottomWindow_;

    const Ref<ReleasebleTrigger> resultArrived_ = make<ReleasebleTrigger>(false);
    const Ref<Trigger> active_ = make<Trigger>(true);
    const Ref<SuspendedTrigger> kept_ = make<SuspendedTrigger>();
    const Ref<ITrigger> hasResultStatus_ = resultArrived_;
    const Ref<ITrigger> activeStatus_ = active_;
    const Ref<ITrigger> readyToRemoveFromStage_ = kept_;
};
using IWindowHandle = WindowHandle;
using IWindowPosition = WindowHandle;

}  // namespace view
