#include "services/model/dataStorageRemote/license_agreements.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "services/config/config_environment.h"
#include "services/model/platform/fetch.h"

namespace model::dataStorageRemote {
namespace {

constexpr double LOOKUP_MS = 5000;
constexpr std::string_view EUROPEAN_COUNTRIES[] = {
    "AT", "IT", "BE", "LV", "BG", "LT", "HR", "LU", "CY", "MT", "CZ", "NL", "DK", "PL",
    "EE", "PT", "FI", "RO", "FR", "SK", "DE", "SI", "GR", "ES", "HU", "SE", "IE", "GB"};

UserLocation* regionIn(const Value& reply) {
    const std::string country = reply.record() ? reply.record()->get("country").text() : "";
    if (country.empty()) return nullptr;
    if (std::ranges::count(EUROPEAN_COUNTRIES, country) > 0) return UserLocation::EUROPE;
    return country == "US" ? UserLocation::USA : UserLocation::OTHER;
}

}  // namespace

Ref<IAsyncResult> UserLocationRequester::requestUserLocation() {
    const auto result = make<PromiseResult>();
    if (address_.empty()) {
        // Without a service nobody tells the country, and the player may well be in Europe.
        result->complete(UserLocation::EUROPE);
        return result;
    }
    const auto first = make<SafePromise>(result);
    // The request's own time-out never comes while the answer trickles.
    Timers::once(this, LOOKUP_MS, [first] { first->error("time-out"); });
    platform::fetch(address_, {}, LOOKUP_MS)
        ->handle(this, promiseCall(first, [](const Ref<IPromise>& promise, const Value& error,
                                             const Value& reply) {
                     if (!error.isNone()) return promise->error(error);
                     promise->complete(regionIn(parseJson(reply.text())));
                 }));
    return result;
}

Ref<RemoteDataStorageConfigWithLicenseAgreement>
RemoteDataStorageConfigWithLicenseAgreement::registerLicense(Ref<ILicenseWindowProducer> producer) {
    producers_.push_back(std::move(producer));
    return this;
}

void RemoteDataStorageConfigWithLicenseAgreement::configure() {
    context_->addConfigHandler<config::ConfigEnvironment>([this](config::ConfigEnvironment& env) {
        Injector& injector = context_->injector();
        const bool isAnalysed = injector.has<config::BuildSettings>() &&
                                !injector.value<config::BuildSettings>().analyticsServer.empty();
        if (env.servicesRoot().empty() && !isAnalysed) return;
        injector.map<IUserLocationRequester>().toSingleton();
        injector.map<ILicenseAgreements>().toValue(this);
    });
}

Ref<ILicenseWindowProducer> RemoteDataStorageConfigWithLicenseAgreement::getLicenseAgreement(
    UserLocation* region) const {
    for (const auto& each : producers_) {
        if (each->targetLocation() == region) return each;
    }
    return nullptr;
}

}  // namespace model::dataStorageRemote
