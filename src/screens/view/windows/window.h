#pragma once

#include "platform/controls/clip_binding.h"
#include "platform/core/observable.h"
#include "utils/enum.h"
#include "utils/package.h"

namespace view {

/// The results with which most windows close. Others have results of their own: a purchase, a
/// chosen reward.
class WindowResult final : public Enum<WindowResult> {
public:
    static Constant CLOSE, SUCCESS, DISCARD;
    using Enum::Enum;
};
/// Dismissed: by its close button, a touch beside it, the back key.
inline WindowResult::Constant WindowResult::CLOSE = define("close");
/// The player agreed.
inline WindowResult::Constant WindowResult::SUCCESS = define("success");
/// The player refused, or chose the second way.
inline WindowResult::Constant WindowResult::DISCARD = define("discard");

/// A window: dialogs, offers, settings, lines that tell of an error. It never shows itself; who
/// opens it appends it to `IApplicationView::windowsQueue()` and hears its result from there.
///
/// What else it implements of `screens/view/windows/window_roles.h` says how it behaves.
class IWindow : public virtual Object {
public:
    virtual DisplayObject* windowRoot() = 0;
    /// Called once, when it has left the stage. One that gets its result before it was ever shown
    /// just ends.
    virtual void destroyWindow() = 0;
    /// Empty while the window is open. The first value closes it.
    virtual ObservableValue<Value>& windowResult() = 0;

    /// Some windows refuse for a while.
    void close(const Value& result = WindowResult::CLOSE) { windowResult().setValue(result); }
};

/// A window that shows a layout and closes whenever somebody wants it to: most windows.
class LayoutWindow : public virtual IWindow {
public:
    /// A window that sometimes refuses to close brings a `result` that does so.
    explicit LayoutWindow(Ref<ClipBinding> clip,
                          Ref<ObservableValue<Value>> result = make<ObservableValue<Value>>())
        : clip_(std::move(clip)), result_(std::move(result)) {}

    ClipBinding& clipBinding() const { return *clip_; }
    DisplayObject* windowRoot() override { return clip_->clip(); }
    /// The layout is disposed of with the frame in which it was shown, after its mediators.
    void destroyWindow() override {}
    ObservableValue<Value>& windowResult() override { return *result_; }

private:
    Ref<ClipBinding> clip_;
    Ref<ObservableValue<Value>> result_;
};

/// A listener that closes the window, whatever it is told:
///
///     button->clicked.add(this, CloseWindowWith(*window, WindowResult::SUCCESS));
inline auto CloseWindowWith(IWindow& window, Value result) {
    return [window = Weak(&window), result = std::move(result)](auto&&...) {
        if (window) window->close(result);
    };
}

}  // namespace view
