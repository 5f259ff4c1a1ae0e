#pragma once

#include <string>
#include <vector>

#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "rewards/model/dropBush/bush.h"
#include "rewards/view/drop/bushDrop/bush_container_view.h"
#include "rewards/view/drop/bushDrop/bush_notification_view.h"
#include "screens/view/screen/screen_working_status.h"
#include "services/model/time/time.h"

namespace view::drop {

using model::dropBush::IBush;

/// A branch of a bush. Its berries come and go within a second, and a push lets it swing for about
/// two.
class BranchView {
public:
    explicit BranchView(Container& branch) : branch_(branch) {}

    void showBerries(bool shown);
    void push();
    bool swings() const { return range_ > 0; }
    void advanceTime(double seconds);

private:
    void fadeBerries();

    Container& branch_;
    bool berriesShown_ = true;
    double berriesAlpha_ = 0;

    double direction_ = 1;
    double phase_ = 0;
    double speed_ = 0;
    double range_ = 0;
    double decay_ = 0;
};

/// The button of a bush: its berries while it is ready, pictures that say how far it has rested, a
/// lock while it is locked.
class BushView final : public IAnimatable {
public:
    BushView(Ref<IBush> bush, ContainerButton* container);

    const Ref<IBush>& bush() const { return bush_; }
    ContainerButton& container() const { return *container_; }

    /// How far it has rested: 1 is ready.
    void setStatus(double status);
    void setLock(bool locked);

    void pushBranches();
    /// False as soon as the first branch is still.
    bool animated() const;
    Signal<> cameToRest;

    void advanceTime(double seconds) override;

private:
    /// The picture that says how far the bush has rested. The rest is divided into one part more
    /// than there are pictures: in the first part none is shown (-1), then one after the other.
    int pictureOf(double status) const;

    const Ref<IBush> bush_;
    const Ref<ContainerButton> container_;
    std::vector<BranchView> branches_;
    std::vector<Ref<DisplayObject>> restPictures_;
    double status_ = 1;
};

/// Shakes the bush when it is tapped, and then takes what has dropped. One that rests asks whether
/// the player wants to pay for its rest; at a friend's it says how long that lasts.
class BushMediator final : public Mediator {
public:
    explicit BushMediator(Inject in);
    void init() override;

protected:
    /// A bush that leaves the screen while it is shaken still gives its drop.
    void onDestroy() override;

private:
    double status() const;
    void showStatus() { view_->setStatus(status()); }
    void tapped();
    void tellThatItRests();
    void takeDrop();

    Injector& injector_;
    Ref<BushView> view_;
    Ref<Clock> clock_;
    Ref<model::time::ITime> time_;
    Ref<IScreenWorkingStatus> working_;
    Ref<model::dropBush::NtfRequestBushBuyReady> offerReady_;
    Ref<ISuspended> shaking_;
    Ref<BushNotificationView> countdown_;
};

/// Brings the bushes of a scene to life.
class BushContainerMediator final : public Mediator {
public:
    explicit BushContainerMediator(Inject in)
        : injector_(in.injector()),
          scene_(in),
          friends_(in),
          mediators_(in.get<Context>()->mediators()) {}
    void init() override;

protected:
    void onDestroy() override;

private:
    Injector& injector_;
    Ref<IBushContainerView> scene_;
    Ref<model::friends::IFriends> friends_;
    MediatorMap& mediators_;
    std::vector<Ref<BushView>> bushes_;
};

}  // namespace view::drop
