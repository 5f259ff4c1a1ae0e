/*
 * Sets up the services of the Android program. `configure()` runs the shared platform setup early
 * on, then adds billing, social, analytics, notification and feedback parts, some of them fed from
 * the build settings. `mapAssets()` and `mapDevice()` are overrides that supply the pictures and
 * the class of the device, and the first depends on what the second maps. `RunningChapters` tells
 * whether a chapter has a quest in the live list of quests.
 */
#include "phone/config/android_config.h"

#include <algorithm>

#include "analytics/model/feedback/feedback.h"
#include "analytics/model/firebasePushNotifications/push_notifications.h"
#include "analytics/model/journalAmplitude/amplitude_events_mediator.h"
#include "analytics/model/journalFirstSessionTracker/first_session_tracker.h"
#include "analytics/model/journalMobile/mobile_journal_log.h"
#include "analytics/model/localNotify/mobile_notify_manager.h"
#include "analytics/model/rateApplication/rate_application.h"
#include "analytics/model/serviceAppsFlyer/apps_flyer.h"
#include "analytics/model/socialFacebook/facebook_events_log.h"
#include "phone/model/platform/android.h"
#include "platform/system/machine.h"
#include "platform/system/window.h"
#include "screens/model/assets/packed/load_mobile_image_atlases.h"
#include "screens/model/platformSystemKeys/application_back_button_mediator.h"
#include "screens/model/sound/sound_config.h"
#include "screens/view/windows/consent/gdpr_window.h"
#include "screens/view/windows/download/external_resources_confirm_window.h"
#include "screens/view/windows/merge/data_merge_window.h"
#include "services/model/dataStorageOffline/offline_data_controller.h"
#include "services/model/dataStorageRemote/remote_data_storage_config.h"
#include "services/model/platform/device_class.h"
#include "shop/model/serviceZendra/zendra.h"
#include "shop/model/socialMobileBilling/mobile_billing.h"
#include "social/model/followUs/follow_us.h"
#include "social/model/socialFacebook/facebook_connection.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsChapters/chapter.h"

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
using localNotify::MobileLocalNotifyConfig;
using rateApplication::RateApplicationConfig;
using serviceAppsFlyer::AppsFlyerConfig;
using serviceZendra::ZendraConfig;
using socialFacebook::SocialFacebookConfig;
using socialFacebook::SocialFacebookEventLogConfig;
using socialMobileBilling::SocialBillingConfig;
using socialMobileBilling::SocialMobileBillingConfig;

namespace {

/// Follows the quests that run.
class RunningChapters final : public IQuestChapters {
public:
    explicit RunningChapters(Inject in) : quests_(in) {}

    // Gives a new trigger per call, which is true while at least one quest in the list belongs to
    // the chapter. With quests from chapters `a` and `b`, `current("b")` stays true until the last
    // quest of `b` leaves; an empty list gives false.
    Ref<ITrigger> current(const std::string& chapter) override {
        const auto current = make<Trigger>();
        // The trigger is captured as a plain pointer, because a `Ref` inside the listener would
        // keep the trigger alive for as long as the listener stays registered.
        const auto update = [this, chapter, trigger = current.get()] {
            trigger->setTriggerValue(std::ranges::any_of(quests_->quests(), [&](const auto& each) {
                return each->chapter()->id() == chapter;
            }));
        };
        quests_->questsList()->collectionChanged().add(current.get(), update);
        // The signal tells of changes alone, so the first value is worked out by hand. Otherwise a
        // chapter that already runs would go unnoticed until the list next changes.
        update();
        return current;
    }

private:
    Ref<quests::IQuestsList> quests_;
};

}  // namespace

void AndroidConfig::configure() {
    // Mapped ahead of the shared setup, so that the type is already there for whatever that setup
    // configures.
    map<PlatformConnectionType>().toValue(PlatformConnectionType::ANDROID);
    BasePlatformConfig::configure();
    const BuildSettings build = settings();
    Config::configure<sound::SoundAndroidConfig, dataStorageOffline::OfflineDataStorageConfig,
                      SocialBillingConfig, SocialMobileBillingConfig, SocialFacebookConfig,
                      SocialFacebookEventLogConfig, RemoteDataStorageConfigDevice,
                      view::DataMergeConfig, view::GdprConfig>();
    Config::configure<JournalMobileConfig>();
    // A build without an analytics server leaves this part out, while the mobile journal above is
    // configured in either case.
    if (!build.analyticsServer.empty()) Config::configure<JournalAmplitudeDevice>();
    configureWith<AppsFlyerConfig>(build.attributionKey);
    Config::configure<platformSystemKeys::PlatformSystemKeysConfig, MobileLocalNotifyConfig,
                      PackedImagesCacheConfig, RateApplicationConfig>();
    configureWith<FeedbackToURLConfig>(build.makerSite);
    configureWith<FollowUsToUrlConfig>(build.socialPage);
    Config::configure<FirebasePushNotificationsConfig, FirstSessionTrackerConfig>();
    configureWith<ZendraConfig>(build.publisherKitId, build.publisherKitSecret);
    // `IPlatformConnection` is an alias of `AndroidConnection`, so the concrete class is mapped to
    // itself.
    map<IPlatformConnection>().toSingleton();
    map<IApplicationUpdateUrl>().toSingleton<AndroidUpdateUrl>();
}

void AndroidConfig::mapAssets() const {
    Config::configure<view::AssetsFromServerConfig>();
    map<IAssets>().toSingleton<AndroidAssets>();
    map<IQuestChapters>().toSingleton<RunningChapters>();
    map<IAssetTasksFabric>().toSingleton<ServerTasksFactory>();
}

void AndroidConfig::mapDevice() const {
    const auto window = injector().get<Window>();
    // Over the phone's own bars.
    window->setFullScreen(true);
    // Worked out once from screen and memory, and mapped as a finished value. It has to be there
    // by the time `AndroidAssets` is built, whose constructor asks it about graphics memory.
    map<IDeviceClass>().toValue(androidDeviceClass(window->screen(), machine::totalMemory()));
}

}  // namespace config
