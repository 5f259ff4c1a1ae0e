/*
 * Sends blenders from the energy gauge to their cells, one every 0.2 seconds, and clears away the
 * items that stand there. The outer animation builds the whole schedule in init: it creates each
 * view, asks the flight how long it will take and times the item's end by that. Each flight
 * borrows its view for the sky container and puts it back into its own layer at the end. The
 * gauge's updates stay suspended until the last blender starts.
 */
#include "board/components/powerups/blender_flights.h"

#include <cmath>

#include "board/components/powerups/blender_view.h"
#include "board/field/game_field_view.h"
#include "board/screen/energy_gauge.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

constexpr double SECONDS_PER_CELL = 0.15;
constexpr double BETWEEN_STARTS = 0.2;
/// So many seconds before a blender lands, the item in its cell begins to go.
constexpr double MAKE_ROOM_TIME = 0.25;
constexpr double PEAK_SCALE = 1.75;

/// A blender flies from the gauge to its cell, in an arc that passes near the player.
class BlenderFlyAnimation final : public ParallelAnimation {
public:
    BlenderFlyAnimation(BlenderView& view, const EnergyMediator& gauge, IAnimationFactory& factory)
        : ParallelAnimation(&factory.clock()),
          view_(&view),
          sky_(gauge.energyFlyAnimationContainer()),
          factory_(factory) {
        const double cell = factory.resourceManager().cellWidth();
        // Half a cell is taken off because a view is placed by its corner: this way the middle of
        // the blender lies on the gauge's point.
        origin_ = getTargetContainerPosition(sky_, {}, gauge.energyDisplayObject()) -
                  Point{cell / 2, cell / 2};
        const Point way = getTargetContainerPosition(sky_, {}, view) - origin_;
        // Worked out before the view is moved, since init needs the length of the flight for its
        // schedule. A way of 6 cells takes 0.9 seconds.
        seconds_ = std::hypot(way.x, way.y) / cell * SECONDS_PER_CELL;
    }

    double seconds() const { return seconds_; }

    void start(Completed onComplete = {}) override {
        completeSignal.addOnce(
            this, [this, layer = view_->parent(), place = Point{view_->x(), view_->y()}] {
                view_->hideShining();
                layer->addChild(view_);
                view_->setPosition(place);
            });
        // The view's own place, expressed in the sky's coordinates, is where the flight has to
        // end.
        const Point target = changeContainer(view_, sky_);
        view_->setPosition(origin_);
        view_->setVisible(true);
        view_->showShining();
        addAnimation(make<HandledCommand>([this] {
            factory_.eventDispatcher().dispatchEvent(GameEventType::FLY,
                                                     GameEventTargetType::BLENDER);
        }));

        DisplayObject* figure = view_->displayObject();
        figure->setScale(EnergyMediator::FULL_SCALE);
        const auto scale = [&](double end) -> Ref<ICommand> {
            return &factory_.getTweenAnimation(figure, seconds_ / 2)->animate(Tween::Scale, end);
        };
        addAnimation(&factory_.getTweenAnimation(view_, seconds_)->animate(Tween::X, target.x));
        // X runs evenly while Y slows down towards the end, and this difference bends the path
        // into an arc.
        addAnimation(&factory_.getTweenAnimation(view_, seconds_, easing::easeOut)
                          ->animate(Tween::Y, target.y));
        addAnimation(factory_.getSerialAnimation({scale(PEAK_SCALE), scale(1)}));
        ParallelAnimation::start(std::move(onComplete));
    }

private:
    Ref<BlenderView> view_;
    Container& sky_;
    IAnimationFactory& factory_;
    Point origin_;
    double seconds_;
};

}  // namespace

FlyEnergyComponentsToGameField::FlyEnergyComponentsToGameField(
    std::span<const Ref<GameComponent>> blenders, IAnimationFactory& factory)
    : ParallelAnimation(&factory.clock()),
      blenders_(blenders.begin(), blenders.end()),
      factory_(factory) {}

void FlyEnergyComponentsToGameField::init() {
    EnergyMediator& gauge = *factory_.injector().get<EnergyMediator>();
    const Ref<ISuspended> freeze = hold(gauge.suspendUpdate(this));
    // One interval below zero, so that the first blender starts at 0 and three of them start at 0,
    // 0.2 and 0.4.
    double delay = -BETWEEN_STARTS;
    for (const Ref<GameComponent>& each : blenders_) {
        delay += BETWEEN_STARTS;
        auto& view = static_cast<BlenderView&>(factory_.board().createComponentView(*each));
        const auto flight = make<BlenderFlyAnimation>(view, gauge, factory_);
        addAnimation(flight, delay);

        GameCellView& cell = factory_.board().getCellView(*each->cell());
        // An empty cell has nothing to clear, but its flight has already been added.
        if (!cell.itemView()) continue;
        addAnimation(factory_.getDestroyAnimation(cell.itemView()->displayObject()),
                     delay + std::max(flight->seconds() - MAKE_ROOM_TIME, 0.0));
        // The cell forgets the item at once, while its picture still has to play its end; the
        // release list keeps hold of the view until then.
        cell.addObjectToRelease(cell.itemView());
        cell.removeItemView();
    }
    // Without blenders the delay is still -0.2, and the lower bound makes the gauge free again at
    // once.
    addAnimation(make<HandledCommand>([freeze] { freeze->release(); }), std::max(delay, 0.0));
}

}  // namespace view::games
