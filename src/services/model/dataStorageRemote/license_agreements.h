#pragma once

#include <string>
#include <vector>

#include "platform/core/context.h"
#include "services/config/build_settings.h"
#include "utils/async/async_result.h"
#include "utils/enum.h"
#include "utils/package.h"

namespace model::dataStorageRemote {

/// Whose rules for personal data apply to the player.
class UserLocation final : public Enum<UserLocation> {
public:
    static Constant OTHER, EUROPE, USA;
    using Enum::Enum;
};
inline UserLocation::Constant UserLocation::OTHER = define("other", 0);
inline UserLocation::Constant UserLocation::EUROPE = define("europe", 1);
inline UserLocation::Constant UserLocation::USA = define("usa", 2);

/// Asks a web service in which country the device's connection begins.
class UserLocationRequester final : public virtual Object {
public:
    explicit UserLocationRequester(Inject in)
        : address_(in.optional().value<config::BuildSettings>().geolocation) {}

    /// Gives a `UserLocation`, or null when nobody names a country. It ends within a few seconds:
    /// the whole start waits for it. Without a service to ask, Europe's rules hold for everybody.
    Ref<IAsyncResult> requestUserLocation();

private:
    const std::string address_;
};
using IUserLocationRequester = UserLocationRequester;

enum class LicenseAcceptMode { ONCE, EVERY_TIME };

/// Something that the players of a region must agree to before the game logs in.
class ILicenseWindowProducer : public virtual Object {
public:
    /// The secure setting that remembers the agreement.
    virtual std::string licenseAcceptKey() const = 0;
    virtual LicenseAcceptMode acceptMode() const = 0;
    virtual UserLocation* targetLocation() const = 0;
    /// Shows its window as soon as windows can be shown. The result comes when it has closed.
    virtual Ref<IAsyncResult> produceLicenseWindow(Injector& injector) = 0;
};

class ILicenseAgreements : public virtual Object {
public:
    /// Null when that region asks for none.
    virtual Ref<ILicenseWindowProducer> getLicenseAgreement(UserLocation* region) const = 0;
};

/// Lets the login wait for the region and its agreement. Alone nothing leaves the machine, so
/// nobody is asked.
class RemoteDataStorageConfigWithLicenseAgreement final : public IConfig,
                                                          public ILicenseAgreements {
public:
    void inject(Inject in) { context_ = in.get<Context>().get(); }
    Ref<RemoteDataStorageConfigWithLicenseAgreement> registerLicense(
        Ref<ILicenseWindowProducer> producer);

    void configure() override;
    Ref<ILicenseWindowProducer> getLicenseAgreement(UserLocation* region) const override;

private:
    Context* context_ = nullptr;
    std::vector<Ref<ILicenseWindowProducer>> producers_;
};

}  // namespace model::dataStorageRemote
