#pragma once

#include <vector>

#include "model/text/text_item.h"
#include "platform/core/context.h"
#include "view/windows/offer_handle.h"

namespace view {

/// Collects the legal lines for the second page of the settings.
class SettingsLicenseRequest final : public virtual Object {
public:
    using Lines = std::vector<Ref<model::text::ITextItem>>;

    void register_(Ref<model::text::ITextItem> text) { lines_.push_back(std::move(text)); }
    const Lines& lines() const { return lines_; }

private:
    Lines lines_;
};
using ISettingsLicenseRequest = SettingsLicenseRequest;

/// Sent each time that the settings open. Whoever has a line registers it at once.
class NtfRequestSettingsLicense final : public Notice<ISettingsLicenseRequest&> {};

/// Opens the settings, from any screen.
class SettingsWindow final : public virtual Object {
public:
    explicit SettingsWindow(Inject in) : injector_(in.injector()), requestLicense_(in.optional()) {}

    Ref<IOfferHandle> display();

private:
    Injector& injector_;
    Ref<NtfRequestSettingsLicense> requestLicense_;
};
using ISettingsWindow = SettingsWindow;

class DisplaySettingsWindowConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view
