#include "app/config/mvc/platform_config.h"

#include "analytics/model/feedback/feedback.h"
#include "analytics/model/journal/journal_config.h"
#include "analytics/model/journalAmplitude/amplitude_events_mediator.h"
#include "analytics/model/journalFirstSessionTracker/first_session_tracker.h"
#include "analytics/model/journalMobile/mobile_journal_log.h"
#include "analytics/model/localNotify/desktop_notify_manager.h"
#include "analytics/model/platformUpdate/platform_update.h"
#include "analytics/model/rateApplication/rate_application.h"
#include "app/model/display/display_config.h"
#include "app/model/platformAB/ab_test_config.h"
#include "events/model/weeklyEvents/weekly_events_config.h"
#include "rewards/model/offersDiscount/discounts.h"
#include "screens/model/platformSystemKeys/application_back_button_mediator.h"
#include "screens/model/sound/sound_config.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/saving_troubles_mediator.h"
#include "screens/view/windows/consent/gdpr_window.h"
#include "screens/view/windows/merge/data_merge_window.h"
#include "services/model/assets/assets.h"
#include "services/model/assets/device_tasks.h"
#include "services/model/assets/file_cache.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"
#include "services/model/dataStorageRemote/remote_data_storage_config.h"
#include "services/model/logger/console_log.h"
#include "services/model/platform/application_update_url.h"
#include "services/model/platform/client.h"
#include "services/model/platform/device_class.h"
#include "services/model/platform/intertet_status_mediator.h"
#include "services/model/platform/locale_device.h"
#include "services/model/stats/stats.h"
#include "shop/model/socialMobileBilling/mobile_billing.h"
#include "social/model/followUs/follow_us.h"
#include "social/model/socialFacebook/neighbours_config.h"
#include "tutorial/model/tutorial/tutorial_config.h"

namespace config {

using namespace model;
using namespace model::platform;
using assets::PlatformConnectionType;
using dataStorageRemote::RemoteDataStorageConfigDevice;
using feedback::FeedbackToURLConfig;
using followUs::FollowUsToUrlConfig;
using journalAmplitude::JournalAmplitudeDevice;
using journalFirstSessionTracker::FirstSessionTrackerConfig;
using journalMobile::JournalMobileConfig;
using localNotify::DesktopLocalNotifyConfig;
using rateApplication::RateApplicationConfig;
using socialMobileBilling::StandInBillingConfig;

void BasePlatformConfig::configure() {
    Config::configure<service::ServiceConfig, time::TimeConfig, stats::StatsConfig>();
    map<text::ILocaleDevice>().toSingleton<LocaleDevice>();
    map<text::ILocale>().toSingleton();
    map<IApplicationLocation>().toSingleton();

    mapAssets();
    map<IFileCache>().toValue(make<FileCache>(FileCache::userFolder(appDescriptorId())));

    using namespace settings;
    map<ILocalSettings>().toProvider(make<LocalSettingsProvider>(false));
    map<ILocalSettings>("secure").toProvider(make<LocalSettingsProvider>(true));
    map<ILocalSettings>("session").toProvider(make<SessionSettingsProvider>());

    mediator<view::IApplicationView, view::SavingTroublesMediator>();

    mapDevice();
    map<IClientLocation>().toSingleton();
    command<service::NtfServiceXDataRecieved, RecieveClientEnvironment>();
    map<IClientEnvironment>().toSingleton();
    Config::configure<platformUpdate::PlatformUpdateConfig, platformAB::ABTestConfig>();
}

void DesktopConfig::configure() {
    map<PlatformConnectionType>().toValue(PlatformConnectionType::DESKTOP);
    BasePlatformConfig::configure();
    const BuildSettings build = settings();
    Config::configure<logger::ConsoleLogConfig>();
    Config::configure<sound::SoundDesktopConfig, dataStorageOffline::OfflineDataStorageConfig>();
    Config::configure<RemoteDataStorageConfigDevice, view::DataMergeConfig, view::GdprConfig>();
    Config::configure<StandInBillingConfig>();
    Config::configure<platformSystemKeys::PlatformSystemKeysConfig>();
    if (build.gameServer.empty()) Config::configure<socialFacebook::NeighboursConfig>();
    Config::configure<JournalMobileConfig>();
    if (!build.analyticsServer.empty()) Config::configure<JournalAmplitudeDevice>();
    Config::configure<DesktopLocalNotifyConfig>();
    if (!build.storePage.empty()) {
        map<IApplicationUpdateUrl>().toValue(make<WebUpdateUrl>(build.storePage));
        Config::configure<RateApplicationConfig>();
    }
    configureWith<FeedbackToURLConfig>(build.makerSite);
    configureWith<FollowUsToUrlConfig>(build.socialPage);
    Config::configure<FirstSessionTrackerConfig>();
}

void DesktopConfig::mapAssets() const {
    map<IAssets>().toSingleton<DesktopAssets>();
    map<IAssetTasksFabric>().toSingleton<AssetTasksFabricMobileImpl>();
}
void DesktopConfig::mapDevice() const {
    map<IDeviceClass>().toValue(desktopDeviceClass());
}

void DeviceRuntimeConfig::configure() {
    Config::configure<display::DisplayDeviceConfig>();
    map<IApplicationActiveStatus>().toSingleton();
    mediator<view::IApplicationView, IntertetStatusMediator>();
}

void GameConfig::configure() {
    Config::configure<weeklyEvents::WeeklyEventsConfig, journal::JournalConfig,
                      offersDiscount::OffersDiscountConfig, tutorial::TutorialStepsConfig>();
}

}  // namespace config
