/*
 * Gives a destroyer its neutral answers, builds the hit beside a match and answers questions about
 * plans. The lookups on a hit share one linear search over its targets, and the counters share one
 * walk over waves, nodes and targets. Targets aren't worked out here: until a builder has filled
 * them in, the lookups find nothing and the counts are zero. The counters look at a single plan,
 * while the queue and the created powerups also follow the next plans.
 */
#include "match3/destroyer/destroy_plan.h"

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/game_cell.h"

namespace match3 {

// Null means that the destroyer has no answer to this question, so a caller tests the plan before
// reading its waves, as setOffBy does.
Ref<DestroyPlan> IDestroyer::getDefaultDestroyPlan(DestroyerType) {
    return nullptr;
}

Ref<DestroyPlan> IDestroyer::getDestroyPlan(DestroyerType, GameCellOperationsVirtualStackList&) {
    return nullptr;
}

Ref<DestroyPlan> IDestroyer::getDestroyPlanOnSwap(GameCell&, GameCell&, bool) {
    return nullptr;
}

std::optional<DestroyerType> IDestroyer::getDestroyerTypeOnSwap(GameCell&, GameCell&) {
    return std::nullopt;
}

// The group must not be null, because isBesideMatch() tells such a hit by nothing else. Targets
// stay empty until the hit is worked out on the stacks.
DestroyNode DestroyNode::besideMatch(GameCell& on, GameCell& matched, FitCells group,
                                     GameItemType colour, DestroyerType by) {
    DestroyNode node(on, by);
    node.neighborCell = &matched;
    node.fitCells = std::move(group);
    node.fitCellsItemType = colour;
    return node;
}

namespace {

// The pointer leads into the hit's own list, so it must not be kept once that list changes or the
// hit goes away.
template <class Test>
const DestroyTarget* firstOf(const DestroyTargets& targets, Test&& test) {
    for (const DestroyTarget& each : targets) {
        if (test(each)) return &each;
    }
    return nullptr;
}

}  // namespace

const DestroyTarget* DestroyNode::getDestroyTargetForComponentType(GameComponentType type) const {
    return firstOf(destroyTargets, [type](const DestroyTarget& each) {
        return each.targetComponent && each.targetComponent->type() == type;
    });
}

// An item is recognised by the missing component, not by the value of targetItem.
const DestroyTarget* DestroyNode::getDestroyTargetForItem() const {
    return firstOf(destroyTargets, [](const DestroyTarget& each) { return !each.targetComponent; });
}

// A destroyer that only lost a level is found too; ask targetComponentDestroyed() to know whether
// it is gone.
const DestroyTarget* DestroyNode::getDestroyTargetForDestroyer() const {
    return firstOf(destroyTargets, [](const DestroyTarget& each) {
        return each.targetComponent && each.targetComponent->asDestroyer();
    });
}

bool DestroyNode::containsDestroyTargetForComponent(const GameComponent& component) const {
    return firstOf(destroyTargets,
                   [&](const DestroyTarget& each) { return each.targetComponent == &component; });
}

// ---- What a plan tells ----

std::vector<DestroyPlan*> DestroyPlan::getQueue() {
    // Goes depth first: if A is followed by B and C, and B by D, the queue is A, B, D, C. The
    // plans must not form a cycle, or the recursion would not end. The pointers own nothing.
    std::vector<DestroyPlan*> queue{this};
    for (const Ref<DestroyPlan>& next : nextDestroyPlans) {
        for (DestroyPlan* each : next->getQueue()) queue.push_back(each);
    }
    return queue;
}

namespace {

template <class Visit>
void eachTarget(const DestroyPlan& plan, Visit&& visit) {
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            for (const DestroyTarget& target : node.destroyTargets) visit(target);
        }
    }
}

}  // namespace

int DestroyPlan::getDestroyedItemTypesCount(GameItemType type) const {
    int count = 0;
    // The kind of the plan decides, not the kind of each hit in it.
    if (ignoreDestruction(destroyerType)) return count;
    eachTarget(*this, [&](const DestroyTarget& each) {
        // A component counts as the item type associated with it, and its targetItem isn't looked
        // at.
        const GameItemType item =
            each.targetComponent ? each.targetComponent->associatedItemType() : each.targetItem;
        if (item == type) ++count;
    });
    return count;
}

int DestroyPlan::getDestroyedComponentTypesCount(GameComponentType type) const {
    int count = 0;
    if (ignoreDestruction(destroyerType)) return count;
    eachTarget(*this, [&](const DestroyTarget& each) {
        // Hits are counted, not objects: a component taken from level 2 to 1 in one wave and from
        // 1 to 0 in a later one adds 2.
        if (each.targetComponent && each.targetComponent->type() == type) ++count;
    });
    return count;
}

std::vector<GameComponent*> DestroyPlan::getDestroyedComponentsByType(
    GameComponentType type) const {
    std::vector<GameComponent*> destroyed;
    eachTarget(*this, [&](const DestroyTarget& each) {
        // Only the hit that reaches level 0 gets in, so a component going from 2 to 1 to 0 is
        // listed once. Kinds that ignore destruction are listed as well.
        if (each.targetComponentDestroyed() && each.targetComponent->type() == type) {
            destroyed.push_back(each.targetComponent.get());
        }
    });
    return destroyed;
}

std::vector<GameComponentCreationParams> DestroyPlan::getAllCreatedPowerupsForAllPlansInQueue() {
    std::vector<GameComponentCreationParams> created;
    // The list is taken by value, so moving out of it empties a copy and leaves the plan as it
    // was.
    const auto add = [&created](std::vector<GameComponentCreationParams> more) {
        std::move(more.begin(), more.end(), std::back_inserter(created));
    };
    for (DestroyPlan* plan : getQueue()) {
        add(plan->componentsToCreateAfterDestroy);
        for (const DestroyWave& wave : plan->waves) {
            add(wave.componentCreationPlan.getAllCreatedComponents(GameObjectCreatorType::FITTER));
        }
    }
    return created;
}

const DestroyNode* DestroyPlan::getDestroyNodeForCell(const GameCell& cell) const {
    for (const DestroyWave& wave : waves) {
        for (const DestroyNode& node : wave.nodes) {
            // Waves are searched in order of time, so a cell that is hit repeatedly gives its
            // earliest hit.
            if (node.cell == &cell) return &node;
        }
    }
    return nullptr;
}

DestroyWave& DestroyPlan::addWave() {
    // Fill the wave before adding another: growing the vector may move its elements and leave this
    // reference dangling.
    DestroyWave& wave = waves.emplace_back();
    wave.index = static_cast<int>(waves.size()) - 1;
    return wave;
}

// Only cells are compared, not kinds or targets. An empty wave counts, so A, nothing, B differs
// from A, B.
bool DestroyPlan::arePlansEquivalent(const DestroyPlan& first, const DestroyPlan& second) {
    return std::equal(first.waves.begin(), first.waves.end(), second.waves.begin(),
                      second.waves.end(), [](const DestroyWave& a, const DestroyWave& b) {
                          return std::equal(a.nodes.begin(), a.nodes.end(), b.nodes.begin(),
                                            b.nodes.end(),
                                            [](const DestroyNode& one, const DestroyNode& other) {
                                                return one.cell == other.cell;
                                            });
                      });
}

}  // namespace match3
