#pragma once

#include "home/assets/ui/sector_view.h"
#include "home/model/location/location_notify.h"
#include "home/model/location/location_unlock.h"
#include "home/model/location/location_windows.h"
#include "home/view/travel/notify.h"
#include "level/model/gameLevels/game_levels.h"
#include "screens/controller/show_screen_base.h"
#include "screens/view/application/notify.h"
#include "screens/view/location/location_energy_view.h"
#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/profile/profile_progress_view.h"
#include "screens/view/windows/settings/settings.h"
#include "ui/travel_gui.h"
#include "utils/binding/binding_group.h"

// The map of the planet, on which the player goes from place to place.

namespace view {

class TravelScreenView final : public IScreenView,
                               public IProfileProgressView,
                               public location::ILocationEnergyView,
                               public IFullscreenButton {
public:
    TravelScreenView(Ref<ui::travel_gui> gui, Ref<model::gameLevels::ILevelEnterResource> lives);
    void init() override;

    const ui::travel_gui& gui() const { return *gui_; }

    std::string screenName() const override { return "travel"; }
    DisplayObject* screenRoot() override { return gui_->clip(); }
    Container* windowsContainer() override { return gui_->windows_container(); }
    ClipBinding* clipBinding() override { return gui_.get(); }
    Button* backButton() override { return gui_->back_button(); }
    Button* fullscreenButton() override { return gui_->fullscreen_button(); }

    TopPanels topPanels() const override { return TopPanels::of(*gui_); }
    bool defaultProfileProgressVisible() const override { return true; }
    location::LocationEnergyPanel locationEnergy() const override {
        return location::LocationEnergyPanel::of(*gui_);
    }
    bool energyTouchable() const override { return false; }

private:
    const Ref<ui::travel_gui> gui_;
    const Ref<model::gameLevels::ILevelEnterResource> lives_;
};

/// The planet itself: it sways a little, clouds go round it, and leaves drift by.
class SelectedPlanetView final : public virtual Object, public IAnimatable {
public:
    explicit SelectedPlanetView(Ref<ClipBinding> clip);
    void init() override;

    ClipBinding& clip() const { return *clip_; }
    void advanceTime(double seconds) override;

private:
    const Ref<ClipBinding> clip_;
    DepthContainer* const planet_;
    DepthContainer* const leaves_;
    Container* const clouds_;
    DisplayObject* const light_;
    double phase_;
};

/// What the player can do with a place from afar.
class TravelGuide final : public virtual Object {
public:
    using LocationAsset = model::location::LocationAsset;

    explicit TravelGuide(Inject in)
        : world_(in), locations_(in), unlock_(in), locked_(in), home_(in) {}

    Ref<LocationAsset> location(const std::string& name) const {
        return locations_->getAsset(name);
    }
    Ref<model::location::ILocationStatus> status(const std::string& name) const {
        return world_->getStatus(location(name));
    }
    /// True while it is the first place on the road that isn't open.
    Ref<ITrigger> comesNext(const std::string& name) const;
    /// Goes there, or shows what it takes.
    void travelTo(const std::string& name);
    /// What it takes to get to a place that isn't open.
    void askFor(const std::string& name);

private:
    Ref<model::location::ICurrentLocation> world_;
    Ref<model::location::LocationAssetsList> locations_;
    Ref<model::location::NtfRequestLocationUnlock> unlock_;
    Ref<model::location::ILockedLocationWindow> locked_;
    Ref<NtfRequestHomeScreen> home_;
};

class TravelScreenMediator final : public Mediator {
public:
    explicit TravelScreenMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    void build();
    /// Either a lock or the time that is left stands on a place that isn't open.
    void bindButtons(Button& lock, Button& timer);

    Injector& injector_;
    Ref<TravelScreenView> view_;
    Ref<ISettingsWindow> settings_;
    Ref<NtfRequestHomeScreen> home_;
    Ref<model::location::LocationAssetsList> locations_;
    Ref<model::location::ILocationNotify> news_;
    Ref<model::display::IScreenAssetsGroup> assets_;
    Ref<Clock> clock_;
    const Ref<TravelGuide> guide_;

    const Ref<model::display::ScreenResources> resources_;
    Ref<SelectedPlanetView> planet_;
    const Ref<BindingGroup> bindings_ = make<BindingGroup>();
};

class SectorMediator final : public Mediator {
public:
    explicit SectorMediator(Inject in);
    void init() override;

private:
    Ref<::assets::SectorView> sector_;
    Ref<::assets::ShapesList> shapes_;
    Ref<model::location::ICurrentLocation> world_;
    const Ref<TravelGuide> guide_;
};

class TravelConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view
