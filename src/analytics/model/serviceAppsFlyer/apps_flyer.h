#pragma once

#include <string>

#include "analytics/model/journal/journal_mediator.h"
#include "platform/system/phone_services.h"
#include "services/config/client_version.h"
#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/platform/client.h"

namespace model::serviceAppsFlyer {

/// What the attribution service has found out about the install.
class UserTrafficSource final : public platform::IUserTrafficSource {
public:
    Ref<ITrigger> ready() const override { return ready_; }
    const std::string& afStatus() const override { return afStatus_; }
    const std::string& mediaSource() const override { return mediaSource_; }

private:
    friend class AppsFlyerMediator;
    void update(const ValueRecord& conversionData);

    std::string afStatus_;
    std::string mediaSource_;
    const Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
};

/// Tells the attribution service of the launch, the player and his purchases, and asks it where he
/// came from.
class AppsFlyerMediator final : public journal::JournalMediator {
public:
    explicit AppsFlyerMediator(Inject in);

protected:
    void onInit() override;
    void onBankItemProduced(const bank::IBankTransaction& transaction,
                            const ValueRecord* order) override;

private:
    void takeConversionData(const std::string& json);

    const std::string developerKey_;
    const std::string applicationId_;
    Ref<InstallAttribution> service_;
    Ref<config::IClientVersion> version_;
    Ref<dataStorageRemote::IDataConnection> connection_;
    Ref<UserTrafficSource> source_;
    Ref<ILogger> logger_;
};

class AppsFlyerConfig final : public IConfig {
public:
    /// The key is a secret of the build.
    explicit AppsFlyerConfig(std::string developerKey, std::string applicationId = {})
        : developerKey_(std::move(developerKey)), applicationId_(std::move(applicationId)) {}
    void inject(Inject in) { context_ = in.get<Context>().get(); }
    void configure() override;

private:
    const std::string developerKey_;
    const std::string applicationId_;
    Context* context_ = nullptr;
};

}  // namespace model::serviceAppsFlyer
