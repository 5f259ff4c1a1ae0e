#include "editor/view/match3Editor/core/theme.h"

#include "platform/controls/input_field.h"
#include "platform/controls/list.h"
#include "platform/controls/toggle.h"
#include "platform/display/stage.h"

namespace view::match3Editor {

void Theme::init() {
    ControlStyle::current() = {.font = "basic_ui",
                               .fontSize = 32,
                               .textColor = 0x5A3F28,
                               .paperColor = 0xFFFDF5,
                               .boxColor = 0xF1E0BC,
                               .chosenColor = 0xFFD262,
                               .borderColor = 0xB58A55,
                               .rowHeight = 64};
    stage_.objectAdded.add(this, [this](DisplayObject& object) { dress(object); });
}

void Theme::dress(DisplayObject& object) const {
    auto* control = dynamic_cast<LayoutGroup*>(&object);
    if (!control) return;
    // What a layout has given a skin of its own keeps it.
    const DisplayObject* own = control->backgroundSkin();
    if (own && !dynamic_cast<const Quad*>(own)) return;

    if (dynamic_cast<InputField*>(control) || dynamic_cast<List*>(control)) {
        control->setBackgroundSkin(skin("field"));
        control->setDisabledSkin(skin("disabled"));
    } else if (own && dynamic_cast<TextureButton*>(control) && !dynamic_cast<Toggle*>(control)) {
        const bool confirms = control->name() == "#button_confirm";
        control->setBackgroundSkin(skin(confirms ? "button_confirm" : "button"));
        control->setDisabledSkin(skin("disabled"));
    }
}

Ref<DisplayObject> Theme::skin(const std::string& name) const {
    return make<SlicedImage>(pictures_->getTexture("match3_editor_" + name),
                             Rectangle{0.4, 0.4, 0.2, 0.2});
}

}  // namespace view::match3Editor
