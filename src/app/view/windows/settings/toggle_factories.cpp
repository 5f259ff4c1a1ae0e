/*
 * Decides for each button of the settings whether it is shown and what a click on it does. Each
 * display() asks its service, returns place.displayEmpty() when there is nothing to offer, and
 * otherwise passes names, pictures and a command to showButton() or, for the reminders, to
 * showSwitch(). The commands capture the service they use, so they don't need the factory later.
 */
#include "app/view/windows/settings/toggle_factories.h"

#include "analytics/model/feedback/feedback.h"
#include "analytics/model/rateApplication/rate_application.h"
#include "datafiles/model/text/locale.h"
#include "screens/view/windows/language/language_choose_window.h"
#include "services/model/localNotify/local_notify.h"
#include "social/model/followUs/follow_us.h"

namespace view {

Ref<ISuspended> LanguageToggleViewFactory::display(ISettingsToggleDisplay& place) {
    // With a single language there is nothing to choose, so the button needs at least two.
    if (service<model::text::ILocale>()->languages().size() < 2) return place.displayEmpty();
    return showButton(place, "language_button", "ui_dw_button_lang_small.png",
                      [window = service<ILanguageChooseWindow>()] { window->display(); });
}

Ref<ISuspended> FeedbackButtonFactory::display(ISettingsToggleDisplay& place) {
    const auto feedback = service<model::feedback::IFeedbackFacade>();
    // The null check has to come first, as avaliable() is asked of the service itself.
    if (!feedback || !feedback->avaliable()) return place.displayEmpty();
    return showButton(place, "feedback_button", "ui_dw_button_feedback_small.png",
                      [feedback] { feedback->open(); });
}

Ref<ISuspended> RateAsButtonFactory::display(ISettingsToggleDisplay& place) {
    const auto store = service<model::rateApplication::IRateApplicationNavigator>();
    if (!store) return place.displayEmpty();
    return showButton(place, "rate_as_button", "ui_dw_button_rateus_small.png",
                      [store] { store->navigate(); });
}

Ref<ISuspended> FollowUsButtonFactory::display(ISettingsToggleDisplay& place) {
    const auto page = service<model::followUs::IFollowUsTarget>();
    if (!page) return place.displayEmpty();
    return showButton(place, "follow_us_button", "ui_dw_button_followus_small.png",
                      [page] { page->navigate(); });
}

Ref<ISuspended> NotifyButtonFactory::display(ISettingsToggleDisplay& place) {
    const auto reminders = service<model::localNotify::ILocalNotifyFacade>();
    if (!reminders || !reminders->hasPerformers()) return place.displayEmpty();
    const Look look{"notifications_button", "ui_dw_button_notif_small.png",
                    "ui_dw_button_notif_off_small.png"};
    // The switch starts from what enabled() says now, and its callback passes the state it is
    // given on to setEnabled().
    return showSwitch(place, look, reminders->enabled(),
                      [reminders](bool on) { reminders->setEnabled(on); });
}

}  // namespace view
