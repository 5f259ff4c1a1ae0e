#pragma once

#include "editor/package.h"
#include "platform/controls/button.h"
#include "screens/view/windows/window_roles.h"

namespace view::match3Editor {

/// A window of the editor, of the compiled layout `Clip`. Its "#button_close" and the back key
/// close it; a click beside it doesn't, as that would throw away what was entered.
template <class Clip>
class ToolWindow : public LayoutWindow, public IWindowWithTouchOut {
public:
    explicit ToolWindow(const Ref<Clip>& clip) : LayoutWindow(clip), clip_(clip) {}
    void init() override {
        clip_->button_close()->clicked.add(this, CloseWindowWith(*this, WindowResult::CLOSE));
    }

    Clip& clip() const { return *clip_; }
    void touchOutOfWindow() override {}

private:
    const Ref<Clip> clip_;
};

}  // namespace view::match3Editor
