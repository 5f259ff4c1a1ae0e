#pragma once

#include "home/model/location/location_assets.h"
#include "platform/core/context.h"
#include "platform/core/observable.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/request/request.h"

namespace model::location {

/// What gives a place power: a piece of decor that stands in it.
class ILocationPowerSource : public virtual Object {
public:
    virtual const Ref<LocationAsset>& powerSourceLocation() const = 0;
    virtual double power() const = 0;
};

/// Asks how much power is there already.
class PowerSourcesRequest final : public Request {
public:
    explicit PowerSourcesRequest(Ref<LocationAsset> location) : location_(std::move(location)) {}

    /// Null asks for all places.
    const Ref<LocationAsset>& location() const { return location_; }
    /// Each source adds its power. Only whole power counts.
    void appendPower(double value) { power_ = static_cast<int>(power_ + value); }
    int power() const { return power_; }

private:
    const Ref<LocationAsset> location_;
    int power_ = 0;
};
using IPowerSourcesRequest = PowerSourcesRequest;

class NtfRequestPowerSourcesForLocation final : public Notice<IPowerSourcesRequest&> {};
class NtfLocationPowerSourceAdded final : public Notice<const ILocationPowerSource&> {};
class NtfLocationPowerSourceRemoved final : public Notice<const ILocationPowerSource&> {};

/// A sum of power that follows its sources.
class PowerCounter : public ObservableObject {
public:
    /// Without a place it counts them all.
    PowerCounter(Inject in, Ref<LocationAsset> location);
    void init() override;

protected:
    double sum() const { return sum_; }
    void setSum(double sum);
    /// It has changed from `before`.
    virtual void sumChanged(double before) = 0;
    ILogger& logger() const { return *logger_; }

private:
    const Ref<LocationAsset> location_;
    Ref<ILogger> logger_;
    Ref<NtfRequestPowerSourcesForLocation> request_;
    Ref<NtfLocationPowerSourceAdded> added_;
    Ref<NtfLocationPowerSourceRemoved> removed_;
    double sum_ = 0;
};

/// The power of the decor in one place. Tells of "power".
class LocationPower final : public PowerCounter {
public:
    LocationPower(Inject in, const Ref<LocationAsset>& location)
        : PowerCounter(in, location), name_(location->name()) {}

    double power() const { return sum(); }
    const PropertyTable* properties() const override;

private:
    void sumChanged(double before) override;

    const std::string name_;
};
using ILocationPower = LocationPower;

/// The power of all places, which opens the next one. Tells of "totalPower".
class TotalLocationsPower final : public PowerCounter {
public:
    explicit TotalLocationsPower(Inject in);
    void init() override;

    double totalPower() const { return sum(); }
    /// The same, for bars and numbers: how much it is, how much the whole planet needs, and the
    /// share of that, which may be more than 1.
    ObservableValue<double>& power() { return *power_; }
    ObservableValue<double>& powerMax() { return *powerMax_; }
    ObservableValue<double>& barProgress() { return *barProgress_; }

    /// Takes some away until the handle is released: what still flies to the gauge.
    Ref<ISuspended> suspendValue(double power);

    const PropertyTable* properties() const override;

private:
    void sumChanged(double before) override;

    const Ref<PlanetsAssetsList> planets_;
    const Ref<ObservableValue<double>> power_ = make<ObservableValue<double>>();
    const Ref<ObservableValue<double>> powerMax_ = make<ObservableValue<double>>();
    const Ref<ObservableValue<double>> barProgress_ = make<ObservableValue<double>>();
};
using ITotalLocationsPower = TotalLocationsPower;

}  // namespace model::location
