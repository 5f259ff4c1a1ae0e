/*
 * Fills places in a settings panel with buttons and switches. Each factory looks up the service
 * behind its toggle and passes caption, pictures and action to `showButton` or `showSwitch`; where
 * a single toggle has nothing to offer, it asks the panel for an empty place instead. A button
 * just runs a command, while a switch stays tied to a trigger whose value picks one of two
 * pictures. The caller gets one handle back, even where several things stand behind it.
 */
#include "view/windows/settings/toggle_factories.h"

#include <map>

#include "model/displayImage/image_proxy.h"
#include "model/displayImage/just_image.h"
#include "model/feedback/feedback.h"
#include "model/followUs/follow_us.h"
#include "model/localNotify/local_notify.h"
#include "model/rateApplication/rate_application.h"
#include "model/sound/sound_system.h"
#include "model/text/locale.h"
#include "model/text/text_storage.h"
#include "utils/trigger_handler.h"
#include "view/windows/language/language_choose_window.h"

namespace view {

using namespace model::displayImage;

Ref<IImage> ToggleFactory::image(const char* name) const {
    return make<JustImage>(injector_.get<model::IGameAssets>(), name);
}

Ref<model::text::ITextItem> ToggleFactory::text(const char* caption) const {
    return injector_.get<model::text::ITextStorage>()->getText("text",
                                                               {"window_settings", caption});
}

Ref<ISuspended> ToggleFactory::showButton(ISettingsToggleDisplay& place, const char* caption,
                                          const char* picture,
                                          std::function<void()> command) const {
    return place.display(image(picture), text(caption), std::move(command));
}

// A press doesn't touch the picture: it only passes the opposite of the present value to `set`, so
// `false` while `enabled` is true. The picture changes when the trigger does, and if `set` has no
// effect the switch goes on showing the real state.
Ref<ISuspended> ToggleFactory::showSwitch(ISettingsToggleDisplay& place, const Look& look,
                                          const Ref<ITrigger>& enabled,
                                          std::function<void(bool)> set) const {
    const Ref<IImage> on = image(look.on), off = image(look.off);
    const auto shown = make<ImageProxy>();
    // Captures by value, because the handler is still called after this method has returned and
    // needs the proxy and both pictures then.
    const auto follower =
        make<TriggerHandler>(enabled, [=](bool is) { shown->setImage(is ? on : off); });
    // The value is read at the press, not here, so a trigger changed from elsewhere in the
    // meantime is still turned the right way.
    const Ref<ISuspended> toggle =
        place.display(shown, text(look.caption), [enabled, set] { set(!enabled->triggerValue()); });
    // With both at hand the button is never empty between them.
    return make<SuspendedCollection>(toggle, on->preload(&place), off->preload(&place),
                                     follower->keepValueOnRelease());
}

// ---- The kinds.

Ref<ISuspended> LanguageToggleViewFactory::display(ISettingsToggleDisplay& place) {
    // A choice needs two languages: with one the place stays empty, with two the button appears.
    if (service<model::text::ILocale>()->languages().size() < 2) return place.displayEmpty();
    return showButton(place, "language_button", "ui_dw_button_lang_small.png",
                      [window = service<ILanguageChooseWindow>()] { window->display(); });
}

Ref<ISuspended> FeedbackButtonFactory::display(ISettingsToggleDisplay& place) {
    const auto feedback = service<model::feedback::IFeedbackFacade>();
    // The null check has to come first, as the second question is put to the service itself.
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
    return showSwitch(place, look, reminders->enabled(),
                      [reminders](bool on) { reminders->setEnabled(on); });
}

Ref<ISuspended> ToggleFactoryFromSoundSystem::display(ISettingsToggleDisplay& place) {
    using namespace model::sound;
    // Keyed by the address of the group constant. The lookup with `at` throws for a group without
    // an entry, so a newly toggled group needs its caption and pictures here.
    static const std::map<const SoundGroups*, Look> looks = {
        {SoundGroups::MUSIC,
         {"music_button", "ui_dw_button_music_small.png", "ui_dw_button_musicoff_small.png"}},
        {SoundGroups::AMBIENT,
         {"ambient_button", "ui_dw_button_fx_small.png", "ui_dw_button_fxoff_small.png"}},
        {SoundGroups::FX,
         {"sound_button", "ui_dw_button_sound_small.png", "ui_dw_button_soundoff_small.png"}},
    };
    std::vector<Ref<ISuspended>> toggles;
    // One switch per group, in the order of the sound system. Without groups nothing is displayed,
    // not even an empty place.
    for (const Ref<ISoundGroup>& group : service<ISoundSystem>()->toggledGroups()) {
        toggles.push_back(showSwitch(place, looks.at(group->group()), group->enabled(),
                                     [group](bool on) { group->enabled()->setTriggerValue(on); }));
    }
    return make<SuspendedCollection>(std::move(toggles));
}

}  // namespace view
