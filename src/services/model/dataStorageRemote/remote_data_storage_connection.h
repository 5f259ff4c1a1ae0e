#pragma once

#include <string>

#include "services/model/dataStorageRemote/data_connection.h"
#include "services/model/dataStorageRemote/license_agreements.h"
#include "services/model/service/error_reports.h"
#include "services/model/service/service.h"
#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"

namespace model::dataStorageRemote {

/// How a patch has ended, and when by the server's clock.
struct PatchResult {
    bool success = false;
    double patchTime = NAN;
};
class NtfBufferPatchCompleted final : public Notice<const PatchResult&> {};

/// The device's account on the game server. The player never sees it: the device makes up a login
/// and a password at its first start. Where an agreement is due, the login waits for it.
///
/// There is one attempt in a run. What fails stays failed until the next start.
class RemoteDataStorageConnection final : public IDataConnection {
public:
    explicit RemoteDataStorageConnection(Inject in);
    void init() override;

    Ref<ITrigger> ready() const override { return usable_; }
    std::string userLogin() const override { return login_; }
    bool isNewUser() const override { return isNewUser_; }

    /// The device has logged in.
    Ref<ITrigger> readyStatus() const { return loggedIn_; }
    /// The login has failed, or a patch for good.
    Ref<ITrigger> errorStatus() const { return failed_; }
    /// The server's time of the last patch that it confirmed; 0 before the first, and when that
    /// time is still to come.
    double lastUpdate() const;
    Ref<service::IServiceResource> tableResource() const { return service_->resource("table"); }
    bool hasAccepted(const std::string& licenseAcceptKey) const;

private:
    void locate();
    void askForConsent(UserLocation* region);
    void logIn();
    std::string secret(const std::string& key);
    void takeResult(const PatchResult& patch);

    Injector& injector_;
    Ref<service::IService> service_;
    Ref<service::ErrorReports> reports_;
    Ref<settings::ILocalSettings> settings_;
    Ref<settings::ILocalSettings> secrets_;
    Ref<ILicenseAgreements> agreements_;
    Ref<NtfBufferPatchCompleted> patchCompleted_;
    /// Made when it is first needed: the developers' panel only shows clocks that come after it.
    Later<time::IServerTime> clock_;
    Ref<ILogger> logger_;

    std::string login_;
    bool isNewUser_ = false;
    const Ref<ReleasebleTrigger> loggedIn_ = make<ReleasebleTrigger>(false);
    const Ref<Trigger> failed_ = make<Trigger>();
    Ref<ITrigger> usable_;
};
using IRemoteDataStorageConnection = RemoteDataStorageConnection;

}  // namespace model::dataStorageRemote
