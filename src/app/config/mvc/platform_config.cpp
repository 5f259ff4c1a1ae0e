#include "app/config/mvc/platform_config.h"

#include <algorithm>

#include "analytics/model/feedback/feedback.h"
#include "analytics/model/firebasePushNotifications/push_notifications.h"
#include "analytics/model/journal/journal_config.h"
#include "analytics/model/journalAmplitude/amplitude_events_mediator.h"
#include "analytics/model/journalFirstSessionTracker/first_session_tracker.h"
#include "analytics/model/journalMobile/mobile_journal_log.h"
#include "analytics/model/localNotify/desktop_notify_manager.h"
#include "analytics/model/localNotify/mobile_notify_manager.h"
#include "analytics/model/platformUpdate/platform_update.h"
#include "analytics/model/rateApplication/rate_application.h"
#include "analytics/model/serviceAppsFlyer/apps_flyer.h"
#include "analytics/model/socialFacebook/facebook_events_log.h"
#include "app/config/mvc/modules.h"
#include "app/model/display/display_config.h"
#include "app/model/platformAB/ab_test_config.h"
#include "events/model/weeklyEvents/weekly_events_config.h"
#include "platform/system/machine.h"
#include "screens/model/assets/packed/load_mobile_image_atlases.h"
#include "screens/model/platformSystemKeys/application_back_button_mediator.h"
#include "screens/model/sound/sound_config.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/saving_failed_mediator.h"
#include "screens/view/windows/consent/gdpr_window.h"
#include "screens/view/windows/download/external_resources_confirm_window.h"
#include "screens/view/windows/merge/data_merge_window.h"
#include "services/model/assets/device_tasks.h"
#include "services/model/assets/file_cache.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"
#include "services/model/dataStorageRemote/remote_data_storage_config.h"
#include "services/model/platform/application_update_url.h"
#include "services/model/platform/client.h"
#include "services/model/platform/device_class.h"
#include "services/model/platform/intertet_status_mediator.h"
#include "services/model/platform/locale_device.h"
#include "services/model/stats/stats.h"
#include "shop/model/serviceZendra/zendra.h"
#include "shop/model/socialMobileBilling/mobile_billing.h"
#include "social/model/followUs/follow_us.h"
#include "social/model/socialFacebook/facebook_connection.h"
#include "social/model/socialFacebook/neighbours_config.h"

namespace config {

using namespace model;
using namespace model::platform;
using assets::PlatformConnectionType;
using dataStorageRemote::RemoteDataStorageConfigDevice;
using feedback::FeedbackToURLConfig;
using firebasePushNotifications::FirebasePushNotificationsConfig;
using followUs::FollowUsToUrlConfig;
using journalAmplitude::JournalAmplitudeDevice;
using journalFirstSessionTracker::FirstSessionTrackerConfig;
using journalMobile::JournalMobileConfig;
using localNotify::DesktopLocalNotifyConfig;
using localNotify::MobileLocalNotifyConfig;
using rateApplication::RateApplicationConfig;
using serviceAppsFlyer::AppsFlyerConfig;
using serviceZendra::ZendraConfig;
using socialFacebook::SocialFacebookConfig;
using socialFacebook::SocialFacebookEventLogConfig;
using socialMobileBilling::SocialBillingConfig;
using socialMobileBilling::SocialMobileBillingConfig;
using socialMobileBilling::StandInBillingConfig;

void BasePlatformConfig::configure() {
    Config::configure<service::ServiceConfig, time::TimeConfig, stats::StatsConfig>();
    map<text::ILocaleDevice>().toSingleton<LocaleDevice>();
    map<text::ILocale>().toSingleton();
    map<IApplicationLocation>().toSingleton();

    mapAssets();
    map<IFileCache>().toValue(make<FileCache>(File::storage().at("cache")));

    using namespace settings;
    map<ILocalSettings>().toProvider(make<LocalSettingsProvider>(false));
    map<ILocalSettings>("secure").toProvider(make<LocalSettingsProvider>(true));
    map<ILocalSettings>("session").toProvider(make<SessionSettingsProvider>());

    mediator<view::IApplicationView, view::SavingFailedMediator>();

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

void AndroidConfig::configure() {
    map<PlatformConnectionType>().toValue(PlatformConnectionType::ANDROID);
    BasePlatformConfig::configure();
    const BuildSettings build = settings();
    Config::configure<sound::SoundAndroidConfig, AssetsMobileConfig,
                      dataStorageOffline::OfflineDataStorageConfig, SocialBillingConfig,
                      SocialMobileBillingConfig, SocialFacebookConfig, SocialFacebookEventLogConfig,
                      RemoteDataStorageConfigDevice, view::DataMergeConfig, view::GdprConfig>();
    Config::configure<JournalMobileConfig>();
    if (!build.analyticsServer.empty()) Config::configure<JournalAmplitudeDevice>();
    configureWith<AppsFlyerConfig>(build.attributionKey);
    Config::configure<platformSystemKeys::PlatformSystemKeysConfig, MobileLocalNotifyConfig,
                      PackedImagesCacheConfig, RateApplicationConfig>();
    configureWith<FeedbackToURLConfig>(build.makerSite);
    configureWith<FollowUsToUrlConfig>(build.socialPage);
    Config::configure<FirebasePushNotificationsConfig, FirstSessionTrackerConfig>();
    configureWith<ZendraConfig>(build.publisherKitId, build.publisherKitSecret);
    map<IApplicationUpdateUrl>().toSingleton<AndroidUpdateUrl>();
}

void AndroidConfig::mapAssets() const {
    Config::configure<view::AssetsFromServerConfig>();
    map<IAssets>().toSingleton<AndroidAssets>();
    map<IAssetTasksFabric>().toSingleton<ServerTasksFactory>();
}
void AndroidConfig::mapDevice() const {
    const Window::Screen screen = injector().get<Window>()->screen();
    map<IDeviceClass>().toValue(androidDeviceClass(screen, machine::totalMemory()));
}

void DeviceRuntimeConfig::configure() {
    Config::configure<display::DisplayDeviceConfig>();
    map<IApplicationActiveStatus>().toSingleton();
    mediator<view::IApplicationView, IntertetStatusMediator>();
}

void GameConfig::configure() {
    Config::configure<weeklyEvents::WeeklyEventsConfig, journal::JournalConfig>();
}

AndroidAssets::AndroidAssets(Inject in)
    : MobileAssets(in), rich_(in.get<IDeviceClass>()->richGPUMemory()) {}

std::string AndroidAssets::atlasRoot(const std::string& name) const {
    static constexpr std::string_view RICH[] = {"system", "system_interface", "game_atlas_items",
                                                "game_atlas_1"};
    return rich_ && std::ranges::find(RICH, name) != std::end(RICH) ? "images_rgba" : "images_etc1";
}

std::string AndroidAssets::getImagesPostfixOf(const std::string& kind,
                                              const std::string& name) const {
    const bool rich = name == "match3_game_atlas" || name == "bank_atlas";
    return rich_ && rich ? "" : Assets::getImagesPostfixOf(kind, name);
}

}  // namespace config
