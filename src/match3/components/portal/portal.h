#pragma once

#include "match3/components/game_component.h"

namespace match3 {

/// The side of its cell on which a portal opens.
DirectionType portalDirection(const GameComponentParams& portal);

/// One end of a pair: what goes in at one cell comes out at another. Items pass through item
/// portals, at the foot of one column and the head of another; ants through those of their trail.
class Portal final : public GameComponent {
public:
    using GameComponent::GameComponent;

    /// Both ends have the same.
    int portalID() const { return params().portalID; }
    void setPortalID(int id) { params_.portalID = id; }
    /// Which end it is. Those of a trail go both ways.
    PortalType portalType() const { return params().portalType; }
    DirectionType directionType() const { return portalDirection(params()); }

    /// The other end, once the board has linked them.
    Portal* satellite() const { return satellite_; }
    void attachSatellite(Portal& portal) { satellite_ = &portal; }

    Portal* asPortal() override { return this; }

private:
    Portal* satellite_ = nullptr;
};

using IPortal = Portal;

class GameField;

/// Links all portals of a new board in pairs. Portals without a partner are an error.
void linkPortals(GameField& field);

}  // namespace match3
