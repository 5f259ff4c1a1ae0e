#pragma once

#include <string>

#include "services/model/dataStorageRemote/license_agreements.h"

namespace view {

/// Asks players in Europe, once, to agree to how their data is handled. Nothing closes the window
/// but their yes.
class GdprLicenseWindowProducer final : public model::dataStorageRemote::ILicenseWindowProducer {
public:
    static constexpr const char* LICENSE_ACCEPT_KEY = "GDPRAccepted";

    explicit GdprLicenseWindowProducer(std::string policyUrl) : policyUrl_(std::move(policyUrl)) {}

    std::string licenseAcceptKey() const override { return LICENSE_ACCEPT_KEY; }
    model::dataStorageRemote::LicenseAcceptMode acceptMode() const override {
        return model::dataStorageRemote::LicenseAcceptMode::ONCE;
    }
    model::dataStorageRemote::UserLocation* targetLocation() const override {
        return model::dataStorageRemote::UserLocation::EUROPE;
    }
    Ref<IAsyncResult> produceLicenseWindow(Injector& injector) override;

private:
    const std::string policyUrl_;
};

/// Asks for the agreement before the login, and gives it a line in the settings of those who
/// agreed.
class GdprConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view
