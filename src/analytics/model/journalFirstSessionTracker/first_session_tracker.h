/*
 * Reports the active time of a first run as a row of journal entries: one with 0 at the start,
 * then one for each half minute. Each entry holds the total so far, so the highest that arrives is
 * the length of the stay. Two conditions apply: a flag in the settings allows one such run, and
 * the connection must call the user new.
 */
#pragma once

#include "analytics/model/journal/journal_log.h"
#include "platform/core/context.h"
#include "platform/core/time.h"
#include "player/model/profile/profile.h"
#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/platform/application_active_status.h"
#include "services/model/settings/local_settings.h"

namespace model::journalFirstSessionTracker {

/// Tells the server how long a new player stays the first time. The journal has no kind of its own
/// for that: it goes among the errors, as "debug".
class FirstSessionTracker final : public Mediator {
public:
    explicit FirstSessionTracker(Inject in)
        : settings_(in), connection_(in), active_(in), journal_(in) {}

    void init() override {
        constexpr const char* STARTED = "FirstSessionTracker_FirstSessionStarted";
        if (settings_->hasKey(STARTED)) return;
        // Set before anything is told, so a first run that breaks off isn't measured again at the
        // next start.
        settings_->writeBool(STARTED, true);
        tell();
        Timers::every(this, PERIOD, [this] {
            // The state is asked only at the tick: an active one counts as a whole period. Two
            // active ticks with an idle one between them give 60000.
            if (!active_->triggerValue()) return;
            activeMs_ += PERIOD;
            tell();
        });
    }

private:
    static constexpr int PERIOD = 30'000;

    void tell() {
        if (!connection_->isNewUser()) return;
        journal_->log("error", {{"message", "FirstSessionTracker"},
                                {"name", "debug"},
                                {"stack", std::to_string(activeMs_)}});
    }

    Ref<settings::ILocalSettings> settings_;
    Ref<dataStorageRemote::IDataConnection> connection_;
    Ref<platform::IApplicationActiveStatus> active_;
    Ref<journal::IJournalLog> journal_;
    int activeMs_ = 0;
};

class FirstSessionTrackerConfig final : public Config {
public:
    using Config::Config;
    void configure() override { mediator<profile::IProfileView, FirstSessionTracker>(); }
};

}  // namespace model::journalFirstSessionTracker
