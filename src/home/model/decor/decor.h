#pragma once

#include "home/model/location/location_assets.h"
#include "platform/core/context.h"
#include "platform/display/clock.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "screens/model/displayAnimation/display_animation.h"
#include "screens/model/displayImage/image.h"
#include "screens/utils/display/scroll_view.h"
#include "utils/async/async_result.h"
#include "utils/enum.h"
#include "utils/workflow/async_queue.h"

namespace model::decor {

/// How decor leaves the scene.
class RemoveAnimationType final : public Enum<RemoveAnimationType> {
public:
    static Constant NONE, FOCUS, LUM_TRAP, DETONATE;
    using Enum::Enum;
};
inline RemoveAnimationType::Constant RemoveAnimationType::NONE = define("none");
/// The scene scrolls to it first, as it does for the next two.
inline RemoveAnimationType::Constant RemoveAnimationType::FOCUS = define("focus");
/// It plays its state "destroy".
inline RemoveAnimationType::Constant RemoveAnimationType::LUM_TRAP = define("lum_trap");
/// It vanishes in a cloud of dust.
inline RemoveAnimationType::Constant RemoveAnimationType::DETONATE = define("detonate");

/// A piece of decor on the screen, for whoever says what it plays.
class IDecorDisplay : public virtual Object {
public:
    virtual DisplayObject* decorDisplayObject() = 0;
    /// Plays a state over and over. One that the figure doesn't have changes nothing.
    virtual void playState(const std::string& name) = 0;
    /// Plays a state once. The result comes when it has ended; it fails at once when the figure
    /// doesn't have that state.
    virtual Ref<IAsyncResult> playStateOnce(const std::string& name) = 0;
    /// What the camera aims at, or null.
    virtual Ref<DisplayPoint> camera() = 0;
};

/// Decides what a piece of decor plays for as long as it is on the screen.
class IDecorDisplayHandle : public virtual ISuspended {
public:
    /// The player has tapped it.
    virtual void touch() = 0;
};

/// Idles, and answers a tap.
class JustDecorDisplayHandle final : public IDecorDisplayHandle {
public:
    explicit JustDecorDisplayHandle(IDecorDisplay& display) : display_(&display) {}
    void init() override { display_->playState("idle"); }

    void touch() override;
    void release() override { display_ = {}; }

private:
    Weak<IDecorDisplay> display_;
    bool tapped_ = false;
};

/// What decor whose states follow the story needs of the scene.
struct DecorScene {
    Ref<IAsyncQueue> screenTasks;
    Ref<Clock> clock;
    Ref<IScrollView> worldScroll;
    Ref<ISuspendable> screenWorkingStatus;
};

/// Something that stands in a location: what the player has bought, what a friend has, what the
/// story has put there, the cauldron. Tells of "x" and "y", the point of the world on which it
/// stands.
class IDecor : public virtual INotifyPropertyChanged {
public:
    virtual std::string name() const = 0;
    /// Null for what is no item.
    virtual Ref<inventory::InventoryItemAsset> inventoryItemAsset() const = 0;
    virtual Ref<location::LocationAsset> locationAsset() const = 0;

    virtual Ref<displayImage::IImage> image() const = 0;
    virtual Ref<displayAnimation::IDisplayAnimation> produceAnimation(const Ref<Clock>& clock) = 0;
    /// Called when the figure is there.
    virtual Ref<IDecorDisplayHandle> displayState(IDecorDisplay& display, const DecorScene&) {
        return make<JustDecorDisplayHandle>(display);
    }

    /// Whether the player may put it elsewhere.
    virtual bool movable() const = 0;
    /// It isn't the player's: it can't be stored, and comes and goes by itself.
    virtual bool isVirtual() const = 0;
    virtual double x() const = 0;
    virtual void setX(double x) = 0;
    virtual double y() const = 0;
    virtual void setY(double y) = 0;
    /// Lower ones are drawn first; equal ones by their `y`.
    virtual int ZOrder() const { return 0; }

    /// What it adds to its location.
    virtual double power() const = 0;
    /// What the pet does when it is new.
    virtual inventory::DecorInventoryReactionType* reaction() const = 0;

    /// The player has tapped it.
    virtual void execute() {}
    /// Takes it out of the world, and out of the player's data.
    virtual void remove() = 0;
    virtual RemoveAnimationType* removeAnimation() const { return RemoveAnimationType::NONE; }
};

/// A piece of decor was put into the current location. It is in the list already.
class NtfDecorAdded final : public Notice<IDecor&> {};
/// It was taken away, and is no longer in the list.
class NtfDecorRemoved final : public Notice<IDecor&> {};
/// What was added has arrived: the player has seen it land.
class NtfDecorViewPlaced final : public Notice<IDecor&> {};

}  // namespace model::decor
