/*
 * Knows on which sides road pieces open, turns a heading on a piece into the way out of it, and
 * builds trails from the pieces on a board. TrailFinder starts from a traveller, goes from cell to
 * cell by neighbours and portals, and strikes each piece off its list; a road that breaks the
 * rules given for ants or frogs ends in an error. moveAlongTrail shifts the contents of a trail's
 * cells. Portals must be linked before trails are sought, because the walk goes straight to the
 * partner's cell.
 */
#include "match3/components/trails/game_object_trail.h"

#include <algorithm>

#include "match3/components/portal/portal.h"
#include "match3/field/game_field.h"

namespace match3 {

using enum GameComponentType;

// ---- Pieces of road ----

std::span<const DirectionType> availableDockingDirections(RoadPartType shape) {
    using enum DirectionType;
    // The rows have to follow the order of RoadPartType, which is the index here. The assertion
    // below checks their number, not their order.
    static constexpr std::array<DirectionType, 2> sides[] = {
        {TOP, RIGHT},  {TOP, LEFT},   {RIGHT, BOTTOM}, {LEFT, BOTTOM},  // corners
        {LEFT, RIGHT}, {TOP, BOTTOM},                                   // lines
        {TOP},         {RIGHT},       {LEFT},          {BOTTOM},        // ends
    };
    static_assert(std::ssize(sides) == countOf<RoadPartType>());
    // Ends have one side; the second entry of their row is filler that this count keeps out of the
    // result.
    const size_t count = shape < RoadPartType::BOTTOM_START ? 2 : 1;
    return std::span(sides[indexOf(shape)]).first(count);
}

namespace {

bool contains(std::span<const DirectionType> sides, DirectionType side) {
    return std::find(sides.begin(), sides.end(), side) != sides.end();
}

/// The first side that isn't the given one.
std::optional<DirectionType> otherSide(std::span<const DirectionType> sides, DirectionType side) {
    for (DirectionType each : sides) {
        if (each != side) return each;
    }
    return std::nullopt;
}

}  // namespace

// A heading to which the piece opens is kept. Otherwise the traveller came in at the opposite side
// and turns: on a piece with TOP and RIGHT, BOTTOM leads to RIGHT and LEFT to TOP. A heading that
// fits neither way gives nothing.
std::optional<DirectionType> getMoveDirectionForMovingObjectDirection(RoadPartType shape,
                                                                      DirectionType heading) {
    const std::span<const DirectionType> sides = availableDockingDirections(shape);
    if (contains(sides, heading)) return heading;
    const DirectionType from = oppositeDirection(heading);
    return contains(sides, from) ? otherSide(sides, from) : std::nullopt;
}

double getRotationForMoveDirection(RoadPartType shape, DirectionType side) {
    const std::span<const DirectionType> sides = availableDockingDirections(shape);
    if (!contains(sides, side)) return 0;
    const std::optional<DirectionType> from = otherSide(sides, side);
    // The step in and the step out are added. From TOP to RIGHT that is one row down plus one
    // column right, hence a diagonal; on a straight piece or an end both steps are equal and the
    // direction stays.
    const MoveVector in = moveVector(from ? oppositeDirection(*from) : side);
    const MoveVector out = moveVector(side);
    return rotation(getDirectionByMoveOffset(in.columns + out.columns, in.rows + out.rows));
}

// ---- Trails ----

namespace {

/// The ant or the frog on a cell, or null.
TrailMovingGameObject* travellerOn(const GameCell& cell) {
    for (const Ref<GameComponent>& each : cell.components()) {
        if (each->type() == ANT || each->type() == FROG) {
            return static_cast<TrailMovingGameObject*>(each.get());
        }
    }
    return nullptr;
}

}  // namespace

TrailMovingGameObject* GameObjectTrailPart::trailMovingGameObject() const {
    return travellerOn(*cell_);
}

Portal* GameObjectTrailPart::getPortalByDirection(DirectionType side) const {
    for (const Ref<GameComponent>& each : cell_->components()) {
        Portal* portal = each->type() == ANT_PORTAL ? each->asPortal() : nullptr;
        if (portal && portal->directionType() == side) return portal;
    }
    return nullptr;
}

std::vector<GameCell*> GameObjectTrail::trailPartsCells() const {
    std::vector<GameCell*> cells;
    for (const GameObjectTrailPart& each : parts_) cells.push_back(&each.cell());
    return cells;
}

const GameObjectTrailPart* GameObjectTrail::getTrailPartForCell(const GameCell& cell) const {
    const auto found =
        std::find_if(parts_.begin(), parts_.end(),
                     [&](const GameObjectTrailPart& each) { return &each.cell() == &cell; });
    return found == parts_.end() ? nullptr : &*found;
}

CycledSwapPlan moveAlongTrail(std::vector<GameCell*> cells) {
    // Travellers are untied from their cells while the plan is built, so that they move with the
    // rest. The returned plan is constructed before letGo is destroyed, so they are tied again
    // after the move, and also when it throws.
    struct LetGo {
        explicit LetGo(const std::vector<GameCell*>& cells) {
            for (const GameCell* each : cells) {
                if (TrailMovingGameObject* traveller = travellerOn(*each)) {
                    travellers.push_back(traveller);
                    traveller->setCellTied(false);
                }
            }
        }
        ~LetGo() {
            for (TrailMovingGameObject* each : travellers) each->setCellTied(true);
        }
        std::vector<TrailMovingGameObject*> travellers;
    } const letGo(cells);
    return CycledSwapPlan(std::move(cells), true, true);
}

// ---- Finding them ----

void TrailRules::fail(std::string_view message) const {
    throw DataError(format("%s:: %s", manager, message));
}

namespace {

/// Walks along the roads and takes each piece off its list once a trail has it.
class TrailFinder {
public:
    TrailFinder(GameField& field, const TrailRules& rules) : rules_(rules) {
        for (GameCell& each : field.gameCells()) {
            // A traveller off the road doesn't count as a start.
            if (!each.contains(rules.roadPart)) continue;
            roads_.push_back(&each);
            if (each.contains(rules.movingGameObject)) starts_.push_back(&each);
        }
    }

    std::vector<Ref<GameObjectTrail>> run() {
        std::vector<Ref<GameObjectTrail>> trails;
        if (starts_.empty() && !roads_.empty()) rules_.fail(rules_.nobodyOnIt);
        while (!starts_.empty()) trails.push_back(follow(*starts_.back()));
        // follow also removes the starts that it passes, so a ring with three ants gives one
        // trail. Pieces still left were reached from no traveller, such as road behind the frog.
        if (!roads_.empty()) rules_.fail(rules_.partsLeftOver);
        return trails;
    }

private:
    using Direction = std::optional<DirectionType>;

    Ref<GameObjectTrail> follow(GameCell& start) {
        std::vector<GameObjectTrailPart> parts;
        GameCell* cell = &start;
        Direction direction = wayOfTraveller(start);
        while (true) {
            // Striking the piece off on arrival is what lets the search below recognise one that
            // was met before.
            std::erase(roads_, cell);
            std::erase(starts_, cell);
            // fail throws, so the direction can be read from here on.
            if (!direction) rules_.fail(rules_.leadsNowhere);
            parts.emplace_back(*cell, *direction,
                               getRotationForMoveDirection(shapeOf(*cell), *direction));
            // The finish is added as a part before the walk ends, so the trail includes it.
            if (!rules_.closed && cell->contains(FROG_FINISH)) break;

            const Portal* portal = parts.back().getPortalByDirection(*direction);
            GameCell* next =
                portal ? portal->satellite()->cell() : cell->getNeighborCell(*direction);
            if (rules_.closed && next == &start) break;
            // A piece that was met before would lead round for ever.
            if (std::find(roads_.begin(), roads_.end(), next) == roads_.end()) {
                rules_.fail(rules_.leadsNowhere);
            }
            // Out of a portal the old heading no longer applies. If the partner opens on LEFT of a
            // piece with LEFT and RIGHT, the way goes on to RIGHT.
            direction = portal ? otherSide(availableDockingDirections(shapeOf(*next)),
                                           portal->satellite()->directionType())
                               : wayThrough(*next, *direction);
            // Several ants may share a ring, but they have to agree on which way round it goes.
            const Direction own = wayOfTraveller(*next);
            if (own && own != direction) rules_.fail(rules_.headingsDisagree);
            cell = next;
        }
        return make<GameObjectTrail>(std::move(parts));
    }

    RoadPartType shapeOf(const GameCell& cell) const {
        // The cell must hold a road piece; callers pass cells taken from roads_ or starts_.
        return cell.getComponentByComponentType(rules_.roadPart)->params().roadPartType;
    }
    Direction wayThrough(const GameCell& cell, DirectionType heading) const {
        const Direction way = getMoveDirectionForMovingObjectDirection(shapeOf(cell), heading);
        // On its finish the frog goes on looking ahead.
        return !way && cell.contains(FROG_FINISH) ? heading : way;
    }
    /// Where the traveller who stands there wants to go.
    Direction wayOfTraveller(const GameCell& cell) const {
        const GameComponent* traveller = cell.getComponentByComponentType(rules_.movingGameObject);
        if (!traveller) return std::nullopt;
        return getMoveDirectionForMovingObjectDirection(shapeOf(cell),
                                                        traveller->params().directionType);
    }

    const TrailRules& rules_;
    /// Pieces of road that are on no trail yet.
    std::vector<GameCell*> roads_;
    // Those of the pieces above on which a traveller stands.
    std::vector<GameCell*> starts_;
};

}  // namespace

std::vector<Ref<GameObjectTrail>> findTrails(GameField& field, const TrailRules& rules) {
    return TrailFinder(field, rules).run();
}

}  // namespace match3
