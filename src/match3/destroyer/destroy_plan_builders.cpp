/*
 * Turns simple shapes into a finished plan in which chain reactions share the waves of the hits
 * that caused them. Rays and rings are made without targets, and mergePlans lays several plans
 * side by side, wave by wave. The progressive builder then applies each hit to virtual stacks and
 * asks setOffBy for the plans of destroyers that the hit destroyed. One set of stacks and one list
 * of activated destroyers run through the whole chain, so the order of hits is part of the result.
 * Merging and progressive building take the waves out of the plans they are given, so those can't
 * be used again.
 */
#include <algorithm>
#include <deque>

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_field.h"

namespace match3 {
namespace {

/// The swap that a plan comes from is remembered by the plan made of it.
void takeSwap(DestroyPlan& result, const DestroyPlan& from) {
    // A plan without a swap leaves the result alone, so it can't wipe out a swap taken from
    // another. If several plans carry one, the last taken stays.
    if (!from.cellsSwaped) return;
    result.cellsSwaped = true;
    result.swapedBaseCell = from.swapedBaseCell;
    result.swapedWithCell = from.swapedWithCell;
}

void takeCreations(DestroyPlan& result, const std::vector<Ref<DestroyPlan>>& plans) {
    for (const Ref<DestroyPlan>& each : plans) {
        result.componentsToCreateAfterDestroy.insert(result.componentsToCreateAfterDestroy.end(),
                                                     each->componentsToCreateAfterDestroy.begin(),
                                                     each->componentsToCreateAfterDestroy.end());
    }
}

void eraseWavelessPlans(std::vector<Ref<DestroyPlan>>& plans) {
    std::erase_if(plans, [](const Ref<DestroyPlan>& each) { return each->waves.empty(); });
}

GameComponent* destroyerOn(const GameCell& cell) {
    // Searches from the back, so the last destroyer in the list is the one found. The index runs
    // one ahead because an unsigned counter can't go below zero.
    for (size_t i = cell.components().size(); i > 0; --i) {
        GameComponent* each = cell.components()[i - 1].get();
        if (each->asDestroyer()) return each;
    }
    return nullptr;
}

/// Who comes first in a wave: a powerup's own cell before what it hits, plain cells before powerups
/// that are hit, blenders last, when most of the colours have had their turn.
int rankOf(const DestroyNode& node, const DestroyWave& wave) {
    // Ranks are read from the board, not from the stacks, so a powerup that an earlier wave
    // destroyed still counts as standing on its cell.
    GameComponent* powerup = destroyerOn(*node.cell);
    if (!powerup) return 1;
    const IDestroyer* destroyer = powerup->asDestroyer();
    // The powerup is at work in this wave if one of its hits falls on a cell without a destroyer.
    // A bomb that clears plain cells gets 0, those cells 1, a thunderbolt that is merely hit 2 and
    // a blender that is merely hit 3.
    for (const DestroyNode& each : wave.nodes) {
        if (each.destroyer.get() == destroyer && !destroyerOn(*each.cell)) return 0;
    }
    return powerup->type() == GameComponentType::BLENDER ? 3 : 2;
}

void sortWave(DestroyWave& wave) {
    // Without a destroyer on its cells every hit has rank 1 and sorting would change nothing, so
    // the copying below is spared.
    const bool plain =
        std::none_of(wave.nodes.begin(), wave.nodes.end(),
                     [](const DestroyNode& each) { return destroyerOn(*each.cell) != nullptr; });
    if (plain) return;
    std::vector<std::pair<int, DestroyNode>> ranked;
    ranked.reserve(wave.nodes.size());
    // Hits are copied, not moved, because rankOf reads the whole wave for each of them and must
    // find it intact.
    for (const DestroyNode& each : wave.nodes) ranked.emplace_back(rankOf(each, wave), each);
    // The sort has to be stable: hits of equal rank keep the order that their plan gave them.
    std::stable_sort(ranked.begin(), ranked.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    for (size_t i = 0; i < ranked.size(); ++i) wave.nodes[i] = std::move(ranked[i].second);
}

/// Takes the first wave off a plan.
DestroyWave takeWave(DestroyPlan& plan) {
    // The plan must have a wave left. The remaining waves move up one place but keep their old
    // index, so the builders number their own waves anew.
    DestroyWave wave = std::move(plan.waves.front());
    plan.waves.erase(plan.waves.begin());
    return wave;
}

}  // namespace

std::vector<Ref<DestroyPlan>> DestroyPlan::setOffBy(const DestroyNode& hit,
                                                    std::vector<IDestroyer*>& activated,
                                                    GameCellOperationsVirtualStackList& stacks) {
    std::vector<Ref<DestroyPlan>> plans;
    for (const DestroyTarget& target : hit.destroyTargets) {
        // A destroyer that only lost a level isn't set off.
        if (!target.targetComponentDestroyed()) continue;
        IDestroyer* destroyer = target.targetComponent->asDestroyer();
        if (!destroyer ||
            std::find(activated.begin(), activated.end(), destroyer) != activated.end()) {
            continue;
        }
        // Entered before its plan is asked for, and even if none comes back, so a destroyer goes
        // off at most once in a chain, however often it is reported destroyed.
        activated.push_back(destroyer);
        const Ref<DestroyPlan> plan = destroyer->getDestroyPlan(hit.destroyerType, stacks);
        // The first wave is read next, so a plan without waves has to be dropped here.
        if (!plan || plan->waves.empty()) continue;
        std::vector<DestroyNode>& first = plan->waves.front().nodes;
        // The shapes start at the powerup's own cell, which this hit has just struck, and it would
        // be struck twice. The wave stays even if it is now empty, so the later ones keep their
        // time.
        const auto own = std::ranges::find(first, hit.cell, &DestroyNode::cell);
        if (own != first.end()) first.erase(own);
        plans.push_back(plan);
    }
    return plans;
}

Ref<DestroyPlan> DestroyPlan::createProgressiveDestroyPlan(
    DestroyerType type, std::vector<Ref<DestroyPlan>> plans, std::vector<IDestroyer*> activated,
    GameCellOperationsVirtualStackList* stacks) {
    // Fresh stacks live for this call only. A caller that passes its own can work out several
    // plans on the same ones.
    GameCellOperationsVirtualStackList ownStacks;
    if (!stacks) stacks = &ownStacks;

    Ref<DestroyPlan> result = make<DestroyPlan>(type);
    // Has to come before the loop, which drops plans from the list as their waves run out.
    takeCreations(*result, plans);
    std::deque<DestroyNode> pending;
    // Each pass is one moment: it takes the front wave of every running plan and handles all its
    // hits, along with those that they set off at once.
    while (!plans.empty()) {
        std::vector<GameComponentCreationPlan> creations;
        for (const Ref<DestroyPlan>& each : plans) {
            // Comes before the check for waves, so that a plan without any still passes on its
            // swap.
            takeSwap(*result, *each);
            if (each->waves.empty()) continue;
            DestroyWave wave = takeWave(*each);
            sortWave(wave);
            std::move(wave.nodes.begin(), wave.nodes.end(), std::back_inserter(pending));
            if (!wave.componentCreationPlan.empty()) {
                creations.push_back(std::move(wave.componentCreationPlan));
            }
        }
        eraseWavelessPlans(plans);

        DestroyWave turn;
        // Numbered by the waves kept so far, not by the pass: if the second pass has no hits, the
        // third one gets index 1.
        turn.index = static_cast<int>(result->waves.size());
        turn.componentCreationPlan =
            GameComponentCreationPlan::mergeCreationPlans(std::move(creations));
        turn.nodes.reserve(pending.size());
        while (!pending.empty()) {
            // Moved out before anything is inserted, since inserting into the deque invalidates
            // references to its elements.
            DestroyNode node = std::move(pending.front());
            pending.pop_front();
            // Targets from an earlier working out are dropped. If the stack refuses the hit, it
            // stays in the plan without targets and skip() is true for it.
            node.destroyTargets.clear();
            GameCellOperationsVirtualStack& stack = stacks->get(*node.cell);
            if (stack.canApplyDestroy(node)) node.destroyTargets = stack.applyDestroy(node);
            for (const Ref<DestroyPlan>& each : setOffBy(node, activated, *stacks)) {
                // Its first wave comes right now.
                DestroyWave first = takeWave(*each);
                // Goes in front, so the chain reaction runs before the rest of the wave: with x
                // and y waiting, a powerup that hits a and b makes it a, b, x, y.
                pending.insert(pending.begin(), std::make_move_iterator(first.nodes.begin()),
                               std::make_move_iterator(first.nodes.end()));
                // The rest runs along with the other plans from the next pass on. A circle set off
                // in pass 2 has lost its centre, so its ring 1 comes in pass 3. Adding to the list
                // is possible here because the loop over it has ended.
                if (!each->waves.empty()) plans.push_back(each);
            }
            // Stored before the hits that it set off are handled, so a cause precedes its effects
            // within the wave.
            turn.nodes.push_back(std::move(node));
        }
        if (!turn.nodes.empty()) result->waves.push_back(std::move(turn));
    }
    return result;
}

Ref<DestroyPlan> DestroyPlan::createProgressiveDestroyPlan(
    DestroyerType type, Ref<DestroyPlan> plan, std::vector<IDestroyer*> activated,
    GameCellOperationsVirtualStackList* stacks) {
    // The plan must not be null, because the builder reads its waves without a test.
    std::vector<Ref<DestroyPlan>> plans;
    plans.push_back(std::move(plan));
    return createProgressiveDestroyPlan(type, std::move(plans), std::move(activated), stacks);
}

Ref<DestroyPlan> DestroyPlan::mergePlans(std::vector<Ref<DestroyPlan>> plans, DestroyerType type,
                                         bool uniqueCells) {
    Ref<DestroyPlan> result = make<DestroyPlan>(type);
    // Only a starting size; another plan may be longer.
    if (!plans.empty()) result->waves.reserve(plans.front()->waves.size());
    takeCreations(*result, plans);
    // Kept for all turns and not reset between them, so a cell hit in turn 1 by one plan isn't hit
    // in turn 3 by another. Cell indexes must stay below the size of the array.
    std::array<bool, maxBoardSide * maxBoardSide> used{};
    for (int turn = 0; !plans.empty(); ++turn) {
        DestroyWave merged;
        merged.index = turn;
        std::vector<GameComponentCreationPlan> creations;
        for (const Ref<DestroyPlan>& each : plans) {
            takeSwap(*result, *each);
            if (each->waves.empty()) continue;
            DestroyWave wave = takeWave(*each);
            if (!wave.componentCreationPlan.empty()) {
                creations.push_back(std::move(wave.componentCreationPlan));
            }
            if (uniqueCells) {
                std::erase_if(wave.nodes, [&](const DestroyNode& node) {
                    // The exchange marks the cell and returns its old mark: false the first time,
                    // which keeps the hit, and true afterwards, which erases it. Within a turn the
                    // plan listed first wins.
                    return std::exchange(used[static_cast<size_t>(node.cell->index())], true);
                });
            }
            if (merged.nodes.empty()) {
                merged.nodes = std::move(wave.nodes);
            } else {
                std::ranges::move(wave.nodes, std::back_inserter(merged.nodes));
            }
        }
        eraseWavelessPlans(plans);
        merged.componentCreationPlan =
            GameComponentCreationPlan::mergeCreationPlans(std::move(creations));
        // A wave that lost all its hits is still kept if it creates something. The index remains
        // that of the turn, so after a dropped turn it runs ahead of the position in the list.
        if (!merged.nodes.empty() || !merged.componentCreationPlan.empty()) {
            result->waves.push_back(std::move(merged));
        }
    }
    return result;
}

void DestroyPlan::createDestroyTargets(DestroyPlan& plan,
                                       GameCellOperationsVirtualStackList& stacks) {
    // Goes in order of time over the same stacks. Destroyed powerups aren't asked for their plans,
    // so waves and hits keep their number and order.
    for (DestroyWave& wave : plan.waves) {
        for (DestroyNode& node : wave.nodes) {
            GameCellOperationsVirtualStack& stack = stacks.get(*node.cell);
            if (stack.canApplyDestroy(node)) node.destroyTargets = stack.applyDestroy(node);
        }
    }
}

// ---- Shapes ----

Ref<DestroyPlan> DestroyPlan::getRay(DestroyerType first, DestroyerType type, GameCell& from,
                                     DirectionType direction, IDestroyer* destroyer) {
    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    plan->addWave().nodes.emplace_back(from, first, destroyer);
    // Each wave gets one cell until there is no neighbour left. From column 2 leftwards, on a row
    // without holes that starts at column 0, the waves hit 2, 1 and 0.
    for (GameCell* cell = from.getNeighborCell(direction, false); cell;
         cell = cell->getNeighborCell(direction, false)) {
        plan->addWave().nodes.emplace_back(*cell, type, destroyer);
    }
    return plan;
}

Ref<DestroyPlan> DestroyPlan::getThunderbolt(DestroyerType first, DestroyerType type,
                                             GameCell& center, ThunderboltType line,
                                             IDestroyer* destroyer) {
    using enum DirectionType;
    const bool row = line == ThunderboltType::HORIZONTAL;
    // Both rays start at the centre, and merging drops the second start. From column 2 of a full
    // row of five the waves are 2, then 1 and 3, then 0 and 4.
    return mergePlans({getRay(first, type, center, row ? LEFT : TOP, destroyer),
                       getRay(first, type, center, row ? RIGHT : BOTTOM, destroyer)},
                      type);
}

Ref<DestroyPlan> DestroyPlan::getSingleCross(DestroyerType first, DestroyerType type,
                                             GameCell& center, IDestroyer* destroyer) {
    // Both lines contain the centre, which merging keeps once. In the middle of a full board of
    // five by five this makes waves of 1, 4 and 4 cells.
    return mergePlans({getThunderbolt(first, type, center, ThunderboltType::HORIZONTAL, destroyer),
                       getThunderbolt(first, type, center, ThunderboltType::VERTICAL, destroyer)},
                      type);
}

Ref<DestroyPlan> DestroyPlan::getTripleCross(DestroyerType first, DestroyerType type,
                                             GameCell& center, IDestroyer* destroyer) {
    using enum DirectionType;
    // The first value is the neighbour where a ray starts, the second the way it runs. Corner
    // neighbours send two rays and side neighbours one, which fills three rows and three columns
    // without the centre. Far from the edges the first step covers 8 cells and the next 12.
    constexpr std::pair<DirectionType, DirectionType> rays[] = {
        {TOP_LEFT, LEFT},       {TOP_LEFT, TOP},       {TOP, TOP},
        {TOP_RIGHT, TOP},       {TOP_RIGHT, RIGHT},    {RIGHT, RIGHT},
        {BOTTOM_RIGHT, BOTTOM}, {BOTTOM_RIGHT, RIGHT}, {BOTTOM, BOTTOM},
        {BOTTOM_LEFT, BOTTOM},  {BOTTOM_LEFT, LEFT},   {LEFT, LEFT},
    };
    std::vector<Ref<DestroyPlan>> plans;
    for (const auto& [start, direction] : rays) {
        GameCell* from = center.getNeighborCell(start, false);
        // A start that lies off the board drops its rays: with the centre in the top left corner,
        // 4 of the 12 remain.
        if (from) plans.push_back(getRay(first, type, *from, direction, destroyer));
    }
    Ref<DestroyPlan> result = make<DestroyPlan>(type);
    result->addWave().nodes.emplace_back(center, first);
    const Ref<DestroyPlan> around = mergePlans(std::move(plans), type);
    // The centre already took wave 0, so every merged wave moves one later and addWave numbers it
    // anew.
    for (DestroyWave& wave : around->waves) result->addWave().nodes = std::move(wave.nodes);
    return result;
}

Ref<DestroyPlan> DestroyPlan::getCircle(DestroyerType first, DestroyerType type, GameCell& center,
                                        int radius, IDestroyer* destroyer) {
    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    plan->addWave().nodes.emplace_back(center, first);
    for (int ring = 1; ring <= radius; ++ring) {
        const std::vector<GameCell*> cells = cellsOfRing(center, ring);
        // A ring without cells makes no wave, but the count goes on. The index is the ring number,
        // so addWave, which numbers by position, isn't used here. With radius 0 only the centre is
        // hit.
        if (cells.empty()) continue;
        DestroyWave& wave = plan->waves.emplace_back();
        wave.index = ring;
        for (GameCell* each : cells) wave.nodes.emplace_back(*each, type, destroyer);
    }
    return plan;
}

}  // namespace match3
