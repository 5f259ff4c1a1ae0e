#pragma once

#include "match3/creators/game_component_creation_plan.h"
#include "match3/creators/prestep_complete_game_object_creator.h"

namespace match3 {

class LevelScope;

/// A board object that turns the items of some cells into its own: the ripe barberry bush.
class IGameItemCreator : public IGameObjectCreator {
public:
    /// What it makes, and of how many cells at most.
    virtual GameItemType itemType() const = 0;
    virtual int itemCount() const = 0;
    /// Chooses among the given cells, changes their items, takes its own hit and tells of it.
    /// Without a suitable cell it does nothing and tries again later.
    virtual std::optional<GameItemCreationPlan> checkGameItemsToCreate(
        const std::vector<GameCell*>& candidates) = 0;
};

/// Lets all item creators have their turn together, so that no two take the same cell.
class GameItemCreatorManager final : public IPrestepCompleteGameObjectCreator {
public:
    explicit GameItemCreatorManager(LevelScope& scope) : scope_(scope) {}

    void register_(IGameItemCreator& creator);
    void unregister(IGameItemCreator& creator) { creators_.remove(creator); }
    /// Forgets all creators.
    void reset() { creators_.clear(); }

    GameObjectCreatorType creatorType() const override {
        return GameObjectCreatorType::GAME_ITEM_CREATOR_MANAGER;
    }
    bool multipleCheck() const override { return true; }
    void checkGameObjectsToCreate() override;

private:
    LevelScope& scope_;
    Registry<IGameItemCreator> creators_;
};

using IGameItemCreatorManager = GameItemCreatorManager;

}  // namespace match3
