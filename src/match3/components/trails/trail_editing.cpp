/*
 * Decides whether a piece of an ant or frog trail fits on a cell, and inserts it at the right
 * height in the cell's stack of components. The checks reduce a road shape to the sides it joins
 * and compare these with the portals, the exit and the travellers already there. They only read
 * the cell. The insertion checks nothing again, so a caller asks `canAddTrailEntity` first and
 * then calls `addTrailEntity` on the unchanged cell.
 */
#include "match3/components/trails/trail_editing.h"

#include <algorithm>

#include "match3/components/component_stacking.h"
#include "match3/components/portal/portal.h"
#include "match3/components/trails/game_object_trail.h"

namespace match3 {
namespace {

using enum GameComponentType;

/// The sides to which a piece of road leads.
struct Ways {
    explicit Ways(RoadPartType shape) : sides(availableDockingDirections(shape)) {}

    bool lead(DirectionType side) const {
        return std::find(sides.begin(), sides.end(), side) != sides.end();
    }
    // Two sides that face each other make a line: LEFT and RIGHT do, LEFT and TOP are a corner. A
    // piece with one side is neither.
    bool isLine() const { return sides.size() == 2 && sides[0] == oppositeDirection(sides[1]); }
    bool isEnd() const { return sides.size() == 1; }

    std::span<const DirectionType> sides;
};

/// The ways of the road on a cell.
std::optional<Ways> waysOn(const GameCell& cell, GameComponentType road) {
    const GameComponent* part = cell.getComponentByComponentType(road);
    if (!part) return std::nullopt;
    return Ways(part->params().roadPartType);
}

// Compares the type before it asks for the direction, so `portalDirection` sees only the params of
// portals of that type.
template <class Test>
bool anyPortal(const GameCell& cell, GameComponentType type, Test&& test) {
    return std::any_of(cell.components().begin(), cell.components().end(), [&](const auto& each) {
        return each->type() == type && test(portalDirection(each->params()));
    });
}

/// Where a traveller on the cell looks, if there is one.
std::optional<DirectionType> headingOn(const GameCell& cell, GameComponentType traveller) {
    const GameComponent* found = cell.getComponentByComponentType(traveller);
    if (!found) return std::nullopt;
    return found->params().directionType;
}

// An exit has no side of its own in this check and counts as an opening at the bottom, so a
// LEFT-RIGHT road may pass over it but a TOP-BOTTOM one may not.
bool crossesPortalOrExit(const GameCell& cell, const Ways& ways) {
    return anyPortal(cell, PORTAL, [&](DirectionType side) { return ways.lead(side); }) ||
           (cell.isExitPoint() && ways.lead(DirectionType::BOTTOM));
}

// Ant portals already on the cell must stay joined: the new piece has to lead to the side of each
// of them, or a portal would be cut off from the road.
bool canAddAntRoad(const GameCell& cell, const Ways& ways) {
    const auto leadsNowhere = [&](DirectionType side) { return !ways.lead(side); };
    if (crossesPortalOrExit(cell, ways) || anyPortal(cell, ANT_PORTAL, leadsNowhere)) return false;
    if (cell.contains(ANT_ROAD_PART)) {
        const std::optional<DirectionType> ant = headingOn(cell, ANT);
        // The new piece would replace the road under the ant. On a line the ant must look along
        // it: RIGHT fits LEFT-RIGHT, but not TOP-BOTTOM. A corner takes an ant with any heading.
        return !ant || !ways.isLine() || ways.lead(*ant);
    }
    const GameComponent* top = cell.getTopComponent();
    // Without a road here yet, only the topmost component is tested: it has to belong under the
    // items and be something that an ants' road may cover.
    return !top || (top->specification().isUnderGameItem &&
                    specificationOf(ANT_ROAD_PART).canHideComponent(top->type()));
}

// Stricter than the ants' road: each side needs a neighbouring cell, so a piece that points off
// the board is refused.
bool canAddFrogRoad(const GameCell& cell, const Ways& ways) {
    const auto leadsOut = [&](DirectionType side) { return !cell.hasNeighborCell(side); };
    if (crossesPortalOrExit(cell, ways) ||
        std::any_of(ways.sides.begin(), ways.sides.end(), leadsOut)) {
        return false;
    }
    if (cell.contains(FROG_ROAD_PART)) {
        const std::optional<DirectionType> frog = headingOn(cell, FROG);
        if (frog && !ways.lead(*frog)) return false;
        // Frog and finish stand only on end pieces, so a piece with two sides can't replace the
        // road beneath them. A frog that looks RIGHT accepts an end to the RIGHT, but neither an
        // end to the LEFT nor a LEFT-RIGHT line.
        return ways.isEnd() || (!frog && !cell.contains(FROG_FINISH));
    }
    return cell.components().empty() ||
           checkCanAddComponent(FROG_ROAD_PART, cell).canAddComponent();
}

}  // namespace

bool canAddTrailEntity(const GameCell& cell, std::string_view id) {
    // The very same component twice is refused; another variant of its kind goes on to the checks
    // below, as it may replace the present one.
    for (const Ref<GameComponent>& each : cell.components()) {
        if (each->id() == id) return false;
    }
    const GameComponentParams added = paramsOf(id);
    const std::optional<Ways> antRoad = waysOn(cell, ANT_ROAD_PART);
    const std::optional<Ways> frogRoad = waysOn(cell, FROG_ROAD_PART);
    const auto sameSide = [&](DirectionType side) { return side == added.directionType; };
    switch (added.componentType) {
        case ANT_ROAD_PART:
            return canAddAntRoad(cell, Ways(added.roadPartType));
        case ANT:
            // The same rule as for a road laid under an ant, seen from the ant's side.
            return antRoad && (!antRoad->isLine() || antRoad->lead(added.directionType));
        case ANT_PORTAL:
            // One side holds one portal at most, be it for items or for ants. Ant portals at
            // different sides of the road can share the cell.
            return antRoad && antRoad->lead(added.directionType) &&
                   !anyPortal(cell, PORTAL, sameSide) && !anyPortal(cell, ANT_PORTAL, sameSide);
        case FROG_ROAD_PART:
            return canAddFrogRoad(cell, Ways(added.roadPartType));
        case FROG:
            return frogRoad && frogRoad->isEnd() && frogRoad->lead(added.directionType) &&
                   !cell.contains(FROG_FINISH) &&
                   checkCanAddComponent(FROG, cell).canAddComponent();
        case FROG_FINISH:
            // With the road on top, neither a frog nor another finish can be standing on it. The
            // stack isn't empty here, since `frogRoad` was found in it.
            return frogRoad && frogRoad->isEnd() &&
                   cell.getTopComponent()->type() == FROG_ROAD_PART;
        default:
            return false;
    }
}

void addTrailEntity(GameCell& cell, Ref<GameComponent> component) {
    const GameComponentType type = component->type();
    GameComponent* former = type == ANT_PORTAL ? nullptr : cell.getComponentByComponentType(type);
    // This has to come before the index is worked out, because the removal shifts whatever lay
    // above the former piece.
    if (former) cell.removeComponent(*former);

    // Ants stand on portals, portals on the road, and the road on everything else of the floor.
    constexpr GameComponentTypes onAntRoad = {ANT, ANT_PORTAL};
    const std::span<const Ref<GameComponent>> stack = cell.components();
    size_t index = 0;
    switch (type) {
        case ANT_ROAD_PART:
            // Stops below the first ant or ant portal, so a new road slips in under them: a floor
            // piece with an ant above gives index 1.
            while (index < stack.size() && stack[index]->specification().isUnderGameItem &&
                   !onAntRoad.has(stack[index]->type())) {
                ++index;
            }
            break;
        case ANT:
        case ANT_PORTAL:
            // The last match wins. Over a road and a portal, an ant gets index 2, while another
            // portal gets 1 and lies directly on the road.
            for (size_t i = 0; i < stack.size(); ++i) {
                const bool below = stack[i]->type() == ANT_ROAD_PART ||
                                   (type == ANT && stack[i]->type() == ANT_PORTAL);
                if (below) index = i + 1;
            }
            break;
        default:
            index = static_cast<size_t>(checkCanAddComponent(type, cell).componentAddIndex);
            break;
    }
    if (type == ANT_ROAD_PART || type == FROG || type == FROG_FINISH) {
        cell.setItemType(GameItemType::NONE);
    }
    // New items can't come in through a portal's cell.
    if (type == ANT_PORTAL) cell.setType(GameCellType::ITEM);
    cell.insertComponent(std::move(component), static_cast<int>(index));
}

// The counterpart of `crossesPortalOrExit` for a road that was there first. Without an ants' road
// any id passes; with one, everything but item portals and exits is refused.
bool canAddGameComponent(const GameCell& cell, std::string_view id) {
    const std::optional<Ways> road = waysOn(cell, ANT_ROAD_PART);
    if (!road) return true;
    const GameComponentParams added = paramsOf(id);
    if (added.componentType == PORTAL) return !road->lead(portalDirection(added));
    return added.componentType == EXIT_POINT && !road->lead(DirectionType::BOTTOM);
}

}  // namespace match3
