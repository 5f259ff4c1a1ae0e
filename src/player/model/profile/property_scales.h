#pragma once

#include <string>

#include "platform/core/injector.h"
#include "player/model/profile/profile_assets.h"
#include "player/model/profile/property_scale.h"
#include "services/model/settings/typed_settings.h"
#include "utils/context/list_dependency_provider.h"

namespace model::dataStorage {
class DataStorage;
struct UserScaleRecord;
template <class Record>
class KeptRow;
}  // namespace model::dataStorage
namespace model::settings {
class ILocalSettings;
}
namespace model::time {
class ITime;
}

namespace model::profile {

/// A scale that lies in the player's table `UserScale`. It is never outside its limits and never
/// not-a-number, whatever the table or the clock says.
class StoredScale : public IProfilePropertyScale, public ObservableObject {
public:
    void init() override;

    const std::string& name() const override { return asset_->name(); }
    double value() const override { return value_; }
    void setValue(double value) override;

protected:
    StoredScale(Inject in, Ref<ProfilePropertyScaleAsset> asset);

    /// What is made of a value that is found in the table.
    virtual double accept(double stored) const { return clamp(stored); }
    double clamp(double value) const;
    /// Sets a value that time has brought. It needn't be saved now: the next start would find the
    /// same.
    void moveTo(double value);
    void save();

    const Ref<ProfilePropertyScaleAsset> asset_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<time::ITime> clock_;
    /// When time last moved it.
    double lastTimeout_ = 0;

private:
    dataStorage::KeptRow<dataStorage::UserScaleRecord>* row_ = nullptr;
    double value_;
};

/// A scale that time moves, in steps at least a minute apart, and also while the game is closed.
class ProfilePropertyScale : public StoredScale {
public:
    ProfilePropertyScale(Inject in, Ref<ProfilePropertyScaleAsset> asset);
    void init() override;

    double min() const override { return asset_->min; }
    double max() const override { return asset_->max; }
    Ref<ICredit> takeCredit(int amount) override;

    PropertyScaleMode* mode() const override { return mode_ ? mode_ : asset_->defaultMode; }
    double spendPerUnit() const override { return asset_->spendPerUnit; }
    double restPerUnit() const override { return asset_->restPerUnit; }
    double nextUpdate() const override;
    Ref<ITimeToReachValue> timeToReachValue(double target) override;

private:
    void tick();
    /// Applies all the time since the last step.
    void step(const PropertyScaleMode& mode);
    /// The clock was set back: takes away what the last long step gave for time that now lies
    /// ahead.
    void takeBack(const PropertyScaleMode& mode);
    void switchMode(PropertyScaleMode* mode);

    double reserved() const;
    void reserve(double amount);
    void charge(double amount);

    Injector& injector_;
    Ref<settings::ILocalSettings> settings_;
    /// The time for which the last long step has moved the scale, up to its limit.
    const Ref<settings::NumberIO> givenFrom_;
    const Ref<settings::NumberIO> givenUntil_;
    PropertyScaleMode* mode_ = nullptr;
};

/// Gives the scales of the profile by their names.
class PropertysProvider final
    : public ListDependencyProvider<IProfilePropertyScale, Ref<ProfilePropertyScaleAsset>> {
public:
    using ListDependencyProvider::ListDependencyProvider;

private:
    using Asset = Ref<ProfilePropertyScaleAsset>;

    std::string getMappedName(const Asset& asset) const override { return asset->name(); }
    Ref<IProfilePropertyScale> getMappedValue(const Asset& asset) override;
};

}  // namespace model::profile
