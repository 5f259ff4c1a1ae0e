#pragma once

#include <span>

#include "match3/components/game_component.h"
#include "match3/field/game_cell.h"
#include "match3/swaper/swap_plan.h"

namespace match3 {

class GameField;

// ---- Pieces of road ----

/// The sides on which a piece of road joins its neighbours: two, or one at an end.
std::span<const DirectionType> availableDockingDirections(RoadPartType shape);
/// Where a traveller who comes in with that heading leaves the piece again; nowhere when the piece
/// doesn't lead on.
std::optional<DirectionType> getMoveDirectionForMovingObjectDirection(RoadPartType shape,
                                                                      DirectionType heading);
/// The angle at which a traveller is drawn who is about to leave through that side; in a corner he
/// is half turned.
double getRotationForMoveDirection(RoadPartType shape, DirectionType side);

// ---- Trails ----

/// An ant or the frog. It stands fast in its cell and leaves it only along its trail.
class TrailMovingGameObject : public GameComponent {
public:
    using GameComponent::GameComponent;
    using GameComponent::setCellTied;

    /// Where it looked when the level began. It doesn't change on the way.
    DirectionType directionType() const { return params().directionType; }
};

/// One cell of a trail. The trail stays as it was laid; who stands on it is read from the board.
class GameObjectTrailPart {
public:
    GameObjectTrailPart(GameCell& cell, DirectionType moveDirection, double rotation)
        : cell_(&cell), moveDirection_(moveDirection), rotation_(rotation) {}

    GameCell& cell() const { return *cell_; }
    /// Travellers leave the cell in this direction and are drawn at this angle.
    DirectionType moveDirection() const { return moveDirection_; }
    double rotation() const { return rotation_; }

    /// Who stands here now, or null.
    TrailMovingGameObject* trailMovingGameObject() const;
    bool hasPortal() const { return cell_->contains(GameComponentType::ANT_PORTAL); }
    /// The portal through which the trail goes on at that side, or null.
    Portal* getPortalByDirection(DirectionType side) const;

private:
    GameCell* cell_;
    DirectionType moveDirection_;
    double rotation_;
};

/// The way of the ants or of the frog, cell by cell.
class GameObjectTrail final : public virtual Object {
public:
    explicit GameObjectTrail(std::vector<GameObjectTrailPart> parts) : parts_(std::move(parts)) {}

    std::span<const GameObjectTrailPart> trailParts() const { return parts_; }
    std::vector<GameCell*> trailPartsCells() const;
    /// Null for a cell off the trail.
    const GameObjectTrailPart* getTrailPartForCell(const GameCell& cell) const;

private:
    std::vector<GameObjectTrailPart> parts_;
};

using IGameObjectTrail = GameObjectTrail;

/// Moves the contents of the cells one place on, travellers included, and what the last one holds
/// to the first.
CycledSwapPlan moveAlongTrail(std::vector<GameCell*> cells);

/// What a kind of trail is made of, and what is said about a level that gets it wrong.
struct TrailRules {
    GameComponentType roadPart;
    GameComponentType movingGameObject;
    /// A trail leads back to where it begins, instead of to the frog's finish.
    bool closed;
    std::string_view manager;
    std::string_view nobodyOnIt;
    std::string_view leadsNowhere;
    std::string_view headingsDisagree;
    std::string_view partsLeftOver;

    [[noreturn]] void fail(std::string_view message) const;
};

/// Follows the roads of a kind from those who stand on them. A road that nobody can travel is an
/// error.
std::vector<Ref<GameObjectTrail>> findTrails(GameField& field, const TrailRules& rules);

}  // namespace match3
