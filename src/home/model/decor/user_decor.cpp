#include "home/model/decor/user_decor.h"

#include <cmath>

#include "screens/model/displayAnimation/display_animation_from_image.h"

namespace model::decor {

namespace {

/// Decor stands on whole units. A coordinate that is no number becomes 0; the scene then moves what
/// stands outside of the border.
double wholeUnits(double place) {
    return std::isfinite(place) ? std::floor(place + 0.5) : 0;
}

}  // namespace

Decor::Decor(Inject in, Ref<inventory::DecorInventoryItemAsset> item,
             Ref<dataStorage::UserDecorRecord> row, OnRemove onRemove)
    : item_(std::move(item)),
      row_(std::move(row)),
      location_(in.get<location::LocationAssetsList>()->getAsset(row_->location_id.get())),
      animations_(in),
      logger_(in),
      onRemove_(std::move(onRemove)) {}

void Decor::init() {
    setX(row_->x);
    setY(row_->y);
    row_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value& value) {
            if (hasProperty(property)) notify(property, value);
        });
}

void Decor::setX(double x) {
    row_->x = wholeUnits(x);
}

void Decor::setY(double y) {
    row_->y = wholeUnits(y);
}

Ref<displayAnimation::IDisplayAnimation> Decor::produceAnimation(const Ref<Clock>& clock) {
    if (item_->animatable()) return animations_->getDecor(name(), clock);
    logger_->warn("{0} has no animation", {name()});
    return make<displayAnimation::DisplayAnimationFromImage>(image(), PointByRatio::BOTTOM_CENTER);
}

const PropertyTable* Decor::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&Decor::x, &Decor::setX>("x").add<&Decor::y, &Decor::setY>("y");
    return &table;
}

}  // namespace model::decor
