#pragma once

#include <vector>

#include "datafiles/model/text/text_item.h"
#include "screens/view/windows/offer_handle.h"

namespace view {

/// Opens the settings, from any screen.
class ISettingsWindow : public virtual Object {
public:
    virtual Ref<IOfferHandle> display() = 0;
};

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

}  // namespace view
