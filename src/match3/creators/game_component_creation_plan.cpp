/*
 * Builds creation plans from a list of parameters or from rings around a cell, joins several plans
 * into one, and lists what a plan creates. Joining goes by position: the first waves of all plans
 * become one wave, then the second ones, and mergeWaves settles the order of nodes that share a
 * cell.
 */
#include "match3/creators/game_component_creation_plan.h"

#include <algorithm>

#include "match3/components/game_component.h"
#include "match3/creators/game_item_creator_manager.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_field.h"

namespace match3 {

std::vector<GameComponentCreationParams> GameComponentCreationPlan::getAllCreatedComponents(
    std::optional<GameObjectCreatorType> by) const {
    std::vector<GameComponentCreationParams> created;
    for (const GameComponentCreationWave& wave : waves) {
        for (const GameComponentCreationNode& node : wave.nodes) {
            if (!node.skip() && (!by || node.creatorType == *by)) {
                created.push_back(*node.creationParams);
            }
        }
    }
    return created;
}

GameComponentCreationPlan GameComponentCreationPlan::getPlanForCreationComponents(
    std::vector<GameComponentCreationParams> params, GameObjectCreatorType by) {
    GameComponentCreationPlan plan;
    // The wave is added even for an empty list, so the plan's empty() is false in that case too.
    GameComponentCreationWave& wave = plan.waves.emplace_back();
    for (GameComponentCreationParams& each : params) {
        GameCell& cell = *each.cell;
        wave.nodes.emplace_back(cell, by, std::move(each));
    }
    return plan;
}

GameComponentCreationPlan GameComponentCreationPlan::mergeCreationPlans(
    std::vector<GameComponentCreationPlan> plans) {
    if (plans.empty()) return {};
    if (plans.size() == 1) return std::move(plans.front());
    GameComponentCreationPlan merged;
    // Plans of three and one waves give three: the two first waves are merged, the other two are
    // moved over as they are, and at k = 3 nothing is left, which ends the loop. A wave moved
    // alone keeps its own index, while a merged one gets k.
    for (size_t k = 0;; ++k) {
        std::vector<GameComponentCreationWave> waves;
        for (GameComponentCreationPlan& each : plans) {
            if (k < each.waves.size()) waves.push_back(std::move(each.waves[k]));
        }
        if (waves.empty()) return merged;
        merged.waves.push_back(waves.size() == 1
                                   ? std::move(waves.front())
                                   : mergeWaves(std::move(waves), static_cast<int>(k)));
    }
}

namespace {

bool canLieOn(const GameComponentCreationNode& upper, const GameComponentCreationNode& lower) {
    const GameComponentSpecification& rules = specificationOf(upper.creationParams->componentType);
    return rules.canHideObject(GameObjectType::COMPONENT) &&
           rules.canHideComponent(lower.creationParams->componentType);
}

/// Whether one creation on a cell has to come before another one there.
bool comesFirst(const GameComponentCreationNode& a, const GameComponentCreationNode& b) {
    if (priority(a.creatorType) != priority(b.creatorType)) {
        return priority(a.creatorType) < priority(b.creatorType);
    }
    // Nodes not filled in yet have no parameters to compare, and canLieOn would read them
    // unchecked.
    if (a.creatorType != b.creatorType || a.skip() || b.skip()) return false;
    if (a.creationParams->componentType == b.creationParams->componentType) {
        // The higher level goes first. Of levels 3 and 2, canCreateComponent then refuses the 2,
        // since it isn't above the level already there.
        return a.creatingComponentLevel() > b.creatingComponentLevel();
    }
    // If each can lie on the other, or neither can, there is no order between them.
    return !canLieOn(a, b) && canLieOn(b, a);
}

}  // namespace

GameComponentCreationWave GameComponentCreationPlan::mergeWaves(
    std::vector<GameComponentCreationWave> waves, int index) {
    GameComponentCreationWave merged;
    merged.index = index;
    std::vector<GameComponentCreationNode>& nodes = merged.nodes;
    for (GameComponentCreationWave& wave : waves) {
        for (GameComponentCreationNode& node : wave.nodes) {
            // Only creations on one cell have an order, which isn't one of the whole wave: each
            // goes before the first on its cell that must come later.
            const auto later = std::find_if(
                nodes.begin(), nodes.end(), [&](const GameComponentCreationNode& each) {
                    return each.cell == node.cell && comesFirst(node, each);
                });
            // Without a node that must come later this appends, so creations of equal rank stay in
            // the order of the given waves.
            nodes.insert(later, std::move(node));
        }
    }
    return merged;
}

// The nodes carry no parameters, so skip() holds until the creator fills them in. A ring without
// cells gets no wave but still uses up its number: if ring 1 is empty, radius 2 can give waves
// with index 0 and 2.
GameComponentCreationPlan GameComponentCreationPlan::getCircle(GameObjectCreatorType by,
                                                               GameCell& center, int radius) {
    GameComponentCreationPlan plan;
    plan.waves.emplace_back().nodes.emplace_back(center, by);
    for (int ring = 1; ring <= radius; ++ring) {
        const std::vector<GameCell*> cells = cellsOfRing(center, ring);
        if (cells.empty()) continue;
        GameComponentCreationWave& wave = plan.waves.emplace_back();
        wave.index = ring;
        for (GameCell* each : cells) wave.nodes.emplace_back(*each, by);
    }
    return plan;
}

}  // namespace match3
