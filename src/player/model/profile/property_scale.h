#pragma once

#include <string>
#include <utility>

#include "player/model/profile/credit.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/enum.h"

namespace model::profile {

class IProfilePropertyScale;
class ProfilePropertyScaleAsset;

/// What time does to a scale.
class PropertyScaleMode final : public Enum<PropertyScaleMode> {
public:
    static Constant SPEND, REST, NONE;
    using Enum::Enum;

    PropertyScaleMode* opposite() const;
    /// Its value after so many minutes, if it had no limits.
    double getNewValue(const IProfilePropertyScale& scale, double units = 1) const;
    /// Whether its value has room to move.
    bool checkTimerCondition(const IProfilePropertyScale& scale) const;
};
inline PropertyScaleMode::Constant PropertyScaleMode::SPEND = define("spend");
inline PropertyScaleMode::Constant PropertyScaleMode::REST = define("rest");
inline PropertyScaleMode::Constant PropertyScaleMode::NONE = define("none");

/// When a scale will reach a value by itself.
class TimeToReachValue final : public virtual Object {
public:
    TimeToReachValue(Ref<IProfilePropertyScale> scale, double target)
        : scale_(std::move(scale)), target_(target) {}

    double reachedValue() const { return target_; }
    /// In milliseconds from now; infinity for never.
    double timeLeft() const;

private:
    const Ref<IProfilePropertyScale> scale_;
    const double target_;
};
using ITimeToReachValue = TimeToReachValue;

/// A number of the player between two limits, which time may move: lives, the level, the pet's
/// needs. It tells of "value". The container gives scales by their names in profile.xml:
///
///     health_(in.named("health"))
class IProfilePropertyScale : public virtual INotifyPropertyChanged {
public:
    virtual const std::string& name() const = 0;
    virtual double min() const = 0;
    virtual double max() const = 0;

    virtual double value() const = 0;
    /// It stays within the limits.
    virtual void setValue(double value) = 0;
    /// Reserves an amount, whether the scale has it or not. The value stays until it is charged,
    /// which happens at the next start if the game ends before it is settled.
    virtual Ref<ICredit> takeCredit(int amount) = 0;

    // ---- Time.

    /// The unit of the rates: a minute.
    static constexpr double UPDATE_INTERVAL = 60'000;

    virtual PropertyScaleMode* mode() const = 0;
    virtual double spendPerUnit() const = 0;
    virtual double restPerUnit() const = 0;
    /// Milliseconds until the next step is due.
    virtual double nextUpdate() const = 0;
    virtual Ref<ITimeToReachValue> timeToReachValue(double target) = 0;

    const PropertyTable* properties() const override;
};

/// Mapped under the name of a scale, it makes that scale in a class of its own.
class IProfilePropertyFactory : public virtual Object {
public:
    virtual Ref<IProfilePropertyScale> produce(const Ref<ProfilePropertyScaleAsset>& asset) = 0;
};

}  // namespace model::profile
