/*
 * Declares the mediators that tie a location's view to the model: the power gauge, the map button
 * with its feature, and the particles. Each takes its view and models from the injector, connects
 * them in init() and undoes in onDestroy() what would outlast it. The gauge is also a target for
 * flying items: it hands out the place to fly to and bumps its icon when one arrives. The map
 * button's visibility comes from LocationFeature, which in turn depends on a quest goal.
 */
#pragma once

#include "home/model/location/current_location.h"
#include "home/model/location/location_windows.h"
#include "home/view/home/location/location_view.h"
#include "home/view/location/location_buttons.h"
#include "home/view/travel/notify.h"
#include "platform/display/particles.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/gameNotify/notify_group.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/effects/track_effects.h"
#include "screens/view/location/location_energy_view.h"
#include "services/model/features/directional_feature.h"
#include "services/model/questsGoals/quest_goal.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

namespace view::location {

/// The gauge of power: how near the next place is. Power that was won flies there.
class LocationEnergyProgressMediator final : public Mediator,
                                             public module::display::flyaway::IFlyAwayTarget {
public:
    explicit LocationEnergyProgressMediator(Inject in);
    void init() override;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string& group) override;
    // The group isn't checked here, since the gauge registers itself for a single group.
    // enableOnce() plays the bump one time for an item.
    void flyAwayItemReceived(const std::string&) override { bump_->enableOnce(); }

protected:
    void onDestroy() override;

private:
    using LocationAsset = model::location::LocationAsset;

    // Recomputes target_, the bar's share and the icon from the current location and total power.
    // It can be called at any time, as an unchanged share or goal costs no new animation or icon.
    void update();
    void showBar(double share);
    void goToNextLocation();
    // The direct neighbour of the current location, open or not; null if there is none.
    Ref<LocationAsset> next() const {
        return locations_->getNextLocation(world_->location().get());
    }
    /// The one that power is collected for; null when all the planet is awake.
    Ref<LocationAsset> wanted() const;

    Injector& injector_;
    Ref<ILocationEnergyView> view_;
    // Must stay declared after view_ and before bump_ and share_: members are initialised in the
    // order of declaration, the panel is read from the view, and the other two are built from the
    // panel.
    const LocationEnergyPanel panel_;
    Ref<model::location::ICurrentLocation> world_;
    Ref<model::location::LocationAssetsList> locations_;
    Ref<model::location::ITotalLocationsPower> power_;
    Ref<model::location::IPowerTutorialWindow> tutorialWindow_;
    Ref<Clock> clock_;

    const Ref<FlyAwayTargetDropAnimation> bump_;
    // The power on the right of the label's slash, and the upper end of the bar. It holds 0 until
    // update() has run.
    int target_ = 0;
    /// How full the bar is, or is about to be.
    double share_;
    // The picture of aim_ inside the energy icon, null while there is no goal. It is released
    // before another takes its place.
    Ref<ISuspended> icon_;
    // The goal at the last update(), kept only to notice a change.
    Ref<model::location::LocationAsset> aim_;
};

/// The map can be opened once the story has shown it.
class LocationFeature final : public model::features::DirectionalFeature {
public:
    explicit LocationFeature(Inject in)
        : shown_(in.named("game_location_button").get<model::questsGoals::IQuestGoal>()) {}

private:
    // By default the feature is active once the quest goal injected as "game_location_button" is
    // completed.
    Ref<ITrigger> createDefaultRule() override { return shown_->completed(); }

    Ref<model::questsGoals::IQuestGoal> shown_;
};
using ILocationFeature = LocationFeature;

// Opens the travel window on a click, and shows the button only while the feature is active and
// its badge only while there is news.
class LocationsButtonMediator final : public Mediator {
public:
    explicit LocationsButtonMediator(Inject in)
        : view_(in), travel_(in), feature_(in), news_(in.named("location")) {}
    void init() override;

protected:
    // The feature may have hidden the button. It is shown again here, so that a view that outlives
    // the mediator isn't left without it.
    void onDestroy() override { view_->locationsButton()->setVisible(true); }

private:
    Ref<ILocationsButtonView> view_;
    Ref<NtfRequestTravelWindow> travel_;
    Ref<ILocationFeature> feature_;
    Ref<model::gameNotify::INotifyGroupView> news_;
};

/// What drifts through the air of a place.
class LocationParticlesMediator final : public Mediator {
public:
    explicit LocationParticlesMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    // Runs when the emitter group has finished loading; it may leave particles_ null.
    void show();

    Ref<home::ILocationParticlesView> view_;
    Ref<model::location::ICurrentLocation> world_;
    Ref<model::display::IScreenAssetsGroup> textures_;
    Ref<IActiveClock> clock_;
    Ref<model::IAssets> assets_;
    const Ref<model::AssetsGroup> emitter_;
    // Null until show() succeeds, and for good in a location without particles.
    Ref<ParticleSystem> particles_;
};

}  // namespace view::location
