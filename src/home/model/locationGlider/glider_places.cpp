/*
 * Keeps a live list of the places butterflies can use and picks free points from it. Each place's
 * mediator answers requests and announces its own coming and going. The collection asks once in
 * init() and then follows the two notices, so it can start before or after the places.
 */
#include "home/model/locationGlider/glider_places.h"

#include "home/model/locationGlider/glider_layers_mediator.h"
#include "utils/functional/collections.h"

namespace model::locationGlider {

void GliderPlaceMediator::init() {
    request_->add(this, [this](GliderPlacesRequest& request) { request.register_(place_.get()); });
    added_->call(*place_);
}

void GliderPlacesCollection::init() {
    GliderPlacesRequest present;
    request_->call(present);
    for (const Ref<IGliderPlace>& each : present.places)
        places_->addItemAt(each, places_->length());
    added_->add(this,
                [this](IGliderPlace& place) { places_->addItemAt(&place, places_->length()); });
    removed_->add(this, [this](IGliderPlace& place) {
        // A negative index marks a place that isn't listed; its removal is ignored.
        const int index = places_->getItemIndex(&place);
        if (index >= 0) places_->removeItemAt(index);
    });
}

Ref<IGliderTarget> GliderPlacesCollection::findTarget(const Filter& filter) const {
    // Shuffling places first and points second keeps a place with many points from being favoured
    // over one with few.
    for (const Ref<IGliderPlace>& place : shuffle(places().items())) {
        for (const Ref<IGliderTarget>& point : shuffle(place->gliderPlacePoints())) {
            if (point->isGliderTargetAvaliable() && filter(*point)) return point;
        }
    }
    return nullptr;
}

void LocationGliderConfig::configure() {
    map<NtfRequestGliderPlaces>().toSingleton();
    map<NtfGliderPlaceAdded>().toSingleton();
    map<NtfGliderPlaceRemoved>().toSingleton();
    mediator<IGliderLayers, GliderLayersMediator>();
    mediator<IGliderPlace, GliderPlaceMediator>();
}

}  // namespace model::locationGlider
