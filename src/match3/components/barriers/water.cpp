/*
 * Adds water to a destroy plan before it is applied. When a plan is announced, WaterManager hands
 * it to a fresh Flow, which goes through the plan's queue in order. For each plan it first finds
 * where water starts (a booster, matches, a swap), then replays the hits on virtual stacks and
 * notes the cells that become empty. Candidates are cells waiting for a hit, carriers are
 * destroyers whose hits bring water, and both live on from plan to plan. The new water joins the
 * creation plan of the wave that empties the cell.
 */
#include "match3/components/barriers/water.h"

#include <algorithm>

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

using enum GameComponentType;
using Stack = GameCellOperationsVirtualStack;

void Water::init() {
    // The result is dropped: the call is there for what it does in the scope. Water on the
    // editor's own board has no scope and skips it.
    if (scope()) scope()->get<WaterManager>();
}

DirectionTypes Water::allWithWaterDirections() const {
    DirectionTypes directions;
    for (const Named<DirectionType>& each : Names<DirectionType>::all) {
        // There may be no neighbour, as at the edge of the board.
        const GameCell* next = cell()->getNeighborCell(each.value);
        if (next && next->contains(WATER)) directions = directions | DirectionTypes{each.value};
    }
    return directions;
}

namespace {

/// What the player can move lets water by, and so do exits, generator points and portals.
bool letsWaterBy(const Ref<GameComponent>& component) {
    return component->specification().canSwap || component->specification().functional;
}

// True for an empty stack. Unlike isWaterBlocked(), it also counts what lies below the water.
bool isOpenToWater(const Stack& stack) {
    return std::all_of(stack.components().begin(), stack.components().end(), letsWaterBy);
}

/// Whether something that can't be moved covers the water, or would cover it if it came.
bool isWaterBlocked(const Stack& stack) {
    // Goes from the top down and stops at the water, so that objects beneath it don't count.
    // Without water in the stack, one immovable object anywhere is enough to block.
    for (size_t i = stack.components().size(); i > 0; --i) {
        const Ref<GameComponent>& each = stack.components()[i - 1];
        if (each->type() == WATER) return false;
        if (!letsWaterBy(each)) return true;
    }
    return false;
}

bool hasRoomForWater(const Stack& stack) {
    // Asked after the hit, when an item that is still there means that the cell wasn't emptied.
    const GameComponent* top = stack.getTopComponent();
    return !stack.hasItem() && (!top || top->specification().functional ||
                                top->specification().canHideComponent(WATER));
}

template <class T>
bool contains(const std::vector<T*>& list, const T* item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

/// The way of the water along one queue of plans. The hits are followed on copies of the cells.
class Flow {
public:
    /// Adds the new water to the waves in which the cells become empty. False when there is none.
    bool follow(DestroyPlan& queue) {
        const std::vector<DestroyPlan*> plans = queue.getQueue();
        // Asks the real cells, before any stack is copied. A queue that begins without water on
        // its cells can't gain any.
        if (std::none_of(plans.begin(), plans.end(), touchesWater)) return false;
        for (DestroyPlan* each : plans) {
            // The three starts come before followHits(), because they need the stacks as this plan
            // finds them, with the hits of earlier plans already in.
            startFromBooster(*each);
            startFromMatches(*each);
            startFromSwap(*each);
            followHits(*each);
        }
        return !filled_.empty();
    }

private:
    static bool touchesWater(const DestroyPlan* plan) {
        // The swap cells are null in a plan without a swap.
        const auto isWet = [](const GameCell* cell) { return cell && cell->contains(WATER); };
        return isWet(plan->swapedBaseCell) || isWet(plan->swapedWithCell) ||
               std::any_of(plan->waves.begin(), plan->waves.end(), [&](const DestroyWave& wave) {
                   return std::any_of(wave.nodes.begin(), wave.nodes.end(),
                                      [&](const DestroyNode& node) { return isWet(node.cell); });
               });
    }

    bool isOpenWater(GameCell& cell) {
        // The real cell tells whether there is water, the virtual stack whether it is still
        // covered.
        return cell.contains(WATER) && !isWaterBlocked(stacks_.get(cell));
    }

    void startFromBooster(const DestroyPlan& plan) {
        if (!powerupsDestroyerTypes.has(plan.destroyerType)) return;
        // A plan of such a type must have a first wave with at least one node. The destroyer of
        // that node becomes the carrier, so its hits on other cells bring water as well.
        const DestroyNode& aimed = plan.waves.front().nodes.front();
        if (isOpenWater(*aimed.cell)) carriers_.push_back(aimed.destroyer.get());
    }

    void startFromMatches(const DestroyPlan& plan) {
        for (const FitCells& group : plan.destroyedFittedCells) {
            bool wet = false;
            std::vector<GameCell*> dry;
            std::vector<IDestroyer*> powerups;
            for (GameCell* cell : *group) {
                GameComponent* top = cell->getTopComponent();
                // A cell takes part with a free item or with a top object that stands for a
                // colour. Others neither start the flow nor receive it.
                if (!cell->hasFreeItem() &&
                    !(top && top->specification().isAssociatingWithGameItem)) {
                    continue;
                }
                bool open;
                if (cell->contains(WATER)) {
                    // Covered water doesn't start the flow, and its cell isn't dry either.
                    open = isOpenWater(*cell);
                    wet = wet || open;
                } else {
                    open = isOpenToWater(stacks_.get(*cell));
                    dry.push_back(cell);
                }
                IDestroyer* powerup = top ? top->asDestroyer() : nullptr;
                if (powerup && open) powerups.push_back(powerup);
            }
            // One cell on open water is enough for the whole group. In a match of three with one
            // such cell, the other two become candidates, and powerups in open cells of the group
            // become carriers.
            if (!wet) continue;
            candidates_.insert(candidates_.end(), dry.begin(), dry.end());
            carriers_.insert(carriers_.end(), powerups.begin(), powerups.end());
        }
    }

    void startFromSwap(const DestroyPlan& plan) {
        if (!plan.cellsSwaped) return;
        std::vector<GameCell*> wet;
        const auto look = [&](GameCell* cell) {
            if (isOpenWater(*cell) && !contains(wet, cell)) wet.push_back(cell);
        };
        look(plan.swapedBaseCell);
        look(plan.swapedWithCell);
        // The nodes that belong to the swap are looked for in the first two waves: those that name
        // a swapped cell and those on one of the two cells.
        for (size_t i = 0; i < std::min<size_t>(plan.waves.size(), 2); ++i) {
            for (const DestroyNode& node : plan.waves[i].nodes) {
                if (!node.swapedCell && node.cell != plan.swapedBaseCell &&
                    node.cell != plan.swapedWithCell) {
                    continue;
                }
                look(node.cell);
                swapNodes_.push_back(&node);
                if (swapNodes_.size() == 2) break;
            }
        }
        // Both ends were dry or covered, so the swap brings no water.
        if (wet.empty()) return;
        for (const DestroyNode* node : swapNodes_) {
            if (!addDestroyedPowerup(*node)) continue;
            // The powerup's own cell takes water, too, unless it has some or already waits for it.
            if (!contains(wet, node->cell) && !contains(candidates_, node->cell)) {
                candidates_.push_back(node->cell);
            }
        }
    }

    void followHits(DestroyPlan& plan) {
        // Waves go in order, because a powerup set off in one of them may carry water into the
        // cells hit later.
        for (DestroyWave& wave : plan.waves) {
            std::vector<GameCell*> filled;
            for (const DestroyNode& node : wave.nodes) {
                if (node.cell->isGameCell() && followHit(node)) filled.push_back(node.cell);
            }
            if (!filled.empty()) {
                WaterManager::addWater(wave, filled, GameObjectCreatorType::WATER_MANAGER);
            }
        }
    }

    /// Whether the hit brings water into its cell.
    bool followHit(const DestroyNode& node) {
        Stack& stack = stacks_.get(*node.cell);
        // Both are read before the hit is applied. A hit that breaks an immovable cover doesn't
        // let water in at once: open stays false for this hit, and it takes a further one that
        // brings water.
        const bool open = isOpenToWater(stack);
        const bool covered = isWaterBlocked(stack);
        if (stack.canApplyDestroy(node)) stack.applyDestroy(node);

        const auto candidate = std::find(candidates_.begin(), candidates_.end(), node.cell);
        const bool reached =
            candidate != candidates_.end() || contains(carriers_, node.destroyer.get());
        // Being a candidate is good for one hit, whether or not the cell fills.
        if (candidate != candidates_.end()) candidates_.erase(candidate);

        // New water isn't put on the virtual stack, so filled_ has to be asked as well. Otherwise
        // a second hit would fill the same cell again.
        const bool wet = stack.containsComponent(WATER) || contains(filled_, node.cell);
        const bool fills = reached && !wet && open && hasRoomForWater(stack);
        if (fills) filled_.push_back(node.cell);

        // A powerup that goes off on water brings it into the cells that it hits.
        const GameComponent* top = stack.getTopComponent();
        const bool bare = !top || top->type() == WATER || top->specification().functional;
        // The powerup becomes a carrier after its own cell was dealt with, so this hit doesn't
        // count as brought by it, but the following ones do.
        if ((wet || fills) && !covered && bare) addDestroyedPowerup(node);
        return fills;
    }

    bool addDestroyedPowerup(const DestroyNode& node) {
        const DestroyTarget* target = node.getDestroyTargetForDestroyer();
        // Reports false when the hit has no powerup as its target or leaves it whole.
        if (!target || !target->targetComponentDestroyed()) return false;
        carriers_.push_back(target->targetComponent->asDestroyer());
        return true;
    }

    // Kept for the whole queue, so that each plan meets the cells as the earlier ones left them.
    GameCellOperationsVirtualStackList stacks_;
    /// Cells that have taken water.
    std::vector<GameCell*> filled_;
    /// Cells that take water with the next hit that empties them.
    std::vector<GameCell*> candidates_;
    /// Powerups and boosters whose hits bring water.
    std::vector<IDestroyer*> carriers_;
    std::vector<const DestroyNode*> swapNodes_;
};

}  // namespace

void WaterManager::init() {
    scope_.signal<NtfDestroyPlanReadyToApply>().add(this,
                                                    [this](DestroyPlan* plan) { spread(*plan); });
}

void WaterManager::spread(DestroyPlan& plan) {
    // The plan is changed in place. The second signal goes out only if at least one cell took
    // water.
    if (Flow().follow(plan)) scope_.signal<NtfWaterCreatingPlanReadyToApply>().dispatch(&plan);
}

void WaterManager::addWater(DestroyWave& wave, const std::vector<GameCell*>& cells,
                            GameObjectCreatorType by) {
    std::vector<GameComponentCreationParams> water;
    water.reserve(cells.size());
    for (GameCell* each : cells) water.emplace_back(*each, GameComponentParams(WATER));
    // Merged rather than assigned, so that what the wave already creates isn't lost.
    wave.componentCreationPlan = GameComponentCreationPlan::mergeCreationPlans(
        {std::move(wave.componentCreationPlan),
         GameComponentCreationPlan::getPlanForCreationComponents(std::move(water), by)});
}

int WaterManager::canCreateWaterCellsCount() const {
    const std::span<const GameCell> cells = scope_.field().gameCells();
    return static_cast<int>(std::count_if(cells.begin(), cells.end(), canCreateWaterInCell));
}

bool WaterManager::canCreateWaterInCell(const GameCell& cell) {
    // An empty game cell passes, since no object in it objects.
    return cell.isGameCell() && std::all_of(cell.components().begin(), cell.components().end(),
                                            [](const Ref<GameComponent>& each) {
                                                return each->specification().makesRoomForWater();
                                            });
}

bool WaterManager::isCellBlockedForCreatingWater(const GameCell& cell) {
    const GameComponent* top = cell.getTopComponent();
    const auto objects = std::ranges::count_if(
        cell.components(),
        [](const Ref<GameComponent>& each) { return !each->specification().functional; });
    // An item alone doesn't block, and neither does a single object that can be swapped. An
    // immovable object does, and so does any object together with an item or a second object.
    // Checking the count first also makes sure that there is a top object to ask.
    return objects > 0 && (objects > 1 || cell.hasItem() || !top->specification().canSwap);
}

}  // namespace match3
