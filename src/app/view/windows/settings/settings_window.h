/*
 * Declares the opener of the settings window and the config that maps it and its toggle factories.
 */
#pragma once

#include "platform/core/context.h"
#include "screens/view/windows/settings/settings.h"

namespace view {

/// The settings with the toggles of all modules.
class SettingsWindow final : public ISettingsWindow {
public:
    explicit SettingsWindow(Inject in) : injector_(in.injector()), requestLicense_(in.optional()) {}

    Ref<IOfferHandle> display() override;

private:
    Injector& injector_;
    // Null when nothing maps it; display() then asks for no lines.
    Ref<NtfRequestSettingsLicense> requestLicense_;
};

class DisplaySettingsWindowConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view
