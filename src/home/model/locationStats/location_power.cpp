/*
 * Keeps running sums of decor power, for one location or for all, and publishes their changes.
 * init() asks the existing sources once and then adds or subtracts as sources come and go. Changes
 * pass through setSum(), which calls the subclass's sumChanged() only if the value differs.
 */
#include "home/model/locationStats/location_power.h"

#include "utils/workflow/suspended.h"

namespace model::location {

PowerCounter::PowerCounter(Inject in, Ref<LocationAsset> location)
    : location_(std::move(location)), logger_(in), request_(in), added_(in), removed_(in) {}

void PowerCounter::init() {
    const auto request = make<PowerSourcesRequest>(location_);
    request_->call(*request);
    // Adds the answer instead of assigning it, so that changes counted before the request
    // completes aren't lost.
    request->addCompleteHandler(this, [this, request] { setSum(sum_ + request->power()); });
    const auto follow = [this](auto& signal, double sign) {
        signal.add(this, [this, sign](const ILocationPowerSource& source) {
            if (location_ && source.powerSourceLocation() != location_) return;
            setSum(sum_ + sign * source.power());
        });
    };
    follow(*added_, 1);
    follow(*removed_, -1);
}

void PowerCounter::setSum(double sum) {
    if (sum == sum_) return;
    // The new sum is stored first, because sumChanged() reads it back through sum().
    const double before = std::exchange(sum_, sum);
    sumChanged(before);
}

void LocationPower::sumChanged(double before) {
    logger().info("Значение силы в локации {0} изменено с {1} на {2}", {name_, before, power()});
    notify("power", power());
}

const PropertyTable* LocationPower::properties() const {
    static const PropertyTable table = PropertyTable().add<&LocationPower::power>("power");
    return &table;
}

TotalLocationsPower::TotalLocationsPower(Inject in) : PowerCounter(in, nullptr), planets_(in) {}

void TotalLocationsPower::init() {
    // Must come before the base init(), which may already change the sum and so divide by this
    // maximum.
    powerMax_->setValue(planets_->getAsset(PlanetsAssetsList::HOME)->power);
    PowerCounter::init();
}

void TotalLocationsPower::sumChanged(double before) {
    logger().info("Суммарная сила декора изменена с {0} на {1}", {before, totalPower()});
    notify("totalPower", totalPower());
    barProgress_->setValue(totalPower() / powerMax_->value());
    power_->setValue(totalPower());
}

Ref<ISuspended> TotalLocationsPower::suspendValue(double power) {
    // Release adds to the sum of that moment, so changes in between survive: 100 less 30 is 70, a
    // new source of 20 makes 90, release gives 120.
    setSum(totalPower() - power);
    return make<SuspendedWithCallback>(
        [self = Ref(this), power] { self->setSum(self->totalPower() + power); });
}

const PropertyTable* TotalLocationsPower::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&TotalLocationsPower::totalPower>("totalPower");
    return &table;
}

}  // namespace model::location
