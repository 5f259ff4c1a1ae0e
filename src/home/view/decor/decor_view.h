#pragma once

#include "home/model/decor/decor.h"
#include "home/model/locationGlider/glider_places.h"
#include "platform/display/touch_handle.h"
#include "screens/model/tutorial/tutorial_view.h"
#include "screens/module/display/movable/movable.h"
#include "utils/comparison/z_ordering.h"

namespace view::decor {

using model::decor::IDecor;
using model::locationGlider::IGliderPlace;
using model::locationGlider::IGliderTarget;

/// A piece of decor in the scene. It stands where its decor says, and takes it along when the
/// player moves it. Its origin is the point on the ground.
class DecorView final : public Container,
                        public module::display::movable::IMovableView,
                        public model::tutorial::ITutorialView,
                        public IGliderPlace,
                        public ZOrdering {
public:
    /// `isNew` when the player is to see it arrive.
    DecorView(Ref<IDecor> decor, bool isNew) : decor_(std::move(decor)), isNew_(isNew) {}
    void init() override;

    IDecor& decor() const { return *decor_; }
    bool isNew() const { return isNew_; }
    /// Its figure is there.
    const Ref<Trigger>& loaded() const { return loaded_; }
    /// It has arrived, and nothing hides it.
    const Ref<Trigger>& viewPlaced() const { return viewPlaced_; }
    /// How far it rises above the ground.
    double rise() const { return -ownBounds().y; }

    void setX(double x) override;
    void setY(double y) override;
    int ZOrder() const override { return decor_->ZOrder(); }

    // ---- Moved by the player.

    DisplayObject* movableDisplayObject() override { return this; }
    Object* movableObject() override { return decor_.get(); }
    bool canStartMove() override;
    std::optional<Polygon> movableBorder() override;
    /// Held while anything is moved.
    ISuspendable& movedSuspender() { return *moved_; }

    // ---- For lessons: a locked one can't be moved.

    const std::string& name() const override { return Container::name(); }
    Ref<ISuspended> lockByTutorial() override { return locked_->suspend(this); }
    Ref<ITrigger> isLockedByTutorial() const override { return locked_; }
    DisplayObject* tutorialDisplayObject() override { return this; }

    // ---- For butterflies.

    DisplayObject* gliderPlaceView() override { return this; }
    std::vector<Ref<IGliderTarget>> gliderPlacePoints() override { return gliderPoints_; }
    void registerGliderPoint(const Ref<IGliderTarget>& point) { gliderPoints_.push_back(point); }
    bool isAvaliableToInteract() const { return !disposed() && moved_->triggerValue(); }

private:
    const Ref<IDecor> decor_;
    const bool isNew_;
    const Ref<Trigger> loaded_ = make<Trigger>();
    const Ref<Trigger> viewPlaced_ = make<Trigger>();
    const Ref<SuspendedTrigger> locked_ = make<SuspendedTrigger>(true);
    const Ref<SuspendedTrigger> moved_ = make<SuspendedTrigger>();
    std::vector<Ref<IGliderTarget>> gliderPoints_;
};

/// Binds the mediators of decor and of the scenes in which it stands.
class DecorViewConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view::decor
