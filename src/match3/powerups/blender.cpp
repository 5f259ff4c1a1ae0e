/*
 * Builds the destroy plans of a blender without applying them. Swapped, it clears the colour of
 * its partner, turns a thunderbolt's colour into more thunderbolts or clears the board together
 * with another blender; set off otherwise, it first picks a colour. The virtual stacks hold what
 * the cells will look like after the hits planned so far, so the helpers that share one list must
 * run in the order in which the hits happen. The thunderbolt swap is the exception to planning
 * only: it also puts its new thunderbolts on the real board while the plan is made.
 */
#include "match3/powerups/blender.h"

#include <algorithm>
#include <cmath>

#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/game_field.h"
#include "match3/fitter/fitter.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/thunderbolt.h"

namespace match3 {

using enum DestroyerType;
using Stack = GameCellOperationsVirtualStack;
using StackList = GameCellOperationsVirtualStackList;

namespace {

bool isItemBound(const GameComponent* component) {
    return component && component->specification().isAssociatingWithGameItem;
}

bool holdsPiece(const GameCell& cell, GameItemType colour) {
    return cell.hasItem(true) && cell.associatedItemType() == colour;
}

/// Whether the item, or what stands for it, is what a hit would meet.
bool isPieceOnTop(const Stack& stack) {
    // Asks the virtual stack, not the board. An item counts as on top when nothing else is in the
    // cell or when the top component lies under items.
    const GameComponent* top = stack.getCurrentTopComponent();
    return isItemBound(top) || (stack.hasItem() && (!top || top->specification().isUnderGameItem));
}

/// The objects beside a cleared cell are hit, one beside two such cells twice.
void addNeighborComponentsToDestroy(GameCell& cell, DestroyerType type, DestroyWave& wave) {
    FitCells cleared;
    for (DirectionType direction : swapDirections) {
        GameCell* neighbor = cell.getNeighborCell(direction);
        // The blocked check comes first because the top component is used without a null check.
        if (!neighbor || !neighbor->itemBlocked() ||
            !neighbor->getTopComponent()->canBeDestroyedBy(type)) {
            continue;
        }
        // Made on the first hit, then shared by the nodes of this call, so a cell with no such
        // neighbours allocates nothing.
        if (!cleared) cleared = std::make_shared<const std::vector<GameCell*>>(1, &cell);
        wave.nodes.push_back(
            DestroyNode::besideMatch(*neighbor, cell, cleared, cell.associatedItemType(), type));
    }
}

/// The powerups that the match of a swap earns are made although the blender takes the cells.
void addEarnedPowerups(DestroyPlan& plan, const Ref<DestroyPlan>& match) {
    if (match && !match->waves.front().componentCreationPlan.empty()) {
        // The list is moved, so the match no longer has it afterwards. Both plans need at least
        // one wave here.
        plan.waves.front().componentCreationPlan =
            std::move(match->waves.front().componentCreationPlan);
    }
}

}  // namespace

bool Blender::goesOffInExchangeFor(const GameCell& other) const {
    return other.hasFreeItem();
}

std::optional<DestroyerType> Blender::getDestroyerTypeOnSwap(GameCell& first, GameCell& second) {
    // A free item on the other cell settles the type before a partner is looked for.
    if ((cell() == &first ? second : first).hasFreeItem()) return BLENDER_ITEM;
    const Powerup* partner = partnerInSwap(first, second);
    if (!partner) return BLENDER;
    return partner->type() == GameComponentType::THUNDERBOLT ? BLENDER_THUNDERBOLT_SWAP
                                                             : BLENDER_BLENDER;
}

Ref<DestroyPlan> Blender::getDestroyPlanOnSwap(GameCell& first, GameCell& second, bool) {
    Powerup* partner = partnerInSwap(first, second);
    if (partner && partner->type() == GameComponentType::BLENDER) {
        // Returns before the fitter is asked, so a swap of two blenders adds no earned powerups,
        // and planWithBlender marks the swap itself.
        return planWithBlender(*partner, first, second);
    }
    // Must come before planWithThunderbolt, which adds components to the board and would change
    // what the fitter sees. The result may be null when the swap makes no match.
    const Ref<DestroyPlan> match = scope()->fitter().getDestroyPlanOnSwap(first, second, false);
    Ref<DestroyPlan> plan;
    if (!partner) {
        const GameCell& other = cell() == &first ? second : first;
        // Without a partner there must be a colour to take: a free item, or a top component that
        // stands for one. Otherwise the swap gives no plan.
        if (!other.hasFreeItem() && !isItemBound(other.getTopComponent())) return nullptr;
        StackList stacks;
        plan = DestroyPlan::createProgressiveDestroyPlan(
            BLENDER_ITEM, planForColour(other.associatedItemType(), BLENDER_ITEM, stacks), {this},
            &stacks);
        addEarnedPowerups(*plan, match);
    } else if (partner->type() == GameComponentType::THUNDERBOLT) {
        plan = planWithThunderbolt(static_cast<Thunderbolt&>(*partner));
        // The earned powerups go to the last plan of the queue, so they appear after the last
        // thunderbolt has fired and are not in the way of the earlier ones.
        addEarnedPowerups(*plan->getQueue().back(), match);
    } else {
        return nullptr;
    }
    markSwap(*plan, first, second);
    return plan;
}

// ---- One colour ----

Ref<DestroyPlan> Blender::planForColour(GameItemType colour, DestroyerType type,
                                        StackList& stacks) {
    const Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    DestroyWave& cleared = plan->addWave();
    cleared.nodes.emplace_back(*cell(), type);
    // Kept outside the plan until the loop is over, so that the plan's waves do not grow while
    // `cleared` still refers to one of them.
    DestroyWave beside{.index = 1};
    addNeighborComponentsToDestroy(*cell(), NEIGHBOR_BLENDER, beside);
    for (GameCell& each : cell()->gameField().gameCells()) {
        if (!holdsPiece(each, colour) || !canClear(each, stacks)) continue;
        // Only the blender's own cell carries the caller's type; the pieces are hit as BLENDER
        // whatever set the blender off.
        cleared.nodes.emplace_back(each, BLENDER, this);
        // Where a cover takes the hit, the piece stays and the objects beside it are spared.
        if (isPieceOnTop(stacks.get(each))) {
            addNeighborComponentsToDestroy(each, NEIGHBOR_BLENDER_FITT, beside);
        }
    }
    if (!beside.nodes.empty()) plan->waves.push_back(std::move(beside));
    return plan;
}

bool Blender::canClear(GameCell& target, StackList& stacks) {
    const Stack& stack = stacks.get(target);
    const GameComponent* top = stack.getCurrentTopComponent();
    // A cell that holds nothing but something lying under items is refused, even if that could be
    // destroyed.
    return (stack.hasItem() || (top && !top->specification().isUnderGameItem)) &&
           stack.canApplyDestroy(DestroyNode(target, BLENDER, this));
}

Ref<DestroyPlan> Blender::getDestroyPlan(DestroyerType type, StackList& stacks) {
    // The same stacks serve the choice and the plan, so both judge a cell by the same earlier
    // hits.
    return planForColour(chooseColour(stacks), type, stacks);
}

/// The second rarest colour, and one that no other blender of the same chain has taken if there is
/// any.
GameItemType Blender::chooseColour(StackList& stacks) {
    constexpr DestroyerTypes blenders = {BLENDER, BLENDER_ITEM,
                                         BLENDER_THUNDERBOLT_COMPONENT_CREATOR};
    struct Colour {
        GameItemType type;
        int count = 0;
        bool taken = false;
    };
    std::array<Colour, realItems.size()> colours;
    // The count below uses the item type as an index, so realItems[i] must be the type with the
    // value i.
    for (size_t i = 0; i < colours.size(); ++i) colours[i].type = realItems[i];

    for (GameCell& each : cell()->gameField().gameCells()) {
        if (!each.hasItem(true) || !isRealItem(each.associatedItemType())) continue;
        Colour& colour = colours[static_cast<size_t>(each.associatedItemType())];
        const std::span<const DestroyNode> hits = stacks.get(each).appliedDestroyStack();
        const auto byBlender = std::find_if(hits.begin(), hits.end(), [&](const DestroyNode& hit) {
            return blenders.has(hit.destroyerType);
        });
        if (byBlender != hits.end()) {
            // One blender hit is enough to mark the colour. The cell itself drops out only if that
            // hit reached the piece; if it took just a cover, the piece may still be counted.
            colour.taken = true;
            const auto isPiece = [](const DestroyTarget& target) {
                return !target.targetComponent || (target.targetComponentDestroyed() &&
                                                   isItemBound(target.targetComponent.get()));
            };
            const DestroyTargets& targets = byBlender->destroyTargets;
            if (std::any_of(targets.begin(), targets.end(), isPiece)) continue;
        }
        if (canClear(each, stacks)) ++colour.count;
    }

    const auto isFree = [](const Colour& each) { return each.count > 0 && !each.taken; };
    const bool anyFree = std::any_of(colours.begin(), colours.end(), isFree);
    FixedList<Colour, realItems.size()> choice;
    for (const Colour& each : colours) {
        // With a free colour around, only untaken ones pass; with none, the test turns round and
        // the taken ones pass.
        if (each.count > 0 && each.taken == !anyFree) choice.push_back(each);
    }
    // Also guards the index below, since size() - 1 would wrap around for an empty list.
    if (choice.empty()) return GameItemType::ITEM1;
    std::stable_sort(choice.begin(), choice.end(),
                     [](const Colour& a, const Colour& b) { return a.count < b.count; });
    // Counts of 7, 4, 9 and 4 sort to 4, 4, 7, 9. The sort is stable, so index 1 is the later of
    // the two fours. A single candidate is taken itself.
    return choice[std::min<size_t>(1, choice.size() - 1)].type;
}

// ---- With a thunderbolt ----

Ref<DestroyPlan> Blender::planWithThunderbolt(Thunderbolt& swapped) {
    StackList stacks;
    const Ref<DestroyPlan> plan = make<DestroyPlan>(BLENDER_THUNDERBOLT_SWAP);
    plan->ignoreCreationComponents = true;
    const auto hit = [&stacks](DestroyWave& wave, DestroyNode node) {
        // Applies the hit to the virtual stack at once and keeps its targets in the node, so that
        // later steps see the cell as already hit.
        node.destroyTargets = stacks.get(*node.cell).applyDestroy(node);
        wave.nodes.push_back(std::move(node));
    };

    // The whole colour turns into thunderbolts.
    std::vector<Ref<GameComponent>> waiting;
    DestroyWave turned;
    hit(turned, DestroyNode(*cell(), BLENDER_THUNDERBOLT_SWAP));
    for (GameCell& each : cell()->gameField().gameCells()) {
        if (!holdsPiece(each, swapped.associatedItemType())) continue;
        DestroyNode node(each, BLENDER_THUNDERBOLT_COMPONENT_CREATOR);
        GameComponent* top = each.itemBlocked() ? each.getTopComponent() : nullptr;
        // A bare piece, or one bound to a component that is no destroyer, is replaced by a new
        // thunderbolt. The hit goes first, so that the stack loses the old piece before it gets
        // the new component.
        if (!top || (isItemBound(top) && !top->asDestroyer())) {
            hit(turned, std::move(node));
            waiting.push_back(placeThunderbolt(each, *plan, stacks));
        } else if (each.itemBlockedForFitting()) {
            continue;
        } else if (isItemBound(top)) {
            // A destroyer already standing here is kept. Its node is listed without being applied,
            // and it waits for its turn like the new thunderbolts.
            turned.nodes.push_back(std::move(node));
            waiting.emplace_back(top);
        } else {
            // Any other cover just takes the hit, and no thunderbolt is made under it.
            hit(turned, std::move(node));
        }
    }

    // What lies beside the blender is hit, and whatever has been set off so far goes on: the
    // ladybugs leave, a totem takes what lies on it along.
    std::vector<IDestroyer*> activated{this};
    std::vector<Ref<DestroyPlan>> after;
    for (const DestroyNode& each : turned.nodes) {
        std::ranges::move(DestroyPlan::setOffBy(each, activated, stacks),
                          std::back_inserter(after));
    }
    // Moved only now, because the loop above reads the nodes and their targets.
    plan->waves.push_back(std::move(turned));
    const Ref<DestroyPlan> beside = make<DestroyPlan>(NEIGHBOR_BLENDER);
    addNeighborComponentsToDestroy(*cell(), NEIGHBOR_BLENDER, beside->addWave());
    after.push_back(beside);
    const Ref<DestroyPlan> chain = DestroyPlan::createProgressiveDestroyPlan(
        NEIGHBOR_BLENDER, std::move(after), activated, &stacks);
    for (DestroyWave& wave : chain->waves) {
        // Skipped nodes and the waves they leave empty are dropped, so the plan gets no idle
        // waves.
        std::erase_if(wave.nodes, [](const DestroyNode& each) { return each.skip(); });
        if (!wave.nodes.empty()) plan->addWave().nodes = std::move(wave.nodes);
    }

    fireInTurn(swapped, std::move(waiting), std::move(activated), *plan, stacks);
    return plan;
}

void Blender::fireInTurn(Thunderbolt& first, std::vector<Ref<GameComponent>> waiting,
                         std::vector<IDestroyer*> activated, DestroyPlan& plan, StackList& stacks) {
    // The swapped thunderbolt may also be in `waiting`, as its own cell can hold the colour; the
    // erase at the head of the loop keeps it from firing twice.
    Ref<GameComponent> next(&first);
    const auto takeHit = [&](DestroyNode& node, const DestroyTarget& target) {
        if (!target.targetComponentDestroyed()) return;
        IDestroyer* destroyer = target.targetComponent->asDestroyer();
        if (!destroyer) return;
        // The firing thunderbolt's own destruction is credited to the blender.
        if (target.targetComponent == next) node.destroyer = Ref<IDestroyer>(this);
        // A destroyer lost to this line has had its turn within it and must not be drawn later.
        std::erase(waiting, target.targetComponent);
        if (!std::ranges::count(activated, destroyer)) activated.push_back(destroyer);
    };
    while (next) {
        std::erase(waiting, next);
        activated.push_back(next->asDestroyer());
        Ref<DestroyPlan> line = DestroyPlan::createProgressiveDestroyPlan(
            BLENDER_THUNDERBOLT, next->asDestroyer()->getDefaultDestroyPlan(BLENDER_THUNDERBOLT),
            activated, &stacks);
        for (DestroyWave& wave : line->waves) {
            for (DestroyNode& node : wave.nodes) {
                for (const DestroyTarget& target : node.destroyTargets) takeHit(node, target);
            }
        }
        plan.nextDestroyPlans.push_back(std::move(line));
        const auto left = static_cast<int>(waiting.size());
        // The choice stays in `waiting` until the next round removes it, so the list shrinks and
        // the loop ends. With three waiting and one destroyed by the line, the draw is between
        // indexes 0 and 1.
        next = left == 0 ? nullptr : waiting[static_cast<size_t>(scope()->random().below(left))];
    }
}

Ref<GameComponent> Blender::placeThunderbolt(GameCell& target, DestroyPlan& plan,
                                             StackList& stacks) {
    GameComponentParams params(GameComponentType::THUNDERBOLT);
    params.itemType = target.associatedItemType();
    // One draw for each new thunderbolt, in cell order and before the draws of fireInTurn; another
    // order gives other results from the same random sequence.
    params.thunderboltType =
        scope()->random().below(2) == 0 ? ThunderboltType::HORIZONTAL : ThunderboltType::VERTICAL;
    GameComponentCreationNode creation(target, GameObjectCreatorType::BLENDER_THUNDERBOLT,
                                       GameComponentCreationParams(target, params));
    // Must precede addComponent, because it fills in createdComponent. Stack and board then share
    // the same component.
    stacks.get(target).applyCreationNode(creation, *scope());
    target.addComponent(creation.createdComponent);
    plan.componentsToCreateAfterDestroy.push_back(std::move(*creation.creationParams));
    return creation.createdComponent;
}

// ---- With another blender ----

Ref<DestroyPlan> Blender::planWithBlender(Powerup& other, GameCell& first, GameCell& second) {
    const GameField& field = second.gameField();
    // On 9 by 9 cells this is about 12.7, which gives a radius of 13, while the farthest corners
    // are about 11.3 apart. The circle therefore covers the board wherever the swap takes place.
    const double diagonal = std::hypot(field.rowCount(), field.columnCount());
    Ref<DestroyPlan> plan = DestroyPlan::getCircle(BLENDER_BLENDER, BLENDER_BLENDER, second,
                                                   static_cast<int>(diagonal) + 1, &other);
    markSwap(*plan, first, second);
    // The cells of both blenders are hit at the same time.
    std::vector<DestroyNode>& ring = plan->waves[1].nodes;
    const auto onFirst = std::find_if(ring.begin(), ring.end(),
                                      [&](const DestroyNode& each) { return each.cell == &first; });
    plan->waves[0].nodes.push_back(std::move(*onFirst));
    ring.erase(onFirst);
    // Both blenders are passed as already activated, since this plan is their joint effect.
    return DestroyPlan::createProgressiveDestroyPlan(BLENDER_BLENDER, std::move(plan),
                                                     {this, &other});
}

}  // namespace match3
