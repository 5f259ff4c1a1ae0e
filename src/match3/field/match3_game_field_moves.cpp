/*
 * Finds the moves the player could make and shuffles the board when there are none.
 * moveVariantExists stops at the first move, while getAllMoveVariants lists them in board order
 * and, on request, works out what each would destroy. For that addSwaps really swaps the two
 * cells, asks powerups and fitter, and swaps back, so nothing in between may leave traces on the
 * board. checkMoveVariantsExists drives shuffleGameCells through a counter they share.
 */
#include <algorithm>

#include "match3/field/match3_game_field.h"
#include "match3/fitter/fitter.h"
#include "match3/level/level_scope.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {
namespace {

constexpr int maxShuffles = 3;

/// Calls `visit` with each pair of neighbours that the player may swap, in the order of the board,
/// until it answers true.
template <class Cell, class Visit>
bool eachSwap(Cell& cell, Visit&& visit) {
    // A filled cell that can't be swapped is dismissed at once; an empty one is left for
    // canSwapWith to judge.
    if (!cell.isEmpty() && !cell.canSwap()) return false;
    // Right and bottom are enough: the pair with the left or upper neighbour was already visited
    // from that neighbour's side.
    for (DirectionType direction : {DirectionType::RIGHT, DirectionType::BOTTOM}) {
        GameCell* other = cell.getNeighborCell(direction);
        if (other && cell.canSwapWith(*other) && visit(*other)) return true;
    }
    return false;
}

}  // namespace

bool Match3GameField::moveVariantExists() const {
    for (const GameCell& cell : gameCells()) {
        const GameComponent* top = cell.getTopComponent();
        if (top && top->canActivateByDoubleClick()) return true;
        if (eachSwap(cell, [](GameCell&) { return true; })) return true;
    }
    return false;
}

std::vector<MoveVariant> Match3GameField::getAllMoveVariants(MoveVariantInfoType info) {
    std::vector<MoveVariant> moves;
    moves.reserve(gameCells().size() / 2);  // more than nearly any board has
    for (GameCell& cell : gameCells()) {
        GameComponent* top = cell.getTopComponent();
        IDestroyer* powerup = top && top->canActivateByDoubleClick() ? top->asDestroyer() : nullptr;
        if (powerup) moves.push_back(doubleTouchOf(cell, *powerup, info));
        eachSwap(cell, [&](GameCell& other) {
            addSwaps(cell, other, info, moves);
            // Answering false keeps eachSwap going to the second direction.
            return false;
        });
    }
    return moves;
}

MoveVariant Match3GameField::doubleTouchOf(GameCell& cell, IDestroyer& powerup,
                                           MoveVariantInfoType info) {
    MoveVariant move{&cell, &cell};
    if (info == MoveVariantInfoType::JUST_MOVE_VARIANT) return move;
    move.destroyerType = DestroyerType::DOUBL_CLICK;
    if (info == MoveVariantInfoType::INCLUDE_DESTROY_PLAN) {
        move.defaultDestroyPlan = DestroyPlan::createProgressiveDestroyPlan(
            DestroyerType::DOUBL_CLICK, powerup.getDefaultDestroyPlan(DestroyerType::DOUBL_CLICK),
            {&powerup});
    }
    return move;
}

void Match3GameField::addSwaps(GameCell& a, GameCell& b, MoveVariantInfoType info,
                               std::vector<MoveVariant>& moves) {
    if (info == MoveVariantInfoType::JUST_MOVE_VARIANT) {
        moves.push_back({&a, &b});
        // For a plain match both directions are the same move, but a powerup depends on which
        // piece was moved, so the reverse is listed as well.
        if (a.activatingOnSwapWith(b) || b.activatingOnSwapWith(a)) moves.push_back({&b, &a});
        return;
    }

    // What a swap does is asked of the board as it is after the swap.
    a.swapWith(b);
    // Restores the board on every return below and after an exception.
    struct SwapBack {
        GameCell& a;
        GameCell& b;
        ~SwapBack() { a.swapWith(b); }
    } swapBack{a, b};

    const bool withPlans = info == MoveVariantInfoType::INCLUDE_DESTROY_PLAN;
    const auto fire = [&](GameCell& from, GameCell& to) {
        if (!from.activatingOnSwapWith(to)) return;
        IDestroyer& powerup = *from.getDestroyer()->asDestroyer();
        MoveVariant move{&from, &to};
        if (withPlans) {
            move.defaultDestroyPlan = powerup.getDestroyPlanOnSwap(from, to);
            // Must happen before the other direction is asked and before the swap is undone, while
            // the previewed objects still lie in the cells the plan names.
            removePreviewed(*move.defaultDestroyPlan);
            move.destroyerType = move.defaultDestroyPlan->destroyerType;
        } else {
            move.destroyerType = powerup.getDestroyerTypeOnSwap(from, to);
        }
        moves.push_back(std::move(move));
    };
    const size_t before = moves.size();
    fire(a, b);
    fire(b, a);
    if (moves.size() > before) {
        // Two powerups may give the same result in either direction; then the first entry stands
        // for both. If the plans differ, both remain.
        if (withPlans && moves.size() == before + 2 &&
            DestroyPlan::arePlansEquivalent(*moves[before].defaultDestroyPlan,
                                            *moves[before + 1].defaultDestroyPlan)) {
            moves.pop_back();
        }
        return;
    }
    // Reached when no powerup fired, so the swap can only count through a match. Without one,
    // nothing is added to the list.
    if (withPlans) {
        if (Ref<DestroyPlan> plan = level_.fitter().getDestroyPlanOnSwap(a, b)) {
            moves.push_back(MoveVariant::of(a, b, plan));
        }
        return;
    }
    std::vector<FitCells> groups = level_.fitter().getFitCellsFor(std::array{&a, &b});
    if (!groups.empty()) {
        moves.push_back({&a, &b, nullptr, DestroyerType::FITTER, std::move(groups)});
    }
}

/// Some plans put their objects on the board while they are worked out.
void Match3GameField::removePreviewed(DestroyPlan& plan) {
    if (!plan.ignoreCreationComponents) return;
    for (const GameComponentCreationParams& each : plan.componentsToCreateAfterDestroy) {
        // A cell that holds no component of that type is passed over, so a preview that placed
        // nothing there does no harm.
        if (GameComponent* placed = each.cell->getComponentByComponentType(each.componentType)) {
            each.cell->removeComponent(*placed);
        }
    }
}

// ---- Shuffles ----

void Match3GameField::checkMoveVariantsExists() {
    noMoveVariantsCount_ = 0;
    // On a board that stays without moves the counter reaches 1, 2 and 3 for real shuffles; at 4
    // shuffleGameCells gives up and the loop ends. Completed goals end it early, since no further
    // move is needed.
    while (noMoveVariantsCount_ <= maxShuffles && !moveVariantExists() &&
           !level_.tasks().isCompleted()) {
        ++noMoveVariantsCount_;
        shuffleGameCells();
    }
}

void Match3GameField::shuffleGameCells() {
    // Matches made by a shuffle lead to stable boards too, and those must not wake the creators
    // that act once per move.
    multipleCheckGameObjectsToCreate_ = true;
    std::vector<GameCell*> cells;
    for (GameCell& each : gameCells()) {
        if (each.canShuffle()) cells.push_back(&each);
    }
    // Fewer than two movable cells can't change the board, so the counter jumps to 4 and spares
    // the remaining tries.
    if (noMoveVariantsCount_ > maxShuffles || cells.size() < 2) {
        noMoveVariantsCount_ = maxShuffles + 1;
        // The flag stays set, so the signal isn't sent a second time when a later check fails
        // again.
        if (!std::exchange(noMoveVariantsNotified_, true)) {
            level_.signal<NtfNoMoveVariants>().dispatch();
        }
        return;
    }
    level_.random().shuffle(cells);
    shuffled.dispatch(CycledSwapPlan(std::move(cells), false, true));
    // The new arrangement may contain matches; their whole cascade runs inside this call, before
    // the shuffle is reported as completed.
    level_.fitter().checkFitCells();
    level_.signal<NtfGameFieldShuffleCompleted>().dispatch();
    multipleCheckGameObjectsToCreate_ = false;
}

}  // namespace match3
