#pragma once

#include "match3/components/game_component.h"

namespace match3 {

/// A chameleon or a rainbow flower. It takes the colour of the first match beside it, and one more
/// match of that colour, or any powerup, takes it away. A flower keeps its colour; a chameleon
/// changes with every match beside it.
///
/// Its level is below 0 once it has taken a colour, and sinks with each change.
class TransformingByGameItemComponent final : public GameComponent {
public:
    using GameComponent::GameComponent;

    /// The colour of the match that it waits for; none while it is neutral.
    GameItemType waitingForGameItem() const { return params().itemType; }
    bool isNeutral() const { return waitingForGameItem() == GameItemType::NONE; }

    int getLevelAfterDestroy(int level, const DestroyNode& node,
                             const GameCellOperationsVirtualStackList* stacks) const override;
    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;
};

/// The id of a flower or a chameleon that waits for that colour: "chameleon_item3".
std::string getIdForItem(GameComponentType type, GameItemType item);

}  // namespace match3
