#pragma once

#include <set>

#include "home/model/locationStats/location_power.h"
#include "home/view/decor/decor_animations.h"
#include "screens/model/display/clounds.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/module/display/flyaway/fly_away.h"

namespace view::decor {

/// Puts all decor of the player's place into its scene, and what comes later, too.
class UserDecorMediator final : public Mediator {
public:
    explicit UserDecorMediator(Inject in);
    void init() override;

private:
    void add(IDecor& decor);
    void choosePlace(IDecor& decor) const;

    Ref<home::UserLocationView> scene_;
    Ref<model::decor::IDecorList> decor_;
    Ref<model::decor::NtfDecorAdded> added_;
    Ref<model::display::IAsyncScreenTasksQueue> tasks_;
    const Ref<PlaceDecorImmediately> placing_;
};

// Every view has these three, in this order.

/// Answers taps. Decor that stands outside of the border is put somewhere within it.
class DecorMediator final : public Mediator {
public:
    explicit DecorMediator(Inject in) : view_(in), moved_(in), sounds_(in) {}
    void init() override;

private:
    void follow(module::display::movable::IMovableHandle& move);

    Ref<DecorView> view_;
    Ref<module::display::movable::NtfMovableBegined> moved_;
    Ref<model::sound::ISoundSystem> sounds_;
    TouchHandle* tap_ = nullptr;
};

/// Lets the power of new decor fly to the gauge, which counts it when it is there.
class NewDecorEffectMediator final : public Mediator {
public:
    explicit NewDecorEffectMediator(Inject in)
        : view_(in), power_(in), textures_(in), flyAway_(in) {}
    void init() override;

private:
    void fly();

    Ref<DecorView> view_;
    Ref<model::location::ITotalLocationsPower> power_;
    Ref<model::display::IScreenAssetsGroup> textures_;
    Ref<module::display::flyaway::IFlyAway> flyAway_;
    ISuspended* heldPower_ = nullptr;
};

/// Shows its figure, and lets it go when the decor is removed. A scene that opens stays behind the
/// clouds until all figures are there, or known to be missing.
class AnimatableDecorMediator final : public Mediator, public model::decor::IDecorDisplay {
public:
    explicit AnimatableDecorMediator(Inject in);
    void init() override;

    DisplayObject* decorDisplayObject() override { return view_.get(); }
    void playState(const std::string& name) override;
    Ref<IAsyncResult> playStateOnce(const std::string& name) override;
    Ref<DisplayPoint> camera() override { return nullptr; }

private:
    void show();

    Ref<DecorView> view_;
    Ref<home::ICurrentLocationView> scene_;
    Ref<model::display::IClounds> clouds_;
    Ref<model::display::IAsyncScreenTasksQueue> tasks_;
    Ref<IScreenWorkingStatus> working_;
    Ref<model::decor::NtfDecorRemoved> removed_;
    Ref<model::sound::ISoundSystem> sounds_;
    Ref<Clock> clock_;
    /// For what mustn't stop midway when the scene is left.
    Ref<Clock> lastingClock_;
    const Ref<RemoveDecor> removal_;

    model::displayAnimation::IDisplayAnimation* figure_ = nullptr;
    std::set<std::string> states_;
    model::decor::IDecorDisplayHandle* playing_ = nullptr;
};

}  // namespace view::decor
