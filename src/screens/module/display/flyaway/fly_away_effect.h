#pragma once

#include <string>

#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "platform/display/effects.h"
#include "screens/model/sound/sound_system.h"
#include "screens/module/display/flyaway/fly_away_item.h"

namespace module::display::flyaway {

/// The picture of an item in the air.
class FlyAwayEffectView final : public DisplayObjectShadow {
public:
    /// `done` is released when the view has gone, in whatever way.
    FlyAwayEffectView(Ref<IFlyAwayItem> flying, Weak<IFlyAwayTarget> chosen, double delay,
                      Ref<ISuspended> done);
    /// Takes its place, in the item's container or on the stage.
    void init() override;

    /// Whether the item has a picture, and somewhere to fly it.
    static bool canFly(IFlyAwayItem& item);

    void dispose() override;

    const Ref<IFlyAwayItem> item;
    const Weak<IFlyAwayTarget> target;
    const std::string dropTarget;
    /// Seconds until it starts.
    const double timeOffset;

protected:
    void onDestroy() override;

private:
    const Ref<ISuspended> done_;
};

/// Flies a view that has reached the stage. A flight whose screen goes is cut short: its item hears
/// at once that it has arrived, but without a sound, and nowhere.
class FlyAwayEffectMediator final : public Mediator {
public:
    explicit FlyAwayEffectMediator(Inject in) : view_(in), sounds_(in) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    /// The target that was chosen. When there is none, or none any more, it is a stand-in that
    /// takes nothing.
    Ref<IFlyAwayTarget> target() const;

    const Ref<FlyAwayEffectView> view_;
    const Ref<model::sound::ISoundSystem> sounds_;
    Ref<Clock> clock_;
    Ref<DisplayObject> destination_;
    bool started_ = false;
    bool arrived_ = false;
};

}  // namespace module::display::flyaway
