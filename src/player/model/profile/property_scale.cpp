/*
 * Works out how a scale moves with time. The mode gives the direction, the rate and whether there
 * is still way to go, and `TimeToReachValue` derives from these how long a target takes.
 */
#include "player/model/profile/property_scale.h"

#include <algorithm>
#include <cmath>

#include "platform/core/properties.h"

namespace model::profile {

PropertyScaleMode* PropertyScaleMode::opposite() const {
    if (this == NONE) return NONE;
    return this == SPEND ? REST : SPEND;
}

double PropertyScaleMode::getNewValue(const IProfilePropertyScale& scale, double units) const {
    if (this == NONE) return scale.value();
    // The result isn't held within the limits here. Spending 2 per unit from 10 gives 4 after 3
    // units.
    return scale.value() + units * (this == SPEND ? -scale.spendPerUnit() : scale.restPerUnit());
}

bool PropertyScaleMode::checkTimerCondition(const IProfilePropertyScale& scale) const {
    if (this == NONE) return false;
    // At the limit that the mode moves towards, there is nothing left to do.
    return this == SPEND ? scale.value() > scale.min() : scale.value() < scale.max();
}

double TimeToReachValue::timeLeft() const {
    const PropertyScaleMode& mode = *scale_->mode();
    if (!mode.checkTimerCondition(*scale_)) return INFINITY;
    const double way = target_ - scale_->value();
    if (way == 0) return scale_->nextUpdate();
    const double step = mode.getNewValue(*scale_) - scale_->value();
    // The first step comes with the next update. Sums of steps are a hair off their round values.
    const double steps = std::ceil(way / step - 1e-6) - 1;
    // A step of 0 makes the quotient infinite, and a target that lies behind the movement makes it
    // negative. Neither is ever reached.
    if (!std::isfinite(steps) || way / step < 0) return INFINITY;
    // For a way of 10 in steps of 2, four full intervals follow the next update.
    return std::max(steps, 0.0) * IProfilePropertyScale::UPDATE_INTERVAL + scale_->nextUpdate();
}

const PropertyTable* IProfilePropertyScale::properties() const {
    using Scale = IProfilePropertyScale;
    static const PropertyTable table = PropertyTable()
                                           .add<&Scale::value, &Scale::setValue>("value")
                                           .add<&Scale::min>("min")
                                           .add<&Scale::max>("max");
    return &table;
}

}  // namespace model::profile
