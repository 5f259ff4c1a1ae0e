#pragma once

#include "editor/package.h"
#include "screens/view/screen/screen_view.h"
#include "ui/match3_editor_gui.h"

namespace view::match3Editor {

/// The editor's only screen: buttons above, the palette on the left, the board, and under it what
/// lies on the selected cell.
class Match3EditorView final : public IScreenView {
public:
    explicit Match3EditorView(Ref<ui::match3_editor_gui> clip) : clip_(std::move(clip)) {}

    ui::match3_editor_gui& clip() const { return *clip_; }

    std::string screenName() const override { return "editor"; }
    DisplayObject* screenRoot() override { return clip_->clip(); }
    Container* windowsContainer() override { return clip_->windows_container(); }
    ClipBinding* clipBinding() override { return clip_.get(); }
    Button* backButton() override { return clip_->back_button(); }

private:
    const Ref<ui::match3_editor_gui> clip_;
};

}  // namespace view::match3Editor
