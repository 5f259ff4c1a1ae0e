#pragma once

#include "platform/core/object.h"

class Button;
class DisplayObject;
namespace assets {
class ITextField;
class PresentationGroup;
}  // namespace assets

namespace view {

/// The controls in the two upper corners of a screen.
struct TopPanels {
    /// Takes the controls out of a layout that has them under their usual names.
    template <class Layout>
    static TopPanels of(const Layout& layout) {
        return {layout.topLeftPanelPresentation(),
                layout.topLeftPanel(),
                layout.topRightPanelPresentation(),
                layout.topRightPanel(),
                layout.common_coins(),
                layout.common_coins_button(),
                layout.special_coins(),
                layout.append_special_button()};
    }

    assets::PresentationGroup* topLeftPanelPresentation;
    DisplayObject* topLeftPanel;
    assets::PresentationGroup* topRightPanelPresentation;
    DisplayObject* topRightPanel;
    assets::ITextField* commonCoins;
    Button* commonCoinsButton;
    assets::ITextField* specialCoins;
    Button* appendSpecialButton;
};

/// A screen with the player's coins at its top. A window keeps them in sight by naming this class
/// in its flags (`IWindowWithFlags`).
class IProfileProgressView : public virtual Object {
public:
    virtual TopPanels topPanels() const = 0;
    /// Whether they show while no window is open.
    virtual bool defaultProfileProgressVisible() const = 0;
};

}  // namespace view
