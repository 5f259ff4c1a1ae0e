/*
 * Keeps the butterflies of one scene. Once their figures are ready it adds one for each place, up
 * to a limit, and then follows the places as they come and go. It passes new touches on to all of
 * them and tells them when one has landed.
 */
#include "home/model/locationGlider/glider_layers_mediator.h"

#include "utils/trigger/on_triggered.h"

namespace model::locationGlider {

GliderLayersMediator::GliderLayersMediator(Inject in)
    : layers_(in),
      clock_(in),
      application_(in),
      places_(in.injector().create<GliderPlacesCollection>()),
      butterflies_(in.get<displayAnimation::IDisplayAnimationsFactory>()->getCharacterFactory(
          "character_butterfly")) {}

void GliderLayersMediator::init() {
    onTriggered(this, butterflies_->readyStatus(), [this] { populate(); });
    // The butterflies take no touches themselves: what is below them can be tapped.
    application_->on<TouchEvent>(this, [this](TouchEvent& event) {
        const Touch* touch = event.touch(application_.get(), Touch::Phase::Began);
        if (!touch) return;
        // Gliders compare the touch with their own position, so it has to be in their container's
        // space.
        const Point place = touch->location(*layers_->gliderContainer());
        for (const Ref<Glider>& each : gliders_) each->screenTouch(place);
    });
}

void GliderLayersMediator::populate() {
    const Ref<IListView> places = places_->places();
    for (int i = 0; i < places->length(); ++i) add();
    places->itemAdded().add(this, [this] { add(); });
    places->itemRemoved().add(this, [this] { removeNewest(); });
}

void GliderLayersMediator::add() {
    if (gliders_.size() == MOST) return;
    gliders_.push_back(make<Glider>(this, butterflies_->produceWithClock(clock_), clock_));
    layers_->gliderContainer()->addChild(gliders_.back());
}

// Butterflies aren't tied to places, so whichever place has gone, the last one added leaves. It is
// off the list before it is disposed of.
void GliderLayersMediator::removeNewest() {
    if (gliders_.empty()) return;
    const Ref<Glider> last = gliders_.back();
    gliders_.pop_back();
    last->removeFromParent(true);
}

void GliderLayersMediator::landedToTarget(const IGliderTarget& target) {
    for (const Ref<Glider>& each : gliders_) each->landedToTarget(target);
}

// The butterflies hold a plain pointer to this mediator as their world, so they have to go before
// it does, and here also before the places and the figures' factory.
void GliderLayersMediator::onDestroy() {
    while (!gliders_.empty()) removeNewest();
    places_->destroy();
    butterflies_->release();
}

}  // namespace model::locationGlider
