/*
 * Joins the two clips of the home screen into one, shows the level resource on its button, and
 * finds the social buttons by the prefix of their names.
 */
#include "home/view/home/home_view.h"

namespace view {
namespace {

const std::string SOCIAL_BUTTON = "#social_button_";

}  // namespace

HomeView::HomeView(Ref<ui::home_gui> gui, Ref<ui::home_overlay> overlay,
                   Ref<model::gameLevels::ILevelsSequence> levels)
    : gui_(std::move(gui)), overlay_(std::move(overlay)), levels_(std::move(levels)) {}

void HomeView::init() {
    // Added as a child, the overlay moves and goes with the screen's root.
    dynamic_cast<Container&>(*gui_->clip()).addChild(Ref(overlay_->clip()));
    hold(levels_->resource()->displayToPanel(*gui_->levelResourceButton(),
                                             *gui_->levelResourceContainer(),
                                             *gui_->levelResourceText()));
}

std::vector<std::string> HomeView::socialNetworkButtonsList() const {
    std::vector<std::string> keys;
    for (const DisplayObject* each : gui_->elements()) {
        const std::string& name = each->name();
        // What follows the prefix is the key: "#social_button_abc" gives "abc", from which
        // getSocialNetworkButton() builds the full name again.
        if (name.starts_with(SOCIAL_BUTTON)) keys.push_back(name.substr(SOCIAL_BUTTON.size()));
    }
    return keys;
}

Button* HomeView::getSocialNetworkButton(const std::string& key) const {
    return gui_->getElement<Button>(SOCIAL_BUTTON + key);
}

}  // namespace view
