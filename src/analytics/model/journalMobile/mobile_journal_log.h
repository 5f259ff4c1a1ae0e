#pragma once

#include "analytics/model/journal/journal_log.h"
#include "analytics/model/journalMobile/file_cache.h"
#include "player/model/profile/profile_data.h"
#include "services/config/client_version.h"
#include "services/model/service/error_reports.h"
#include "services/model/service/service.h"

namespace model::journalMobile {

/// Keeps the server's journal on the device and sends it in batches for as long as the player is
/// logged in. A batch that doesn't arrive is sent again. Builds for developers write nothing.
class MobileJournalLog final : public journal::IJournalLog {
public:
    explicit MobileJournalLog(Inject in);
    void init() override;

    /// An error that can't go this way now is sent by itself at once, and may get lost.
    void log(const std::string& target, std::vector<ValueRecord::Field> body) override;

private:
    bool reachesServer() const;
    void report(const Ref<ValueRecord>& error);
    void sendBatch();

    Ref<service::IService> service_;
    Ref<service::ErrorReports> reports_;
    Ref<profile::IProfileData> profile_;
    Ref<config::IClientVersion> version_;
    Ref<assets::PlatformConnectionType> platform_;
    Ref<ILogger> logger_;

    /// Null for developers.
    Ref<IFileCache> records_;
    Ref<Timer> timer_;
    bool sending_ = false;
};

class JournalMobileConfig final : public Config {
public:
    using Config::Config;
    void configure() override { map<journal::IJournalLog>().toSingleton<MobileJournalLog>(); }
};

}  // namespace model::journalMobile
