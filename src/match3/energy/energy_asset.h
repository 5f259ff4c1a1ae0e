#pragma once

#include <vector>

#include "match3/components/game_component_type.h"

namespace match3 {

/// What the destruction of one kind of board object sets free.
struct ComponentEnergyAsset {
    /// The units for an object of that level. A level that the kind doesn't have is an error.
    int getReleasingEnergyForLevel(int level) const;

    GameComponentType componentType = GameComponentType::BOMB;
    /// For each level, from 1.
    std::vector<int> units = {};
    /// The more of them go at once, the more each sets free.
    bool multiCoefficient = false;
};

/// Where energy comes from, and how much of it makes a blender.
struct EnergyAsset {
    int unitsCountToCreateComponent = 5;
    std::vector<ComponentEnergyAsset> components = {};
};

}  // namespace match3
