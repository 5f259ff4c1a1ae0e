#include "screens/view/windows/settings/toggle_factory.h"

#include <map>

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/image_proxy.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/sound/sound_system.h"
#include "utils/trigger/trigger_handler.h"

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

Ref<ISuspended> ToggleFactory::showSwitch(ISettingsToggleDisplay& place, const Look& look,
                                          const Ref<ITrigger>& enabled,
                                          std::function<void(bool)> set) const {
    const Ref<IImage> on = image(look.on), off = image(look.off);
    const auto shown = make<ImageProxy>();
    const auto follower =
        make<TriggerHandler>(enabled, [=](bool is) { shown->setImage(is ? on : off); });
    const Ref<ISuspended> toggle =
        place.display(shown, text(look.caption), [enabled, set] { set(!enabled->triggerValue()); });
    // Both pictures stay loaded, so that the button is never empty while they change.
    return make<SuspendedCollection>(toggle, on->preload(&place), off->preload(&place),
                                     follower->keepValueOnRelease());
}

Ref<ISuspended> ToggleFactoryFromSoundSystem::display(ISettingsToggleDisplay& place) {
    using namespace model::sound;
    static const std::map<const SoundGroups*, Look> looks = {
        {SoundGroups::MUSIC,
         {"music_button", "ui_dw_button_music_small.png", "ui_dw_button_musicoff_small.png"}},
        {SoundGroups::AMBIENT,
         {"ambient_button", "ui_dw_button_fx_small.png", "ui_dw_button_fxoff_small.png"}},
        {SoundGroups::FX,
         {"sound_button", "ui_dw_button_sound_small.png", "ui_dw_button_soundoff_small.png"}},
    };
    std::vector<Ref<ISuspended>> toggles;
    for (const Ref<ISoundGroup>& group : service<ISoundSystem>()->toggledGroups()) {
        toggles.push_back(showSwitch(place, looks.at(group->group()), group->enabled(),
                                     [group](bool on) { group->enabled()->setTriggerValue(on); }));
    }
    return make<SuspendedCollection>(std::move(toggles));
}

}  // namespace view
