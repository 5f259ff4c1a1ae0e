#pragma once

#include "screens/assets/ui/binding_buttons.h"

namespace view::panelNotifies {

/// The face of an icon at the side of the home screen. It is renamed as it comes to stand for
/// another quest, and says so: the tutorial then looks anew whether it locks the button.
class PanelNotifyButton final : public assets::BindingContainerButton {
public:
    void setName(const std::string& name) override {
        BindingContainerButton::setName(name);
        dispatch(DisplayEvent::Type::Change);
    }
};

}  // namespace view::panelNotifies
