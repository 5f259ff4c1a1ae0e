/*
 * A clover view keeps its clover and its swirl in two turners that the clock drives, and passes
 * its own position, alpha and visibility on to the swirl, which hangs in another container. A turn
 * of the board is built in one go: the cells hand their views on first, and then each clover gets
 * an arc animation that carries those views to the places they already belong to. Clovers that
 * share no view turn together, the others in later groups.
 */
#include "board/components/barriers/clover_view.h"

#include <numbers>
#include <set>

#include "board/animations/animation_factory.h"
#include "board/animations/move_animations.h"
#include "board/field/game_field_view.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

constexpr double TURN_TIME = 0.75;

/// Views go round a clover, upright and above the rest of the board, while it spins faster.
class MoveByCircleArcAnimation final : public CommandAnimation, public IAnimatable {
public:
    // `angle` is in radians, and a positive one turns clockwise on a screen whose y grows
    // downwards.
    MoveByCircleArcAnimation(const std::vector<ViewMove>& moves, CloverView& clover, double angle,
                             IAnimationFactory& factory)
        : clover_(&clover), angle_(angle), factory_(factory) {
        for (const ViewMove& each : moves) riders_.push_back({each});
    }

    void advanceTime(double seconds) override {
        time_ += seconds;
        // The tolerance lets a step that ends a rounding error short of the full time count as the
        // last.
        if (time_ >= TURN_TIME - SAME_MOMENT) return arrive();
        // Worked out from the whole time passed, so rounding errors do not add up over the steps.
        // After 0.375 seconds a quarter turn has reached 45 degrees.
        const double angle = angle_ * time_ / TURN_TIME;
        const double cos = std::cos(angle);
        const double sin = std::sin(angle);
        // Turns an offset about the centre and then adds the centre. At 90 degrees the offset (60,
        // 0) becomes (0, 60): what was on the right is now below. Only positions are set, which
        // keeps the views upright.
        const Matrix turn{cos, sin, -sin, cos, centre_.x, centre_.y};
        for (const Rider& each : riders_) each.move.view->setPosition(turn.apply(each.offset));
    }

private:
    struct Rider {
        ViewMove move;
        // Where the view hung before the ride, and where it returns.
        Container* home = nullptr;
        /// From the centre, at the start.
        Point offset = {};
    };

    void execute() override {
        clover_->onSwirlStart();
        Container& layer = *factory_.layers().top;
        centre_ = getTargetContainerPosition(layer, {}, *clover_);
        for (Rider& each : riders_) {
            // The parent has to be noted before changeContainer() puts the view into the top
            // layer. Centre and offsets are both in the coordinates of that layer.
            each.home = each.move.view->parent();
            each.offset = changeContainer(each.move.view, layer) - centre_;
        }
        factory_.clock().add(this);
    }

    // The views go home to their exact places, which wipes out what rounding is left. complete()
    // comes last, because the next group may carry the same views and takes their parent at that
    // moment for their home.
    void arrive() {
        factory_.clock().remove(this);
        for (const Rider& each : riders_) {
            each.home->addChild(each.move.view);
            each.move.view->setPosition(each.move.to);
        }
        clover_->onSwirlComplete();
        complete();
    }

    std::vector<Rider> riders_;
    Ref<CloverView> clover_;
    double angle_;
    IAnimationFactory& factory_;
    Point centre_;
    double time_ = 0;
};

}  // namespace

void CloverView::createImage(bool centred) {
    // Level 1 gives a square of 3 by 3 cells, level 2 one of 5 by 5.
    const int cells = 2 * currentLevel() + 1;
    swirl_ = resources().getImage("game_m3anim_clover_swirl");
    swirl_->setTouchable(false);
    swirl_->setWidth(cells * resources().cellWidth());
    swirl_->setHeight(cells * resources().cellHeight());
    // Mirrors the picture for the other sense of turning. It comes after the width is set, as it
    // negates the scale that results from that.
    if (!clockwise()) swirl_->setScaleX(-swirl_->scaleX());
    // A view without a factory is a still picture: the swirl becomes its child and the turners
    // stay null, which is why the methods below check for them.
    if (!animationFactory()) {
        addChild(swirl_);
        return TouchableGameComponentView::createImage(centred);
    }
    setImage(resources().getComponentImage(format("clover%s", currentLevel())));
    cloverTurner_ = spin(image());
    addChild(cloverTurner_);
    swirlTurner_ = spin(swirl_);
    animationFactory()->board().underItemsContainer().addChild(swirlTurner_);
    // Sets the slow pace, for which both turners must exist.
    onSwirlComplete();
}

Ref<RotateSprite> CloverView::spin(const Ref<BoardImage>& picture) {
    Ref<RotateSprite> turner = make<RotateSprite>();
    turner->setClockwise(clockwise());
    // A random start keeps clovers from turning in step with each other.
    turner->setRotation(animationFactory()->random().next() * std::numbers::pi / 2);
    turner->setPosition(cellCentre());
    putInto(*turner, picture);
    clock().add(turner);
    return turner;
}

void CloverView::setTurnTimes(double clover, double swirl) {
    cloverTurner_->setRotationTime(clover);
    swirlTurner_->setRotationTime(swirl);
}

void CloverView::setX(double x) {
    TouchableGameComponentView::setX(x);
    // The swirl is no child of this view and has to be moved along. Its turner sits at the centre
    // of the cell, hence the shift.
    if (swirlTurner_) swirlTurner_->setX(x + cellCentre().x);
}

void CloverView::setY(double y) {
    TouchableGameComponentView::setY(y);
    if (swirlTurner_) swirlTurner_->setY(y + cellCentre().y);
}

void CloverView::setAlpha(double alpha) {
    TouchableGameComponentView::setAlpha(alpha);
    if (swirlTurner_) swirlTurner_->setAlpha(alpha);
}

void CloverView::setVisible(bool visible) {
    TouchableGameComponentView::setVisible(visible);
    if (swirlTurner_) swirlTurner_->setVisible(visible);
}

void CloverView::release() {
    // Both turners are made together, so one check does for the two. They leave the clock first,
    // and the swirl's turner has to be taken off its container here because it does not go with
    // this view.
    if (swirlTurner_) {
        clock().remove(cloverTurner_.get());
        clock().remove(swirlTurner_.get());
        swirlTurner_->removeFromParent();
    }
    giveBack(swirl_);
    TouchableGameComponentView::release();
}

ShowCloverApplied::ShowCloverApplied(const std::vector<Ref<CloverPlan>>& plans,
                                     IAnimationFactory& factory)
    : SerialAnimation(&factory.clock()) {
    Ref<ParallelAnimation> together = factory.getParallelAnimation();
    // The views carried by the group that is being filled.
    std::set<const GameObjectView*> riding;
    for (const Ref<CloverPlan>& plan : plans) {
        std::vector<ViewMove> moves;
        for (const CycledSwapPlan& cycle : plan->cycledSwapPlans()) {
            // Changes the cells at once, so each later plan finds the views where the earlier ones
            // have put them. The plans must be taken in order.
            std::ranges::move(handViewsOn(cycle, factory.board()), std::back_inserter(moves));
        }
        // Clovers whose rings touch pass things on, and so turn one after the other.
        const auto taken = [&](const ViewMove& each) { return riding.contains(each.view.get()); };
        // If A and B both carry a view, the group with A is closed and B opens a new one. A third
        // clover is then compared with B's group alone.
        if (std::ranges::any_of(moves, taken)) {
            addAnimation(std::exchange(together, factory.getParallelAnimation()));
            riding.clear();
        }
        for (const ViewMove& each : moves) riding.insert(each.view.get());

        const Clover& clover = plan->clover();
        auto& view = static_cast<CloverView&>(
            *factory.board().getCellView(plan->cloverCenter()).getComponentView(clover));
        // A quarter of a circle, with the sign giving the sense.
        const double way = clover.cloverType() == CloverType::CLOCKWISE ? 1 : -1;
        together->addAnimation(
            make<MoveByCircleArcAnimation>(moves, view, way * std::numbers::pi / 2, factory));
    }
    // The loop adds a group only when the next one begins, so the last is still to be added.
    addAnimation(together);
}

}  // namespace view::games
