#pragma once

#include "editor/package.h"
#include "platform/controls/control_style.h"
#include "platform/controls/layout_builder.h"

class Stage;

namespace view::match3Editor {

/// Dresses the plain controls of tools in the game's colours for as long as it lives: every button
/// without a picture, every input and every list that comes onto the stage.
class Theme final : public virtual Object {
public:
    Theme(Stage& stage, Ref<ILayoutAssets> pictures)
        : stage_(stage), pictures_(std::move(pictures)) {}
    void init() override;

protected:
    void onDestroy() override { ControlStyle::current() = before_; }

private:
    void dress(DisplayObject& object) const;
    Ref<DisplayObject> skin(const std::string& name) const;

    Stage& stage_;
    const Ref<ILayoutAssets> pictures_;
    const ControlStyle before_ = ControlStyle::current();
};

}  // namespace view::match3Editor
