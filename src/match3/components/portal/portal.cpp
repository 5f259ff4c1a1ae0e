/*
 * Gives the side on which a portal opens and links a board's portals in pairs. linkPortals sorts
 * them so that partners become neighbours, checks each pair and gives both ends a plain pointer to
 * the other, which the trail search later follows.
 */
#include "match3/components/portal/portal.h"

#include <algorithm>

#include "match3/field/game_field.h"

namespace match3 {

DirectionType portalDirection(const GameComponentParams& portal) {
    if (portal.componentType == GameComponentType::ANT_PORTAL) return portal.directionType;
    return portal.portalType == PortalType::APPEAR ? DirectionType::TOP : DirectionType::BOTTOM;
}

void linkPortals(GameField& field) {
    std::vector<Portal*> portals;
    for (GameCell& cell : field.gameCells()) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (Portal* portal = each->asPortal()) portals.push_back(portal);
        }
    }
    if (portals.size() % 2 != 0) {
        throw Error(
            "match3::linkPortals:: "
            "Общее число порталов должно быть парным.");
    }
    // The type is part of the key, so an ant portal and an item portal with the same ID don't
    // become partners.
    const auto key = [](const Portal* portal) {
        return std::pair(portal->type(), portal->portalID());
    };
    std::stable_sort(portals.begin(), portals.end(),
                     [&](const Portal* a, const Portal* b) { return key(a) < key(b); });
    for (size_t i = 0; i < portals.size(); i += 2) {
        Portal& one = *portals[i];
        Portal& other = *portals[i + 1];
        // Item portals need two different ends, while ant portals go both ways and needn't differ.
        const bool sameEnd =
            one.type() == GameComponentType::PORTAL && one.portalType() == other.portalType();
        if (key(&one) != key(&other) || sameEnd) {
            throw Error(
                "match3::linkPortals:: "
                "Проверьте связи между порталами.");
        }
        one.attachSatellite(other);
        other.attachSatellite(one);
    }
}

}  // namespace match3
