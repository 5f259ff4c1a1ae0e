#pragma once

#include "analytics/model/journalMobile/file_cache.h"
#include "services/config/config_environment.h"
#include "services/model/time/time.h"

namespace model::journalAmplitude {

/// The events that wait for the analytics service. Each knows in which run of the game it happened,
/// and as which of that run.
class DeviceAmplitudeEventsStream final : public virtual Object {
public:
    explicit DeviceAmplitudeEventsStream(Inject in);
    void init() override;

    /// `event` says what it is about, `user` what has changed about the player. Null is nothing.
    void applyEvent(const std::string& type, Ref<ValueRecord> event, Ref<ValueRecord> user);
    journalMobile::IFileCache& events() const { return *events_; }

private:
    Ref<time::ITime> clock_;
    Ref<settings::ILocalSettings> settings_;
    Ref<config::ConfigEnvironment> environment_;
    const Ref<journalMobile::IFileCache> events_;
    int run_ = 0;
    int eventsOfRun_ = 0;
};
using IAmplitudeEventsStream = DeviceAmplitudeEventsStream;

}  // namespace model::journalAmplitude
