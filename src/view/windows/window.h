#pragma once

#include "platform/controls/clip_binding.h"
#include "platform/core/observable.h"
#include "utils/enum.h"
#include "utils/package.h"

namespace view {

/// With what most windows close. Others have results of their own: a purchase, a chosen reward.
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
/// What else it implements of `view/windows/window_roles.h` says how it behaves.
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
    explicit LayoutWindow(Ref<ClipBinding> clip) : clip_(std::move(clip)) {}

    ClipBinding& clipBinding() const { return *clip_; }
    DisplayObject* windowRoot() override { return clip_->clip(); }
    void destroyWindow() override { clip_->dispose(); }
    ObservableValue<Value>& windowResult() override { return *result_; }

private:
    Ref<ClipBinding> clip_;
    Ref<ObservableValue<Value>> result_ = make<ObservableValue<Value>>();
};

}  // namespace view
