#pragma once

#include "analytics/model/journal/journal_mediator.h"
#include "analytics/model/journalAmplitude/amplitude_events_stream.h"
#include "services/config/build_settings.h"
#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/platform/client.h"
#include "services/model/platformAB/ab_test_status.h"

namespace model::gameStatistic {
class JournalStatistics;
}

namespace model::journalAmplitude {

/// Tells the analytics service of sessions, levels and purchases. What changes about the player is
/// no event: it waits on the device and goes along with the next one.
class AmplitudeEventsMediator final : public journal::JournalMediator {
public:
    explicit AmplitudeEventsMediator(Inject in);

protected:
    void onInit() override;
    void onCoinsChanged(const CoinsChange& coins) override;
    void onBankItemProduced(const bank::IBankTransaction& transaction,
                            const ValueRecord* order) override;
    void onLevelup(int last, int current) override;
    void onHealthChanged(int last, int current) override;
    void onUnlimitedHealthChanged(bool unlimited) override;
    void onGameCompleted(const CompletedGame& game) override;

private:
    using Fields = std::vector<ValueRecord::Field>;

    void startJournal();
    void update(const Fields& properties);
    void trace(const std::string& event, Fields properties = {});
    void send();
    std::string batchOf(const journalMobile::JournalItems& events) const;

    Ref<assets::PlatformConnectionType> platform_;
    Ref<dataStorageRemote::IDataConnection> connection_;
    Ref<IAmplitudeEventsStream> stream_;
    Ref<platformAB::IABTestStatus> abStatus_;
    Ref<time::ITime> clock_;
    /// Where the player came from. Only phones know.
    Ref<platform::IUserTrafficSource> source_;
    Ref<gameStatistic::JournalStatistics> statistics_;
    const config::BuildSettings build_;
    bool sending_ = false;
};

/// Only for builds that have the address of the service.
class JournalAmplitudeDevice final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::journalAmplitude
