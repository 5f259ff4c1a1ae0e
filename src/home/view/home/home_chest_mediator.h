#pragma once

#include <vector>

#include "home/view/home/home_view.h"
#include "home/view/home/overlay_corner.h"
#include "rewards/model/chest/chest.h"
#include "screens/module/display/movable/movable.h"

namespace view {

/// The chest in the lower left corner. It comes while the player moves decor of his, which he can
/// put away in it.
class HomeChestMediator final : public Mediator,
                                public module::display::movable::IMovableContainer {
public:
    explicit HomeChestMediator(Inject in);
    void init() override;

    Container* movableDisplayObject() override { return view_->overlayClip().chestView(); }
    bool movableHitTest(const Point& point) override { return place().contains(point); }
    bool canAcceptMovableObject(Object* object) override;

    void movableObjectAdded(Object*, DisplayObject&) override { corner_->rise(); }
    void movableObjectRemoved(Object*, DisplayObject&) override { corner_->duck(); }
    /// The dragged decor stands in the chest, wherever the finger is.
    Point normalizeMovablePosition(Object*, const Point&) override;
    void movaleObjectPlaced(const module::display::movable::IMovableResult& result) override;

private:
    /// Where it takes things, in the panel.
    Rectangle place() const;
    void moveBegins(module::display::movable::IMovableHandle& move);

    Ref<HomeBaseView> view_;
    Ref<IActiveClock> clock_;
    Ref<module::display::movable::NtfMovableBegined> moves_;
    Ref<module::display::movable::NtfMovableContainerRequest> containers_;
    Ref<model::chest::NtfDecorPlacedIntoChest> placed_;

    OverlayCorner* corner_ = nullptr;
};

}  // namespace view
