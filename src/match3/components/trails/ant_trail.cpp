/*
 * Finds the closed trails of the ants and moves their contents on by one cell. The first road
 * piece fetches the manager from the scope, the board signals register it as an action and make it
 * find the trails, and apply then does the moves, announces them together and calls createMAGic on
 * the field.
 */
#include "match3/components/trails/ant_trail.h"

#include <algorithm>

#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {
namespace {

constexpr TrailRules antTrails = {
    .roadPart = GameComponentType::ANT_ROAD_PART,
    .movingGameObject = GameComponentType::ANT,
    .closed = true,
    .manager = "match3::AntTrailManager",
    .nobodyOnIt = "На муравьиной дорожке нет ни одного муравья.",
    .leadsNowhere = "Муравьиная дорожка не циклична.",
    .headingsDisagree = "Несогласованные направления муравьёв.",
    .partsLeftOver = "Не корректное состояние муравьиной дорожки.",
};

// One cell that is a blockage and also holds its item down is enough to stop the whole ring;
// either property alone isn't.
bool isBlocked(const GameObjectTrail& trail) {
    const std::span<const GameObjectTrailPart> parts = trail.trailParts();
    return std::any_of(parts.begin(), parts.end(), [](const GameObjectTrailPart& each) {
        return each.cell().isBlockage() && each.cell().itemBlocked();
    });
}

}  // namespace

std::vector<Ref<GameObjectTrail>> findAntTrails(GameField& field) {
    return findTrails(field, antTrails);
}

void AntRoadPart::init() {
    // The ants' manager begins with the first piece of road.
    if (scope()) scope()->get<AntTrailManager>();
}

void AntTrailManager::init() {
    scope_.signal<NtfMatch3GameStarted>().add(this, [this] { onBoardReady(); });
    scope_.signal<NtfGameFieldUpdated>().add(this, [this] { onBoardReady(); });
}

void AntTrailManager::onBoardReady() {
    scope_.get<PreStepCompleteActionManager>().register_(*this);
    // The trails of a level never change. When the board goes back to an earlier state the ants may
    // be anywhere on them.
    if (trails_.empty()) trails_ = findAntTrails(scope_.field());
}

const GameObjectTrailPart* AntTrailManager::getTrailPartForCell(const GameCell& cell) const {
    for (const Ref<GameObjectTrail>& each : trails_) {
        if (const GameObjectTrailPart* part = each->getTrailPartForCell(cell)) return part;
    }
    return nullptr;
}

void AntTrailManager::apply() {
    std::vector<Ref<AntTrailMovePlan>> moves;
    for (const Ref<GameObjectTrail>& each : trails_) {
        // Building the plan already moves the ring, so the signal below reports finished moves and
        // goes out once for all of them.
        if (!isBlocked(*each)) moves.push_back(make<AntTrailMovePlan>(each));
    }
    // When no ring can move, neither the signal nor createMAGic follows.
    if (moves.empty()) return;
    scope_.signal<NtfAntTrailMoveApplied>().dispatch(moves);
    scope_.field().createMAGic();
}

}  // namespace match3
