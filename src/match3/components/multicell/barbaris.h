#pragma once

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/creators/game_item_creator_manager.h"

namespace match3 {

/// The barberry bush. Each hit ripens it by a stage; once ripe it turns three items of the board
/// into berries of its own and begins anew.
class Barbaris final : public MulticellGameComponent, public IGameItemCreator {
public:
    using MulticellGameComponent::MulticellGameComponent;
    void init() override;

    GameObjectCreatorType creatorType() const override { return GameObjectCreatorType::BARBARIS; }
    GameItemType itemType() const override { return GameItemType::ITEM5; }
    int itemCount() const override { return 3; }
    std::optional<GameItemCreationPlan> checkGameItemsToCreate(
        const std::vector<GameCell*>& candidates) override;

    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;

protected:
    void release() override;

private:
    bool isRipe() const { return level() == specification().destroyStagesDefaultCount(); }
    std::vector<GameCell*> chooseCells(const std::vector<GameCell*>& candidates);

    GameItemCreatorManager& creators() const;
};

using IBarbaris = Barbaris;

}  // namespace match3
