/*
 * Prepares the scene of a place for touches and scrolling, and tells others when it opens and
 * closes. The view finds its parts by name in the layout, so those names are a contract with it.
 * Its init() must run before the scrolling or the layer for interior effects is asked for.
 */
#include "home/view/home/location/location_view.h"

#include "home/model/location/location_signals.h"
#include "platform/controls/scroller.h"
#include "screens/assets/ui/paralax_layout.h"

namespace view::home {

BaseLocationView::BaseLocationView(Ref<ClipBinding> scene,
                                   Ref<model::location::LocationAsset> location)
    : scene_(std::move(scene)), location_(std::move(location)) {}

void BaseLocationView::init() {
    interiorEffects_ = make<Container>();
    interiorEffects_->setName("interiorEffects");
    // Added last, so it lies over what the house group already holds.
    houseGroup()->addChild(interiorEffects_);
    chooseWhatTakesTouches();
    setUpScrolling();
}

void BaseLocationView::chooseWhatTakesTouches() const {
    // Scenery takes no touches, so what lies between it can be reached.
    for (const Ref<DisplayObject>& layer : dynamic_cast<Container&>(*scene_->clip()).children()) {
        auto* container = dynamic_cast<Container*>(layer.get());
        if (!container) {
            layer->setTouchable(false);
            continue;
        }
        for (const Ref<DisplayObject>& each : container->children()) {
            // Within a layer only children with a name such as "#rune" stay touchable; a layer
            // that is no container is switched off whole.
            each->setTouchable(each->name().starts_with('#'));
        }
    }
    // Both names begin with "#", so the loop would leave them touchable; these lines must follow
    // it.
    scene_->getElement("#houseImage")->setTouchable(false);
    particlesContainer()->setTouchable(false);
}

void BaseLocationView::setUpScrolling() {
    auto* scroller = dynamic_cast<Scroller*>(scene_->clip());
    scroller->setElastic(false);
    scroller->setWholeUnits(true);
    scroller->setDeceleration(Scroller::FAST_DECELERATION);
    scroller->setLayout(make<assets::ParalaxLayout>());
    scroll_ = make<ScrollView>(scroller);
}

std::vector<ContainerButton*> BaseLocationView::bushes() const {
    std::vector<ContainerButton*> found;
    for (DisplayObject* each : scene_->elements()) {
        auto* button = dynamic_cast<ContainerButton*>(each);
        // A "#bush_" element that isn't a button is left out.
        if (button && each->name().starts_with("#bush_")) found.push_back(button);
    }
    return found;
}

void BaseLocationView::onDestroy() {
    if (scroll_) scroll_->destroy();
}

LocationViewMediator::LocationViewMediator(Inject in) : view_(in), opened_(in), closed_(in) {}

void LocationViewMediator::init() {
    opened_->call(*view_);
}

void LocationViewMediator::onDestroy() {
    closed_->call(*view_);
}

}  // namespace view::home
