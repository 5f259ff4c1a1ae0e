#pragma once

#include "datafiles/model/text/locale.h"
#include "platform/system/machine.h"
#include "services/model/settings/local_settings.h"

namespace model::platform {

/// The player's language as the system knows it, until the player chooses another.
class LocaleDevice final : public text::ILocaleDevice {
public:
    explicit LocaleDevice(Inject in) : settings_(in) {}

    std::vector<std::string> preferredLanguages() const override {
        return machine::preferredLanguages();
    }
    std::string interfaceLocale() const override {
        const std::vector<std::string> languages = machine::preferredLanguages();
        return languages.empty() ? std::string() : languages.front();
    }
    std::optional<std::string> readLanguage() const override {
        if (!settings_->hasKey("language")) return {};
        return settings_->readString("language");
    }
    void writeLanguage(const std::string& name) override {
        settings_->writeString("language", name);
    }

private:
    Ref<settings::ILocalSettings> settings_;
};

}  // namespace model::platform
