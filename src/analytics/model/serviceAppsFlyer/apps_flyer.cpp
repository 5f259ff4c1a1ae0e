#include "analytics/model/serviceAppsFlyer/apps_flyer.h"

#include "analytics/model/journalAmplitude/amplitude_events_stream.h"
#include "platform/core/encoding/json.h"
#include "player/model/profile/profile.h"
#include "screens/view/application/application_view.h"
#include "services/model/service/service.h"
#include "utils/trigger/on_triggered.h"

namespace model::serviceAppsFlyer {
namespace {

constexpr const char* DEVELOPER_KEY = "AppsFlyerConfig_developerKey";
constexpr const char* APPLICATION_ID = "AppsFlyerConfig_appid";

/// Tells the game server where the player came from, once it can be reached and that is known.
class ClientMediator final : public Mediator {
public:
    explicit ClientMediator(Inject in) : service_(in), source_(in) {}
    void init() override {
        onTriggered(this, allTrue(service_->connectionStatus(), source_->ready()), [this] {
            const auto query = service_->resource("client/setMediaSource")->get();
            query->param("mediaSource", source_->mediaSource())->send(nullptr);
        });
    }

private:
    Ref<service::IService> service_;
    Ref<platform::IUserTrafficSource> source_;
};

}  // namespace

void UserTrafficSource::update(const ValueRecord& conversionData) {
    const auto field = [&](const char* name) {
        const Value value = conversionData.get(name);
        return value.isNone() ? std::string() : value.toText();
    };
    afStatus_ = field("af_status");
    mediaSource_ = field("media_source");
    ready_->release();
}

AppsFlyerMediator::AppsFlyerMediator(Inject in)
    : JournalMediator(in),
      developerKey_(in.value<std::string>(DEVELOPER_KEY)),
      applicationId_(in.value<std::string>(APPLICATION_ID)),
      service_(in),
      version_(in),
      connection_(in),
      source_(in),
      logger_(in) {}

void AppsFlyerMediator::onInit() {
    service_->start(developerKey_, applicationId_);
    service_->setDebug(version_->developerMode);
    service_->reportLaunch();
    service_->sendDeepLinkData();
    service_->registerConversionListener();
    service_->registerValidationListener();
    service_->outcome.add(this,
                          [this](InstallAttribution::Outcome outcome, const std::string& data) {
                              if (outcome == InstallAttribution::Outcome::CONVERSION_DATA_LOADED) {
                                  takeConversionData(data);
                              }
                          });
    onTriggered(this, connection_->ready(), [this] {
        service_->setCustomerUserId(connection_->userLogin());
        service_->requestConversionData();
    });
}

/// The source of the player only matters to the analytics service.
void AppsFlyerMediator::takeConversionData(const std::string& json) {
    if (!injector().has<journalAmplitude::IAmplitudeEventsStream>()) return;
    Value data;
    try {
        data = parseJson(json);
    } catch (const DataError& error) {
        logger_->warn("amplitudeInstallDataSended error {0}", {error.message()});
    }
    source_->update(data.record() ? *data.record() : *make<ValueRecord>());
}

void AppsFlyerMediator::onBankItemProduced(const bank::IBankTransaction& transaction,
                                           const ValueRecord*) {
    const bank::IBankProductView& product = *transaction.bankItem;
    service_->reportEvent("af_purchase",
                          toJson(Value::makeRecord({{"af_currency", product.currency()->render()},
                                                    {"af_revenue", priceOf(product)},
                                                    {"af_quantity", 1}})));
}

void AppsFlyerConfig::configure() {
    Injector& injector = context_->injector();
    injector.map<std::string>(DEVELOPER_KEY).toValue(developerKey_);
    injector.map<std::string>(APPLICATION_ID).toValue(applicationId_);
    injector.map<UserTrafficSource>().toSingleton();
    injector.map<platform::IUserTrafficSource>().toMapping<UserTrafficSource>();
    context_->mediators().map<view::IApplicationView, AppsFlyerMediator>();
    context_->mediators().map<profile::IProfileView, ClientMediator>();
}

}  // namespace model::serviceAppsFlyer
