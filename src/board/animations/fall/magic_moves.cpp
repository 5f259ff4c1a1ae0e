#include "board/animations/fall/magic_moves.h"

#include "board/components/game_component_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

constexpr double COMPRESS_TIME = 0.39;
constexpr double COMPRESS_KOEF = 0.97;
/// How far a landing carries on, and how far up it hops from there.
constexpr double DIP = 12;
constexpr double HOP = 24;

/// In the middle of a portal.
constexpr double TELEPORT_SCALE = 0.1;

std::optional<GameEventTargetType> dropTargetOf(const GameObjectView& view) {
    const auto* object = dynamic_cast<const GameComponentView*>(&view);
    if (!object) return GameEventTargetType::ITEM;
    const GameComponent& component = object->component();
    if (component.specification().reduceLevelOnDestroy) {
        return find<GameEventTargetType>(component.name());
    }
    return find<GameEventTargetType>(idOf(component.params()));
}

}  // namespace

MAGicLeg::MAGicLeg(IAnimationFactory& factory, GameObjectView& view, const Point& to,
                   const MAGicAnimationParametersCalculator& calculator, Role role)
    : factory_(factory), view_(&view), to_(to), calculator_(calculator), role_(role) {}

void MAGicLeg::start() {
    for (const DisplayObject* each : view_->elasticDisplayObjects()) factory_.stopEffect(*each);
    leave();
    if (role_.first && view_->hasOnMoveStartAction()) view_->onMoveStartAction();
}

void MAGicLeg::finish(bool stays) {
    arrive();
    if (stays && view_->hasOnCompleteMoveAction()) view_->onMoveCompleteAction();
}

// ---- Falls and slides.

void MAGicMoveAnimation::leave() {
    if (role_.show) view_->setVisible(true);
    home_ = view_->parent();
    if (!home_) throw Error("What is on no layer can't fall");
    Container& layer = *factory_.layers().top;
    from_ = changeContainer(view_, layer);
    way_ = getTargetContainerPosition(layer, to_, *home_) - from_;
}

void MAGicMoveAnimation::showAt(double time) {
    const double share = calculator_.getDistanceMovement(time) / calculator_.distance;
    view_->setPosition(from_ + way_ * share);
    if (role_.show) view_->setAlpha(share);
}

void MAGicMoveAnimation::arrive() {
    if (home_) home_->addChild(view_);
    view_->setPosition(to_);
    if (role_.show) view_->setAlpha(1);
    if (role_.compress) {
        for (DisplayObject* each : view_->elasticDisplayObjects()) {
            factory_.playEffect(*each, make<CompressAnimation>(factory_, each));
        }
    }
    if (role_.last) {
        factory_.eventDispatcher().dispatchEvent(GameEventType::DROP, dropTargetOf(*view_));
    }
}

// ---- Portals.

void TeleportCommand::showAt(double time) {
    // From -1 at the entry to 1 at the exit.
    const double phase = 2 * time / calculator_.totalTime() - 1;
    if (phase >= 0) view_->setPosition(to_);
    if (DisplayObject* shown = view_->displayObject()) {
        shown->setAlpha(std::abs(phase));
        shown->setScale(std::lerp(TELEPORT_SCALE, 1.0, std::abs(phase)));
    }
}

// ---- Landings.

CompressAnimation::CompressAnimation(IAnimationFactory& factory, Ref<DisplayObject> part)
    : factory_(factory), part_(std::move(part)) {}

void CompressAnimation::execute() {
    restY_ = part_->y();
    factory_.clock().add(this);
}

void CompressAnimation::advanceTime(double seconds) {
    time_ += seconds;
    if (time_ >= COMPRESS_TIME) {
        stop();
        complete();
        return;
    }
    // A quarter of the time down, half of it up, a quarter to settle.
    const double quarters = 4 * time_ / COMPRESS_TIME;
    const double low = DIP + factory_.resourceManager().cellHeight() * (1 - COMPRESS_KOEF) / 2;
    double squash = 0;
    double sunk = (low - HOP) * (4 - quarters);
    if (quarters < 1) {
        squash = quarters;
        sunk = low * quarters;
    } else if (quarters < 3) {
        squash = (3 - quarters) / 2;
        sunk = low - HOP * (1 - squash);
    }
    part_->setY(restY_ + sunk);
    part_->setScaleX(std::lerp(1.0, 1 / COMPRESS_KOEF, squash));
    part_->setScaleY(std::lerp(1.0, COMPRESS_KOEF, squash));
}

void CompressAnimation::stop() {
    if (!executing()) return;
    CommandAnimation::stop();
    part_->setY(restY_);
    part_->setScale(1);
    factory_.clock().remove(this);
}

}  // namespace view::games
