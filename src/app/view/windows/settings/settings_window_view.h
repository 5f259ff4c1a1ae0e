#pragma once

#include <string>

#include "app/view/windows/settings/settings_window.h"
#include "screens/view/windows/settings/settings_toggle.h"
#include "screens/view/windows/window_roles.h"

class LayoutGroup;

namespace ui {
class window_settings;
}

namespace view {

/// The settings. The first page has the toggles; the second tells of the game and the device, for
/// whoever helps the player, and leads to the legal pages.
class SettingsWindowView final : public LayoutWindow,
                                 public IWindowFromCustomLayout,
                                 public IWindowBesideLessons,
                                 public ISettingsToggleDisplay {
public:
    SettingsWindowView(Inject in, const Ref<ui::window_settings>& layout,
                       Ref<ISettingsToggleFactory> toggles, SettingsLicenseRequest::Lines lines);
    void init() override;

    std::string customLayoutName() const override { return "application"; }
    void destroyWindow() override;

    Ref<ISuspended> display(const Ref<model::displayImage::IImage>& image,
                            const Ref<model::text::ITextItem>& text,
                            std::function<void()> command) override;
    /// A strip for the tools of developers. Players never see it.
    LayoutGroup& develop() const;

protected:
    void onDestroy() override { toggles_->release(); }

private:
    void fillSecondPage();
    void showLogin();
    void link(Button& button, const std::string& address);
    void turnPage();

    Injector& injector_;
    Ref<ui::window_settings> layout_;
    Ref<ISettingsToggleFactory> toggleFactory_;
    SettingsLicenseRequest::Lines lines_;
    Ref<ISuspended> toggles_ = NoSuspended::INSTANCE;
};

}  // namespace view
