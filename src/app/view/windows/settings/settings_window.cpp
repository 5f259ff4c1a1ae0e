/*
 * Puts the settings window together and offers it to the queue of windows. display() gathers the
 * licence lines and the toggle factories, hands both to a new SettingsWindowView and returns the
 * handle of the offer. DisplaySettingsWindowConfig maps the factories that display() gets from the
 * injector, so a new one of that sort has to be mapped there and added here.
 */
#include "app/view/windows/settings/settings_window.h"

#include "analytics/model/feedback/feedback.h"
#include "analytics/model/localNotify/notify_manager.h"
#include "app/view/windows/settings/settings_window_view.h"
#include "app/view/windows/settings/toggle_factories.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/language/language_choose_window.h"
#include "ui/window_settings.h"

namespace view {

Ref<IOfferHandle> SettingsWindow::display() {
    const auto license = make<SettingsLicenseRequest>();
    // Whoever listens can fill license during the call, so it comes before lines() is read.
    // Without a request to call, the lines stay as they were made.
    if (requestLicense_) requestLicense_->call(*license);

    const auto toggles = make<SettingsToggleFactoryList>();
    toggles->add(injector_.get<LanguageToggleViewFactory>())
        .add(injector_.get<FeedbackButtonFactory>())
        .add(injector_.get<RateAsButtonFactory>())
        .add(injector_.get<FollowUsButtonFactory>())
        .add(injector_.get<NotifyButtonFactory>())
        .add(injector_.create<ToggleFactoryFromSoundSystem>());

    const auto window = injector_.create<SettingsWindowView>(ui::window_settings::create(injector_),
                                                             toggles, license->lines());
    return offer(injector_.get<IApplicationView>()->windowsQueue(), window);
}

void DisplaySettingsWindowConfig::configure() {
    Config::configure<model::localNotify::LocalNotifyConfig, model::feedback::FeedbackConfig>();
    injector().ensure<NtfRequestSettingsLicense>();
    map<LanguageToggleViewFactory>().toSingleton();
    map<FeedbackButtonFactory>().toSingleton();
    map<FollowUsButtonFactory>().toSingleton();
    map<RateAsButtonFactory>().toSingleton();
    map<NotifyButtonFactory>().toSingleton();
    map<ISettingsWindow>().toSingleton<SettingsWindow>();
    map<ILanguageChooseWindow>().toSingleton();
}

}  // namespace view
