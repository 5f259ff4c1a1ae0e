#include "home/view/home/home_view.h"

#include <algorithm>

namespace view {

void HomeMediator::init() {
    hold(resolution_->handle(this));
    view_->clip().play()->clicked.add(this, [this] { play_->call(nullptr, nullptr); });
    targets_->add(this, [this](module::display::flyaway::IFlyAwayTargetRequest& request) {
        if (request.flyAwayDropTargetGroup() == "inventory") request.register_(this);
    });

    auto* pet = hold(animations_->getCharacterWithClock("character_lim_tiny_wing", clock_));
    Container* place = view_->clip().pet();
    place->addChild(pet->displayObject());
    place->on<TouchEvent>(this, [pet, place](TouchEvent& event) {
        if (event.touch(place, Touch::Phase::Began)) pet->pushAnimationToStack("tap");
    });
    view_->clip().settings()->clicked.add(this, [this] { settings_->display(); });

    const ui::home_screen& clip = view_->clip();
    hold(levels_->mainSequence()->resource()->displayToPanel(
        *clip.levelResourceButton(), *clip.levelResourceContainer(), *clip.levelResourceText()));
}

void HomeMediator::updateResolution(const Resolution& resolution) {
    LayoutGroup& scene = *view_->clip().scene();
    const Rectangle size = scene.ownBounds();
    scene.setScale(std::max(resolution.width / size.width, resolution.height / size.height));
}

}  // namespace view
