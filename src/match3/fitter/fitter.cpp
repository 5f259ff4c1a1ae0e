/*
 * Searches the board for matching groups and turns them into one destroy plan. Groups collects
 * disjoint groups from the cells it is shown, planOf spreads each from its centre in waves, and
 * createDestroyPlan merges them, adds the powerups they leave and marks the swapped cells. The
 * checkFit methods announce the result by signal, even when it is null, while getDestroyPlanOnSwap
 * just returns it. initiate has to run whenever the board gets new contents, because announce
 * works from the list of clean-up objects it gathers.
 */
#include "match3/fitter/fitter.h"

#include <algorithm>
#include <bitset>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {
namespace {

using enum DirectionType;

/// The rows and columns that a group spans.
struct Bounds {
    // The group must not be empty. The members are initialised in the order of their declaration,
    // so top and left are ready when bottom and right copy them.
    explicit Bounds(const std::vector<GameCell*>& group)
        : top(group[0]->rowIndex()), bottom(top), left(group[0]->columnIndex()), right(left) {
        for (const GameCell* each : group) {
            top = std::min(top, each->rowIndex());
            bottom = std::max(bottom, each->rowIndex());
            left = std::min(left, each->columnIndex());
            right = std::max(right, each->columnIndex());
        }
    }
    bool oneRow() const { return top == bottom; }
    bool oneColumn() const { return left == right; }

    int top, bottom, left, right;
};

bool contains(const std::vector<GameCell*>& group, const GameCell* cell) {
    return std::find(group.begin(), group.end(), cell) != group.end();
}

GameCell* cellAt(const std::vector<GameCell*>& group, int row, int column) {
    const auto found = std::find_if(group.begin(), group.end(), [&](const GameCell* each) {
        return each->rowIndex() == row && each->columnIndex() == column;
    });
    return found == group.end() ? nullptr : *found;
}

/// Where the two lines of a group cross, or null.
GameCell* crossingOf(const std::vector<GameCell*>& group) {
    const auto joined = [&](const GameCell& cell, DirectionType one, DirectionType other) {
        // A missing neighbour comes as null, which no group contains, so the board's edge needs no
        // test of its own.
        return contains(group, cell.getNeighborCell(one)) ||
               contains(group, cell.getNeighborCell(other));
    };
    for (GameCell* each : group) {
        if (joined(*each, TOP, BOTTOM) && joined(*each, LEFT, RIGHT)) return each;
    }
    return nullptr;
}

/// Where the destruction of a group begins when nobody swapped: the middle of a line, the crossing
/// of two.
GameCell& centerOf(const std::vector<GameCell*>& group) {
    const Bounds bounds(group);
    GameCell* center = nullptr;
    if (bounds.oneRow()) {
        // Halves are rounded down: a row over columns 2 to 5 has its middle at column 3.
        center = cellAt(group, bounds.top, (bounds.left + bounds.right) / 2);
    } else if (bounds.oneColumn()) {
        center = cellAt(group, (bounds.top + bounds.bottom) / 2, bounds.left);
    } else {
        center = crossingOf(group);
    }
    // Covers a shape without a crossing, or a middle that isn't part of the group.
    return center ? *center : *group.front();
}

bool isItemBound(const GameComponent* component) {
    return component && component->specification().isAssociatingWithGameItem;
}

bool canReceivePowerup(const GameCell& cell) {
    return cell.hasFreeItem() || isItemBound(cell.getTopComponent());
}

/// The cell that the powerup of a group appears on when nobody swapped, or null: the middle, or
/// what is next to it and free. On a tie the right one wins, or the lower one.
GameCell* cellForPowerup(const std::vector<GameCell*>& group) {
    const Bounds bounds(group);
    if (bounds.oneRow() || bounds.oneColumn()) {
        // Goes from the centre in one direction to the first cell that can take a powerup and
        // counts the steps. Leaving the group yields null.
        const auto walk = [&](DirectionType direction) {
            GameCell* cell = &centerOf(group);
            int distance = 0;
            while (cell && contains(group, cell) && !canReceivePowerup(*cell)) {
                cell = cell->getNeighborCell(direction);
                ++distance;
            }
            const bool found = cell && contains(group, cell);
            return std::pair(found ? cell : nullptr, distance);
        };
        const auto [ahead, far] = walk(bounds.oneRow() ? RIGHT : BOTTOM);
        const auto [behind, near] = walk(bounds.oneRow() ? LEFT : TOP);
        // Take columns 2 to 5 with the centre 3 blocked: 4 and 2 are both one step away, and the
        // strict comparison picks 4. If 4 is blocked as well, 5 is two steps away and 2 wins. If
        // neither walk finds a cell, the result is null.
        return !ahead || (behind && near < far) ? behind : ahead;
    }
    const GameCell* crossing = crossingOf(group);
    GameCell* best = nullptr;
    // Starts with the extent of the whole shape, 4 for an L of three by three, which its arms, at
    // most 2 from the crossing, stay below. Among equally near cells the first in the group is
    // kept.
    int shortest = bounds.right - bounds.left + bounds.bottom - bounds.top;
    for (GameCell* each : group) {
        if (!canReceivePowerup(*each)) continue;
        if (!best) best = each;
        // Without a crossing there is no distance to compare, so the first suitable cell stands.
        if (!crossing) break;
        const int distance = std::abs(each->rowIndex() - crossing->rowIndex()) +
                             std::abs(each->columnIndex() - crossing->columnIndex());
        if (distance < shortest) {
            best = each;
            shortest = distance;
        }
    }
    return best;
}

/// What a group leaves: a thunderbolt across a line of four, a bomb for more.
std::optional<GameComponentCreationParams> powerupOf(const std::vector<GameCell*>& group,
                                                     GameCell& cell) {
    if (group.size() < 4) return std::nullopt;
    if (group.size() == 4) {
        GameComponentParams thunderbolt(GameComponentType::THUNDERBOLT);
        thunderbolt.itemType = cell.associatedItemType();
        // The bolt lies across the matched line, so a row of four gives a vertical one.
        thunderbolt.thunderboltType =
            Bounds(group).oneRow() ? ThunderboltType::VERTICAL : ThunderboltType::HORIZONTAL;
        return GameComponentCreationParams(cell, thunderbolt);
    }
    GameComponentParams bomb(GameComponentType::BOMB);
    // Five cells give level 1, six give level 2, seven or more give level 3.
    bomb.level = std::min(static_cast<int>(group.size()) - 4, 3);
    return GameComponentCreationParams(cell, bomb);
}

/// The hits that a matched cell gives to what lies beside it.
void addNeighborHits(GameCell& matched, const FitCells& group, GameItemType colour,
                     std::vector<GameComponent*>& multicellHit, std::vector<DestroyNode>& nodes) {
    // A matched item that is still covered doesn't hit its surroundings. A blocked cell without an
    // item does so if its top component is the one that counts as the item.
    if (matched.itemBlocked() && (matched.hasItem() || !isItemBound(matched.getTopComponent()))) {
        return;
    }
    for (DirectionType direction : swapDirections) {
        GameCell* neighbor = matched.getNeighborCell(direction);
        // Beside a match only blocked cells outside the group are hit; free items stay. A blocked
        // cell must have a top component, as it is dereferenced next.
        if (!neighbor || !neighbor->itemBlocked() || contains(*group, neighbor)) continue;
        GameComponent& top = *neighbor->getTopComponent();
        if (!top.canBeDestroyedBy(DestroyerType::NEIGHBOR_FITT)) continue;
        if (MulticellGameComponent* unit = top.asMulticell()) {
            GameComponent* base = unit->baseComponentUnit();
            // An object over several cells may border on several matched cells, yet one group hits
            // it once, at its base cell. An object of one cell gets a hit from each matched cell
            // beside it.
            if (std::find(multicellHit.begin(), multicellHit.end(), base) != multicellHit.end())
                continue;
            multicellHit.push_back(base);
            nodes.emplace_back(*unit->baseCell(), DestroyerType::NEIGHBOR_FITT);
        } else {
            nodes.push_back(DestroyNode::besideMatch(*neighbor, matched, group, colour,
                                                     DestroyerType::NEIGHBOR_FITT));
        }
    }
}

/// The plan of one group: it spreads from the centre along its lines, and what lies beside a cell
/// is hit one wave later than the cell.
Ref<DestroyPlan> planOf(const FitCells& group, GameCell& center) {
    const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::FITTER);
    // All cells of a group share their colour, so any of them could be asked.
    const GameItemType colour = group->front()->associatedItemType();
    std::vector<GameComponent*> multicellHit;

    plan->waves.reserve(group->size());
    plan->addWave().nodes.emplace_back(center, DestroyerType::FITTER);
    std::vector<DestroyNode> hits;
    addNeighborHits(center, group, colour, multicellHit, hits);
    // Each direction has its own cell that moves outwards in a straight line, so cells off the
    // lines through the centre aren't reached. The centre must lie where the group's lines meet.
    GameCell* frontier[std::size(swapDirections)];
    for (size_t i = 0; i < std::size(frontier); ++i) {
        frontier[i] = center.getNeighborCell(swapDirections[i]);
    }
    // For a row over columns 2 to 4 with centre 3, the first wave is 3. The second holds 2 and 4
    // with the hits beside 3. The next pass finds no more matched cells but still delivers the
    // hits beside 2 and 4 as a third wave, then the loop ends.
    for (bool found = true; found;) {
        found = false;
        std::vector<DestroyNode> wave = std::move(hits);
        // A vector that was moved from has no guaranteed contents, so it is emptied before hits
        // for the next wave are gathered.
        hits.clear();
        for (size_t i = 0; i < std::size(frontier); ++i) {
            GameCell* cell = frontier[i];
            // A direction that has left the group stays on that outside cell and adds nothing in
            // later passes.
            if (!cell || !contains(*group, cell)) continue;
            found = true;
            wave.emplace_back(*cell, DestroyerType::FITTER);
            addNeighborHits(*cell, group, colour, multicellHit, hits);
            frontier[i] = cell->getNeighborCell(swapDirections[i]);
        }
        if (!wave.empty()) plan->addWave().nodes = std::move(wave);
    }
    return plan;
}

bool canStart(const GameCell& cell) {
    // An item still to be drawn has no colour yet and can't be compared with others.
    return cell.hasItem(true) && !cell.itemBlockedForFitting() &&
           cell.associatedItemType() != GameItemType::SOME;
}

/// Takes in the group through a cell, if there is one that shares no cell with those before.
struct Groups {
    void look(GameCell& start) {
        if (used[static_cast<size_t>(start.index())] || !canStart(start) ||
            !start.wouldFit(start.associatedItemType())) {
            return;
        }
        const CellRun run = start.getFitNeighborCells(start.associatedItemType());
        std::vector<GameCell*> cells;
        cells.reserve(run.size() + 1);
        cells.assign(run.begin(), run.end());
        // The starting cell goes last on purpose: after a swap createDestroyPlan takes the back of
        // the group as the place for the powerup.
        cells.push_back(&start);
        const auto taken = [&](const GameCell* each) {
            return used[static_cast<size_t>(each->index())];
        };
        // One cell already in use rejects the whole group, so the order in which cells are looked
        // at decides which of two overlapping groups survives.
        if (std::any_of(cells.begin(), cells.end(), taken)) return;
        for (const GameCell* each : cells) used.set(static_cast<size_t>(each->index()));
        // The cells are shared and constant from here on, so plans and lists of moves can hold the
        // same group without copying it.
        found.push_back(std::make_shared<const std::vector<GameCell*>>(std::move(cells)));
    }

    std::vector<FitCells> found;
    std::bitset<maxBoardSide * maxBoardSide> used;
};

/// Whether a free item lies on an object that leaves by itself: it goes only together with one.
bool carriesItem(GameComponent& component) {
    // Expects a component that spans several cells; asMulticell isn't tested for null.
    const std::vector<GameCell*>& cells = component.asMulticell()->componentUnitsCells();
    return std::any_of(cells.begin(), cells.end(),
                       [](const GameCell* each) { return each->hasFreeItem(); });
}

}  // namespace

void Fitter::initiate() {
    cleanUpComponents_.clear();
    std::vector<const GameComponent*> seen;
    for (GameCell& cell : scope_.field().gameCells()) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (!each->specification().isCleanUp) continue;
            MulticellGameComponent* unit = each->asMulticell();
            // Each unit of a large object leads to the same base, so the object is listed once
            // however many cells it covers.
            GameComponent* component = unit ? unit->baseComponentUnit() : each.get();
            if (std::find(seen.begin(), seen.end(), component) == seen.end()) {
                seen.push_back(component);
                cleanUpComponents_.emplace_back(component);
            }
            // A cell contributes at most one clean-up object, the first in its list of components.
            break;
        }
    }
}

std::vector<FitCells> Fitter::getFitCellsFor(std::span<GameCell* const> cells) const {
    Groups groups;
    for (GameCell* each : cells) groups.look(*each);
    // The move is spelled out because a member of a local object isn't moved implicitly on return.
    return std::move(groups.found);
}

void Fitter::checkFitCells() {
    Groups groups;
    // Each cell serves as a start in board order; cells of groups already found are turned away
    // quickly by the used bits.
    for (GameCell& each : scope_.field().gameCells()) groups.look(each);
    announce(std::move(groups.found), nullptr);
}

void Fitter::checkFitCellsFor(GameCell& first, GameCell& second) {
    const Swap swap{&first, &second};
    announce(getFitCellsFor(std::array{&first, &second}), &swap);
}

void Fitter::announce(std::vector<FitCells> groups, const Swap* swap) {
    std::vector<Ref<DestroyPlan>> leaving;
    // An object that has left the board is dropped from the list. One that isn't clean yet, or
    // carries no free item, stays for a later search. One that is ready adds its plan and is
    // dropped, so the searches nested in the dispatch below don't send it off again.
    std::erase_if(cleanUpComponents_, [&](const Ref<GameComponent>& each) {
        if (!each->cell()) return true;
        if (!each->isClean(nullptr) || !carriesItem(*each)) return false;
        leaving.push_back(
            each->asDestroyer()->getDefaultDestroyPlan(DestroyerType::CLEAN_UP_COMPONENTS_CLEANER));
        return true;
    });
    const Ref<DestroyPlan> plan =
        createDestroyPlan(std::move(groups), std::move(leaving), swap, true);
    // A null plan is sent too, since it tells the board that nothing is left to destroy. The local
    // reference keeps the plan alive while the whole cascade runs inside this call.
    scope_.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
}

// The two cells must already have changed places. Clean-up objects are left out and their list
// isn't touched, so this can be used to try a move. Without a match the result is null.
Ref<DestroyPlan> Fitter::getDestroyPlanOnSwap(GameCell& first, GameCell& second, bool progressive) {
    const Swap swap{&first, &second};
    return createDestroyPlan(getFitCellsFor(std::array{&first, &second}), {}, &swap, progressive);
}

Ref<DestroyPlan> Fitter::createDestroyPlan(std::vector<FitCells> groups,
                                           std::vector<Ref<DestroyPlan>> plans, const Swap* swap,
                                           bool progressive) const {
    if (groups.empty() && plans.empty()) return nullptr;
    std::vector<GameComponentCreationParams> powerups;
    for (const FitCells& group : groups) {
        GameCell* center = &centerOf(*group);
        // After a swap each group was found from one of the two cells, so if the first isn't in
        // it, the second is.
        if (swap) center = contains(*group, swap->first) ? swap->first : swap->second;
        plans.push_back(planOf(group, *center));
        // After a swap the powerup appears where the piece went that made the match.
        GameCell* cell = group->size() < 4 ? nullptr
                         : swap            ? group->back()
                                           : cellForPowerup(*group);
        // Null for groups below four cells and when no cell can take a powerup; the group is
        // destroyed all the same.
        if (!cell) continue;
        if (auto powerup = powerupOf(*group, *cell)) powerups.push_back(std::move(*powerup));
    }
    Ref<DestroyPlan> plan = DestroyPlan::mergePlans(std::move(plans), DestroyerType::FITTER, false);
    // A plan that consists just of leaving clean-up objects isn't credited to the swap.
    if (swap && !groups.empty()) {
        plan->cellsSwaped = true;
        plan->swapedBaseCell = swap->first;
        plan->swapedWithCell = swap->second;
        for (DestroyWave& wave : plan->waves) {
            for (DestroyNode& node : wave.nodes) {
                // A node on the first cell gets both marks, a node on the second just swapedCell.
                // They are set before the progressive plan is derived from this one.
                node.swapedBase = node.cell == swap->first;
                node.swapedCell = node.swapedBase || node.cell == swap->second;
            }
        }
    }
    if (progressive) plan = DestroyPlan::createProgressiveDestroyPlan(DestroyerType::FITTER, plan);
    if (!powerups.empty()) {
        // There is a first wave, as every powerup comes from a group and planOf starts with the
        // centre. Since the board creates a wave's objects right after its hits, the powerup
        // appears once the centre is destroyed.
        plan->waves.front().componentCreationPlan =
            GameComponentCreationPlan::getPlanForCreationComponents(std::move(powerups),
                                                                    GameObjectCreatorType::FITTER);
    }
    // Moved last, because the loop and the swap test above still read the groups, and set on the
    // plan that is actually returned.
    plan->destroyedFittedCells = std::move(groups);
    return plan;
}

}  // namespace match3
