#pragma once

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/destroyer/destroyer.h"

namespace match3 {

/// Lies under the items like a floor, hidden by barriers. When the last of them is gone it leaves
/// by itself and takes the items on it along. Its level is its size.
class Totem final : public MulticellGameComponent, public IDestroyer {
public:
    using MulticellGameComponent::MulticellGameComponent;

    LayoutType layoutType() const { return params().layoutType; }
    /// It keeps its size, and with it its id, when it has left.
    GameComponentParams save() const override { return params(); }

    /// Items and whatever else the player can move don't hide it.
    bool isClean(const GameCellOperationsVirtualStackList* stacks) const override;

    IDestroyer* asDestroyer() override { return this; }
    DestroyerType destroyerType() const override { return DestroyerType::TOTEM; }
    Ref<DestroyPlan> getDefaultDestroyPlan(DestroyerType type) override;
    Ref<DestroyPlan> getDestroyPlan(DestroyerType, GameCellOperationsVirtualStackList&) override {
        return getDefaultDestroyPlan(DestroyerType::TOTEM);
    }
};

using ITotem = Totem;

}  // namespace match3
