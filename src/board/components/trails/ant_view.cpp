/*
 * Moves ants and their loads one step along a closed trail. For each view that leaves a trail
 * cell, a serial animation is built from two halves that meet at the cell's edge, with a jump
 * between them if a portal lies there. The ant's head is drawn in a higher layer but takes its
 * place, turn and alpha from the body at each rendering. Building the step also hands the views
 * over to their new cells, so it must be built once per plan.
 */
#include "board/components/trails/ant_view.h"

#include "board/animations/move_animations.h"
#include "board/components/trails/turn_animation.h"
#include "board/field/game_field_view.h"
#include "match3/components/portal/portal.h"
#include "match3/field/game_field.h"
#include "match3/level/level_scope.h"
#include "platform/display/painter.h"

namespace view::games {
namespace {

constexpr double ANT_MOVE_TIME = 1;

/// What lies in this container is drawn as if it were part of the ant's body, whatever moves, turns
/// or fades that.
class AntHead final : public Container {
public:
    explicit AntHead(AntView& ant) : ant_(&ant) { setTouchable(false); }

    void render(Painter& painter) override {
        // An ant that is gone or hidden draws no head.
        const DisplayObject* body = ant_ && ant_->visible() ? ant_->displayObject() : nullptr;
        if (!body || !body->visible()) return;
        // The two alphas multiply: an ant at 0.5 with a body at 0.5 gives a head at 0.25.
        painter.drawAt(body->transformTo(this), ant_->alpha() * body->alpha(),
                       [&] { Container::render(painter); });
    }

private:
    // The ant owns its head, so a strong reference back would keep both alive for ever.
    Weak<AntView> ant_;
};

/// One view goes from one cell of a trail to the next: to the edge of the first, and on from the
/// edge of the second. Ants turn on the way; a portal swallows everything and lets it out again.
class MoveAntTrailObjectAnimation final : public SerialAnimation {
public:
    MoveAntTrailObjectAnimation(GameObjectView& view, const GameObjectTrailPart& from,
                                const GameObjectTrailPart& to, IAnimationFactory& factory)
        : SerialAnimation(&factory.clock()),
          view_(view),
          isAnt_(dynamic_cast<AntView*>(&view) != nullptr),
          factory_(factory) {
        const Portal* portal = from.getPortalByDirection(from.moveDirection());
        addAnimation(make<HandledCommand>([this] { setOff(); }));
        // Without a portal the third argument is empty, and scale and alpha are left alone.
        addHalf(edgeOf(from, from.moveDirection()), rotation(from.moveDirection()),
                portal ? std::optional(false) : std::nullopt);
        if (portal) {
            const DirectionType side = portal->satellite()->directionType();
            // The jump falls between the halves, when the figure has shrunk and faded out. The
            // view goes to the edge at the second portal, and an ant is turned at once to look
            // away from it.
            addAnimation(make<HandledCommand>([this, side, edge = edgeOf(to, side)] {
                view_.setPosition(edge);
                if (isAnt_) view_.displayObject()->setRotation(rotation(oppositeDirection(side)));
            }));
        }
        addHalf(placeOf(to), to.rotation(), portal ? std::optional(true) : std::nullopt);
        addAnimation(make<HandledCommand>([this] { view_.onMoveCompleteAction(); }));
    }

private:
    Point placeOf(const GameObjectTrailPart& part) const {
        return factory_.board().getCellView(part.cell()).cellPos();
    }

    Point edgeOf(const GameObjectTrailPart& part, DirectionType side) const {
        const MoveVector way = moveVector(side);
        // Half a step from the cell's place: if a step to the right is 80 wide, the edge lies 40
        // to the right.
        return placeOf(part) + factory_.board().getCellPos(way.rows, way.columns) * 0.5;
    }

    void setOff() {
        // Effects still running on the elastic objects are stopped before the walk begins.
        for (const DisplayObject* each : view_.elasticDisplayObjects()) factory_.stopEffect(*each);
        view_.onMoveStartAction();
    }

    /// `seen` is how it ends where it goes into a portal or comes out of one.
    void addHalf(const Point& end, double angle, std::optional<bool> seen) {
        // Each half takes 0.5 of the whole second, so both cells get the same time.
        constexpr double seconds = ANT_MOVE_TIME / 2;
        const Ref<ParallelAnimation> half =
            factory_.getParallelAnimation({&factory_.getTweenAnimation(&view_, seconds)
                                                ->animate(Tween::X, end.x)
                                                .animate(Tween::Y, end.y)});
        DisplayObject* figure = view_.displayObject();
        // Ants alone turn with the road; what they carry keeps its angle.
        if (isAnt_) half->addAnimation(getTurnAnimation(factory_, *figure, angle, seconds));
        // Going in ends at scale 0.1 and alpha 0, coming out at 1 and 1. Only the figure changes,
        // while the view itself does the moving.
        if (seen && figure) {
            half->addAnimation(&factory_.getTweenAnimation(figure, seconds)
                                    ->animate(Tween::Scale, *seen ? 1 : 0.1)
                                    .animate(Tween::Alpha, *seen ? 1 : 0));
        }
        addAnimation(half);
    }

    /// Kept alive by its tweens.
    GameObjectView& view_;
    bool isAnt_;
    IAnimationFactory& factory_;
};

}  // namespace

void AntView::createImage(bool centred) {
    SpecialCellGameComponentView::createImage(centred);
    if (!animationFactory()) return;
    const GameCell& cell = *component().cell();
    const GameObjectTrailPart* part =
        cell.gameField().scope()->get<AntTrailManager>().getTrailPartForCell(cell);
    // An ant on a cell without a trail part keeps its first rotation.
    if (part) ant()->setRotation(part->rotation());

    head_ = make<AntHead>(*this);
    headImage_ = resources().getImage("game_m3anim_ant_head");
    putInto(*head_, headImage_);
    // The head is no child of the ant, so release() has to take it out of this container itself.
    animationFactory()->board().superTopComponentsContainer().addChild(head_);
}

void AntView::release() {
    if (head_) std::exchange(head_, nullptr)->removeFromParent();
    giveBack(headImage_);
    SpecialCellGameComponentView::release();
}

ShowAntTrailMoveApplied::ShowAntTrailMoveApplied(const std::vector<Ref<AntTrailMovePlan>>& plans,
                                                 IAnimationFactory& factory)
    : ParallelAnimation(&factory.clock()) {
    for (const Ref<AntTrailMovePlan>& plan : plans) {
        const std::span<const GameObjectTrailPart> parts = plan->antTrail->trailParts();
        // Indexed like the trail parts: entry i tells which views leave part i.
        const std::span<const CellSwapPlan> leaving = plan->cycledSwapPlan.cellsSwapPlans();
        for (size_t i = 0; i < parts.size(); ++i) {
            const GameCellView& cell = factory.board().getCellView(parts[i].cell());
            for (const Ref<GameObjectView>& view : cell.getSwapingViews(leaving[i])) {
                if (!view) continue;
                // The trail is a ring: with four parts, index 3 leads to (3 + 1) % 4 = 0.
                addAnimation(make<MoveAntTrailObjectAnimation>(
                    *view, parts[i], parts[(i + 1) % parts.size()], factory));
            }
        }
        // This follows the loop because getSwapingViews() must still find the views in the cells
        // that they leave.
        handViewsOn(plan->cycledSwapPlan, factory.board());
    }
}

}  // namespace view::games
