/*
 * Wraps each event in a record that carries its own context, so one delivered days later still
 * tells when and in which run it happened. init takes the run number from the settings and has to
 * come before the first event, or that one would go out as run 0. The cache that takes the records
 * is the one which events() hands to the sender.
 */
#include "analytics/model/journalAmplitude/amplitude_events_stream.h"

namespace model::journalAmplitude {

DeviceAmplitudeEventsStream::DeviceAmplitudeEventsStream(Inject in)
    : clock_(in),
      settings_(in),
      environment_(in),
      events_(make<journalMobile::FileCache>(
          "amplitudejournal.data", *in.get<assets::PlatformConnectionType>(), in.get<ILogger>())) {}

void DeviceAmplitudeEventsStream::init() {
    run_ = settings_->readIntDef("sessionID", 1);
    // The first start reads 1 and leaves 2 for the next one.
    settings_->writeInt("sessionID", run_ + 1);
}

void DeviceAmplitudeEventsStream::applyEvent(const std::string& type, Ref<ValueRecord> event,
                                             Ref<ValueRecord> user) {
    if (!event) event = make<ValueRecord>();
    if (!user) user = make<ValueRecord>();
    if (eventsOfRun_ == 0) user->set("session_number", run_);
    ++eventsOfRun_;
    events_->push(type, Value::makeRecord({{"event_type", type},
                                           {"event_properties", event},
                                           {"user_properties", user},
                                           {"time", clock_->ms()},
                                           {"session_id", run_},
                                           {"event_id", eventsOfRun_},
                                           {"app_version", environment_->fullVersion()},
                                           {"developer", environment_->developerMode()}})
                            .record());
}

}  // namespace model::journalAmplitude
