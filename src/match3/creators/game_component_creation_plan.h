#pragma once

#include <vector>

#include "match3/components/game_component_params.h"
#include "match3/creators/game_object_creator_type.h"

namespace match3 {

class DestroyPlan;
class IGameItemCreator;

/// A board object that appears on a cell, or rises to a higher level there.
struct GameComponentCreationNode {
    GameComponentCreationNode(GameCell& on, GameObjectCreatorType by,
                              std::optional<GameComponentCreationParams> params = std::nullopt,
                              Ref<IGameObjectCreator> from = nullptr)
        : cell(&on), creatorType(by), creator(std::move(from)), creationParams(std::move(params)) {}

    /// Nothing appears, since the creator hasn't said yet what.
    bool skip() const { return !creationParams; }
    int creatingComponentLevel() const { return creationParams ? creationParams->level : 1; }

    GameCell* cell;
    GameObjectCreatorType creatorType;
    /// The spider that spun the web, for the views.
    Ref<IGameObjectCreator> creator;
    std::optional<GameComponentCreationParams> creationParams;
    /// False: an object of that kind is there already and only rises.
    bool newComponent = true;
    /// The object itself, once it is known.
    Ref<GameComponent> createdComponent;
};

/// Creations at the same time.
struct GameComponentCreationWave {
    int index = 0;
    std::vector<GameComponentCreationNode> nodes;
};

/// Which board objects appear where and when. One without waves stands for "none".
struct GameComponentCreationPlan {
    std::vector<GameComponentCreationWave> waves;

    bool empty() const { return waves.empty(); }

    /// What appears, or only what the given creator makes.
    std::vector<GameComponentCreationParams> getAllCreatedComponents(
        std::optional<GameObjectCreatorType> by = std::nullopt) const;

    /// Everything at once.
    static GameComponentCreationPlan getPlanForCreationComponents(
        std::vector<GameComponentCreationParams> params, GameObjectCreatorType by);
    /// Wave by wave one plan out of several. On each cell the creations come in the order in which
    /// they can lie on one another.
    static GameComponentCreationPlan mergeCreationPlans(
        std::vector<GameComponentCreationPlan> plans);
    static GameComponentCreationWave mergeWaves(std::vector<GameComponentCreationWave> waves,
                                                int index = 0);
    /// The rings around a cell, for their creator to fill in.
    static GameComponentCreationPlan getCircle(GameObjectCreatorType by, GameCell& center,
                                               int radius);
};

using IGameComponentCreationPlan = GameComponentCreationPlan;

/// A cell whose item an item creator turned into another one, and what was there before.
struct GameItemCreationNode {
    GameCell* cell;
    GameItemType itemType;
    GameItemType replacedItem;
};

/// What an item creator did, with the hit that it took itself in return.
struct GameItemCreationPlan {
    Ref<IGameItemCreator> gameItemCreator;
    std::vector<GameItemCreationNode> nodes;
    Ref<DestroyPlan> destroyPlanForCreator;
};

}  // namespace match3
