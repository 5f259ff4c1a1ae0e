#include "services/model/dataStorageRemote/remote_data_storage_connection.h"

#include <algorithm>

#include "platform/system/machine.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_listener.h"

namespace model::dataStorageRemote {
namespace {

constexpr const char* LOGIN_KEY = "login";
constexpr const char* PASSWORD_KEY = "password";
constexpr const char* REGION_KEY = "lastUserLocation";
constexpr const char* LAST_UPDATE_KEY = "last_update";

}  // namespace

RemoteDataStorageConnection::RemoteDataStorageConnection(Inject in)
    : injector_(in.injector()),
      service_(in),
      reports_(in),
      settings_(in),
      secrets_(in.named("secure")),
      agreements_(in.optional()),
      patchCompleted_(in),
      clock_(in),
      logger_(in) {}

void RemoteDataStorageConnection::init() {
    usable_ = make<AndTrigger>(loggedIn_, make<NotTrigger>(failed_));
    onTriggered(this, service_->loginSuccess(), [this] { loggedIn_->release(); });
    onTriggered(this, service_->loginError(), [this] { failed_->setTriggerValue(true); });
    patchCompleted_->add(this, [this](const PatchResult& patch) { takeResult(patch); });
    login_ = secrets_->readStringDef(LOGIN_KEY, "");
    if (agreements_) {
        locate();
    } else {
        logIn();
    }
}

void RemoteDataStorageConnection::locate() {
    injector_.get<IUserLocationRequester>()->requestUserLocation()->handle(
        this, [this](const Value&, const Value& found) {
            if (const auto* region = found.object<UserLocation>()) {
                settings_->writeString(REGION_KEY, region->name());
            }
            const auto& regions = UserLocation::getList();
            const auto last = std::ranges::find(regions, settings_->readStringDef(REGION_KEY, ""),
                                                &UserLocation::name);
            UserLocation* region = last == regions.end() ? UserLocation::OTHER : *last;
            settings_->writeString(REGION_KEY, region->name());
            askForConsent(region);
        });
}

void RemoteDataStorageConnection::askForConsent(UserLocation* region) {
    const Ref<ILicenseWindowProducer> license = agreements_->getLicenseAgreement(region);
    if (!license || (license->acceptMode() == LicenseAcceptMode::ONCE &&
                     hasAccepted(license->licenseAcceptKey()))) {
        logIn();
        return;
    }
    license->produceLicenseWindow(injector_)->handle(
        this, [this, license](const Value&, const Value&) {
            secrets_->writeBool(license->licenseAcceptKey(), true);
            logIn();
        });
}

bool RemoteDataStorageConnection::hasAccepted(const std::string& licenseAcceptKey) const {
    return secrets_->readBoolDef(licenseAcceptKey, false);
}

void RemoteDataStorageConnection::logIn() {
    reports_->permit();
    try {
        isNewUser_ = !secrets_->hasKey(LOGIN_KEY);
        login_ = secret(LOGIN_KEY);
        service_->connect(login_, secret(PASSWORD_KEY));
    } catch (const Error& error) {
        // The game goes on with the device's tables.
        logger_->warn("No account: {0}", {error.message()});
        failed_->setTriggerValue(true);
    }
}

std::string RemoteDataStorageConnection::secret(const std::string& key) {
    if (!secrets_->hasKey(key)) secrets_->writeString(key, machine::uniqueId());
    return secrets_->readString(key);
}

double RemoteDataStorageConnection::lastUpdate() const {
    const double last =
        settings_->readFloatDef(LAST_UPDATE_KEY, secrets_->readFloatDef(LAST_UPDATE_KEY, 0));
    // The server's clock may have been ahead. Then nobody knows what has changed since.
    return last > 0 && !(last > clock_->ms()) ? last : 0;
}

void RemoteDataStorageConnection::takeResult(const PatchResult& patch) {
    if (!patch.success) {
        failed_->setTriggerValue(true);
    } else if (patch.patchTime > 0) {
        settings_->writeFloat(LAST_UPDATE_KEY, patch.patchTime);
        secrets_->writeFloat(LAST_UPDATE_KEY, patch.patchTime);
    }
}

}  // namespace model::dataStorageRemote
