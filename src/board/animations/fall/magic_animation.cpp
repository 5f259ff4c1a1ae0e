#include "board/animations/fall/magic_animation.h"

#include <algorithm>

#include "board/field/game_field_view.h"

namespace view::games {
namespace {

using enum MAGicSparkActionType;

/// Whether what falls is squashed when it lands: an item is, and an object that stands for one.
bool isElastic(const CellSwapPlan& plan) {
    if (plan.components.empty()) return !plan.isEmpty();
    return plan.components.size() == 1 &&
           plan.components[0].targetComponent->specification().isAssociatingWithGameItem;
}

}  // namespace

MAGicAnimation::MAGicAnimation(const MAGic& magic, IAnimationFactory& factory) : factory_(factory) {
    const GameFieldView& board = factory.board();
    const MAGicAnimationHelper timetable(
        magic,
        {board.cellWidth(), board.cellHeight(), board.gameField().rowCount(),
         board.gameField().columnCount()},
        factory.random());
    paths_.resize(timetable.pathCount());
    for (const MAGicAnimationSparkCalculator& each : timetable.sparks()) {
        Path& path = paths_[each.path];
        Stretch stretch{each.startTime, each.completeTime()};
        switch (each.spark->actionType) {
            case ITEM_GENERATE:
            case COMPONENT_CREATE:
                stretch.legs = {bringIn(each, timetable.finalCell(each.path))};
                break;
            case MOVE:
            case PORTAL_MOVE:
                stretch.legs = move(each, path);
                break;
            case DESTROY:
                stretch.destruction = takeAway(*each.spark->destroyPlan);
                break;
        }
        path.stretches.push_back(std::move(stretch));
    }
}

Ref<MAGicLeg> MAGicAnimation::bringIn(const MAGicAnimationSparkCalculator& timed,
                                      const GameCell& finalCell) {
    GameFieldView& board = factory_.board();
    const MAGicSpark& spark = *timed.spark;
    const int row = spark.to->rowIndex();
    const int column = spark.to->columnIndex();
    const bool isItem = spark.actionType == ITEM_GENERATE;
    GameObjectView* view = nullptr;
    if (isItem) {
        // The model chooses colours when everything has come to rest: only the last cell knows this
        // item's.
        view = &board.createItemView(row, column, false, finalCell.itemType());
    } else {
        view = &board.createComponentView(*spark.createdComponent, false, spark.to);
    }
    view->setPosition(board.getCellPos(row - 1, column));
    view->setAlpha(0);
    return make<MAGicMoveAnimation>(
        factory_, *view, board.getCellPos(row, column), timed.calculator,
        MAGicLeg::Role{.last = timed.last, .show = true, .compress = timed.last && isItem});
}

std::vector<Ref<MAGicLeg>> MAGicAnimation::move(const MAGicAnimationSparkCalculator& timed,
                                                Path& path) {
    const MAGicSpark& spark = *timed.spark;
    GameCellView& from = factory_.board().getCellView(*spark.from);
    GameCellView& to = factory_.board().getCellView(*spark.to);
    std::vector<Ref<MAGicLeg>> legs;
    for (const Ref<GameObjectView>& view : from.getSwapingViews(spark.cellSwapPlan)) {
        if (!view) continue;
        const MAGicLeg::Role role{
            .first = std::ranges::find(path.moved, view.get()) == path.moved.end(),
            .last = timed.last,
            .compress = timed.last && isElastic(spark.cellSwapPlan)};
        if (role.first) path.moved.push_back(view.get());
        if (spark.actionType == PORTAL_MOVE) {
            legs.push_back(
                make<TeleportCommand>(factory_, *view, to.cellPos(), timed.calculator, role));
        } else {
            legs.push_back(
                make<MAGicMoveAnimation>(factory_, *view, to.cellPos(), timed.calculator, role));
        }
    }
    from.moveTo(to, spark.cellSwapPlan);
    return legs;
}

Ref<IAnimation> MAGicAnimation::takeAway(const DestroyPlan& plan) {
    const Ref<IAnimation> animation = factory_.getDestroyAppliedAnimation(plan);
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            factory_.board()
                .getCellView(*node.cell)
                .onDestroyerApplied(node.destroyerType, node.destroyTargets);
        }
    }
    return animation;
}

// ---- Playing.

void MAGicAnimation::execute() {
    if (paths_.empty()) return complete();
    pathsLeft_ = paths_.size();
    factory_.clock().add(this);
    advanceTime(0);
}

void MAGicAnimation::advanceTime(double seconds) {
    time_ += seconds;
    for (Path& each : paths_) advance(each);
}

/// A view that fails at one of its ends doesn't keep the others from falling.
void MAGicAnimation::advance(Path& path) {
    while (executing() && path.next < path.stretches.size()) {
        Stretch& stretch = path.stretches[path.next];
        if (time_ < stretch.startTime - SAME_MOMENT) return;
        if (stretch.destruction) {
            // A path ends where its object is destroyed.
            ++path.next;
            const auto done = [self = Weak(this)](ICommand&) {
                if (self) self->pathCompleted();
            };
            if (!uncaught::guard([&] { stretch.destruction->start(done); })) pathCompleted();
            return;
        }
        if (!std::exchange(stretch.started, true)) {
            for (const Ref<MAGicLeg>& each : stretch.legs) uncaught::guard([&] { each->start(); });
        }
        if (time_ < stretch.completeTime - SAME_MOMENT) {
            for (const Ref<MAGicLeg>& each : stretch.legs) each->showAt(time_ - stretch.startTime);
            return;
        }
        const bool stays = ++path.next == path.stretches.size();
        for (const Ref<MAGicLeg>& each : stretch.legs) {
            uncaught::guard([&] { each->finish(stays); });
        }
        if (stays) pathCompleted();
    }
}

void MAGicAnimation::pathCompleted() {
    if (!executing() || --pathsLeft_ > 0) return;
    factory_.clock().remove(this);
    complete();
}

void MAGicAnimation::stop() {
    CommandAnimation::stop();
    factory_.clock().remove(this);
}

}  // namespace view::games
