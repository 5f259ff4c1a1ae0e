#pragma once

#include "home/model/location/location_signals.h"
#include "platform/core/context.h"
#include "services/model/timers/timer.h"

namespace model::dataStorage {
class DataStorage;
struct UserLocationRecord;
}  // namespace model::dataStorage

namespace model::location {

/// How far the player is with a place: locked, unlocked and waiting for its time, or opened. No way
/// leads back. A free place opens by itself as soon as it is enabled. Tells of "unlocked" and
/// "opened".
class LocationStatus final : public ObservableObject {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "location_status";

    LocationStatus(Inject in, Ref<LocationAsset> asset);
    void init() override;
    /// Opens it if that is due. Whoever hears of it must be able to ask for this status already.
    void start();

    const Ref<LocationAsset>& asset() const { return asset_; }
    /// True while its rules hold and its goal is reached.
    Ref<ITrigger> enabledStatus() const { return enabledStatus_; }
    Ref<ITrigger> unlockedStatus() const { return unlockedStatus_; }
    Ref<ITrigger> openedStatus() const { return openedStatus_; }
    bool unlocked() const { return unlockedStatus_->triggerValue(); }
    bool opened() const;
    Ref<timers::ITimerView> openTimeout() const { return timer_; }

    // Neither asks for a price. They tell whether there was anything to do.
    bool unlock();
    /// A locked place is unlocked first, and then has its time to wait.
    bool open();

    const PropertyTable* properties() const override;

private:
    Ref<dataStorage::UserLocationRecord> findRow() const;
    void openAfterTimeout();

    const Ref<LocationAsset> asset_;
    Ref<ILogger> logger_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<timers::ITimers> timers_;
    Ref<NtfLocationUnlocked> locationUnlocked_;
    Ref<NtfLocationOpened> locationOpened_;

    Ref<timers::ITimer> timer_;
    Ref<ITrigger> enabledStatus_;
    const Ref<Trigger> unlockedStatus_ = make<Trigger>();
    const Ref<Trigger> openedStatus_ = make<Trigger>();
};
using ILocationStatus = LocationStatus;

}  // namespace model::location
