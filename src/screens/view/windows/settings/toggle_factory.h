#pragma once

#include <string>

#include "platform/core/injector.h"
#include "screens/view/windows/settings/settings_toggle.h"
#include "utils/trigger/trigger.h"

namespace view {

/// What the game's toggles share: loose pictures, and captions of the settings window. Each asks
/// for the service behind it when it is shown, and shows nothing where there is none.
class ToggleFactory : public ISettingsToggleFactory {
public:
    explicit ToggleFactory(Inject in) : injector_(in.injector()) {}

protected:
    /// Null when this build has none.
    template <class Service>
    Ref<Service> service() const {
        return injector_.has<Service>() ? injector_.get<Service>() : nullptr;
    }

    Ref<ISuspended> showButton(ISettingsToggleDisplay& place, const char* caption,
                               const char* picture, std::function<void()> command) const;

    struct Look {
        const char* caption;
        const char* on;
        const char* off;
    };
    /// Shows a toggle whose picture follows `enabled`; a click asks for the opposite.
    Ref<ISuspended> showSwitch(ISettingsToggleDisplay& place, const Look& look,
                               const Ref<ITrigger>& enabled, std::function<void(bool)> set) const;

private:
    Ref<model::displayImage::IImage> image(const char* name) const;
    Ref<model::text::ITextItem> text(const char* caption) const;

    Injector& injector_;
};

/// Music, the sounds of nature, and effects.
class ToggleFactoryFromSoundSystem final : public ToggleFactory {
public:
    using ToggleFactory::ToggleFactory;
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;
};

}  // namespace view
