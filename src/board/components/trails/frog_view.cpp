/*
 * Draws the frog on its trail and plays its jumps. A FrogView holds one state: leaving DEFAULT
 * plays a clip once, and the end of that clip leads back to sitting. FrogMoveAnimation hands the
 * views on to their new cells while it is constructed, then lines up the flights, the jump clip
 * and the turn. These run side by side, but start() holds them back until the trigger in `fed_`
 * has fired.
 */
#include "board/components/trails/frog_view.h"

#include "board/animations/destroy/destroy_plan_animation.h"
#include "board/animations/move_animations.h"
#include "board/components/trails/turn_animation.h"
#include "board/field/game_field_view.h"
#include "board/screen/task_views.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/field/game_field.h"
#include "match3/level/level_scope.h"
#include "utils/trigger/on_triggered.h"

namespace view::games {
namespace {

/// Seconds for which the frog crouches before it jumps.
constexpr double TAKE_OFF_DELAY = 0.2;
constexpr double JUMP_TIME = 0.5;
constexpr double TURN_TIME = 0.3;

const GameObjectTrailPart* trailPartOf(const GameCell& cell) {
    return cell.gameField().scope()->get<FrogTrailManager>().getTrailPartForCell(cell);
}

class JumpGrogAnimation final : public CommandAnimation {
public:
    explicit JumpGrogAnimation(FrogView& frog) : frog_(&frog) {}

private:
    void execute() override {
        // The frog's callback holds this command only weakly, so the command may go before the
        // clip ends; complete() is then skipped.
        frog_->setState(FrogState::JUMP, [self = Weak(this)] {
            if (self) self->complete();
        });
    }

    Ref<FrogView> frog_;
};

}  // namespace

double FrogView::rotationFor(DirectionType heading) {
    // Measured from TOP, so a frog that heads up isn't turned at all.
    return match3::rotation(heading) - match3::rotation(DirectionType::TOP);
}

void FrogView::createImage(bool centred) {
    SkeletalCreatureView::createImage(centred);
    // Without a factory the figure stays unturned and doesn't idle.
    if (!animationFactory()) return;
    const GameObjectTrailPart* part = trailPartOf(*component().cell());
    // The trail part under the frog decides where it looks; the direction in the parameters counts
    // only where the cell has no part.
    displayObject()->setRotation(
        rotationFor(part ? part->moveDirection() : component().params().directionType));
    sit({});
}

void FrogView::sit(Callback onComplete) {
    playIdle(std::move(onComplete));
    startIdling(3);
}

void FrogView::setState(FrogState state, Callback onComplete) {
    // The new state is stored before the comparison. Asking for the current state again doesn't
    // restart the clip, and `onComplete` comes at once instead of at the clip's end.
    if (std::exchange(state_, state) == state) {
        if (onComplete) onComplete();
        return;
    }
    if (state == FrogState::DEFAULT) return sit(std::move(onComplete));
    stopIdling();
    playOnce(state == FrogState::JUMP ? "jump" : "block", [this, state, onComplete] {
        // If a bite has replaced the jump by now, the end of the jump clip must not reset the
        // bite. The reset comes before `onComplete`, so the callback already finds the frog in
        // DEFAULT.
        if (state_ == state) setState(FrogState::DEFAULT);
        if (onComplete) onComplete();
    });
}

FrogMoveAnimation::FrogMoveAnimation(const CycledSwapPlan& step, IAnimationFactory& factory)
    : ParallelAnimation(&factory.clock()),
      fed_(factory.getAnimationsSuspendedTrigger(
          FrogDestroyPlanAnimation::DESTROY_SUSPENDED_TRIGGER_KEY)) {
    const GameCell& landing = *step.cells().back();
    const std::string name(nameOf(GameComponentType::FROG));
    // This must come before the frog is looked up, as its view is sought in the landing cell.
    std::vector<ViewMove> moves = handViewsOn(step, factory.board());
    auto& frog =
        static_cast<FrogView&>(*factory.board().getCellView(landing).getComponentViewByName(name));

    // Who sets off last passes above the others.
    std::ranges::stable_partition(moves, [&](const ViewMove& each) { return each.view != &frog; });
    for (const auto& [view, to] : moves) {
        addAnimation(factory.getMoveAnimation(*view, to, JUMP_TIME, factory.layers().top),
                     TAKE_OFF_DELAY);
    }
    // The clip starts at 0 and the rest 0.2 s later, so the crouch is seen first. The turn ends at
    // 0.5 s and the flights at 0.7 s.
    addAnimation(make<JumpGrogAnimation>(frog));
    const double heading = FrogView::rotationFor(trailPartOf(landing)->moveDirection());
    addAnimation(getTurnAnimation(factory, *frog.displayObject(), heading, TURN_TIME),
                 TAKE_OFF_DELAY);
    // The goal is counted when the whole jump has been shown, and only on a finish cell.
    if (landing.contains(GameComponentType::FROG_FINISH)) {
        completeSignal.add(this, [&factory, name] { factory.updateGoal({.taskID = name}); });
    }
}

void FrogMoveAnimation::start(Completed onComplete) {
    onTriggered(this, fed_, [this, onComplete = std::move(onComplete)] {
        // The qualified call runs the base version; a plain start() would come back here.
        ParallelAnimation::start(onComplete);
    });
}

}  // namespace view::games
