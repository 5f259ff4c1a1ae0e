/*
 * Brings the chest into its corner while decor that it can take is being moved, and acts as the
 * container into which that decor is dropped. The chest shows only for the active part of a move,
 * ducks or rises as the decor leaves or enters it, and a successful drop is passed on as a signal.
 */
#include "home/view/home/home_chest_mediator.h"

#include "utils/trigger/on_triggered.h"

namespace view {

using model::decor::IDecor;
using namespace module::display::movable;

HomeChestMediator::HomeChestMediator(Inject in)
    : view_(in), clock_(in), moves_(in), containers_(in), placed_(in) {}

void HomeChestMediator::init() {
    const ui::home_overlay& overlay = view_->overlayClip();
    corner_ = hold(make<OverlayCorner>(
        clock_, overlay.chestView(),
        make<SlideEffect>(SlideDirection::FROM_BOTTOM_LEFT, easing::easeInOutBack), overlay.chest(),
        Point{-20, 20}));
    moves_->add(this, [this](IMovableHandle& move) { moveBegins(move); });
    containers_->add(this,
                     [this](std::vector<Weak<IMovableContainer>>& all) { all.emplace_back(this); });
}

void HomeChestMediator::moveBegins(IMovableHandle& move) {
    if (!canAcceptMovableObject(move.movableView().movableObject())) return;
    const auto comes = onTriggered(this, move.active(), [this, move = Ref(&move)] {
        if (move->canceled()) return;
        const Ref<ISuspended> shown = corner_->suspend(this);
        corner_->duck();
        // The suspension is captured here, so the chest stays until the move stops being active.
        onTriggered(this, notTrue(move->active()), [shown] { shown->release(); });
    });
    // A move may end before it is active, when the player has only touched the decor: the chest
    // stays away.
    suspendWhileTriggered(move.avaliable(), comes);
}

bool HomeChestMediator::canAcceptMovableObject(Object* object) {
    auto* decor = dynamic_cast<IDecor*>(object);
    return decor && !decor->isVirtual();
}

Rectangle HomeChestMediator::place() const {
    const DisplayObject* chest = view_->overlayClip().chest();
    const double width = chest->width(), height = chest->height();
    // Leaves out a fifth at the left and at the top: a chest of 100 by 100 takes things from 20 to
    // 100 on both axes.
    return {0.2 * width, 0.2 * height, 0.8 * width, 0.8 * height};
}

Point HomeChestMediator::normalizeMovablePosition(Object*, const Point&) {
    // Uses only the size of the area, not its offset: for a chest of 100 by 100 that is 80 / 1.4,
    // about 57, across and 80 / 2.6, about 31, down.
    return {place().width / 1.4, place().height / 2.6};
}

void HomeChestMediator::movaleObjectPlaced(const IMovableResult& result) {
    if (!result.success) return;
    // A full chest says so by itself.
    if (auto* decor = dynamic_cast<IDecor*>(result.data.get())) placed_->call(*decor);
}

}  // namespace view
