#pragma once

#include "match3/components/game_component.h"
#include "match3/creators/prestep_complete_game_object_creator.h"
#include "match3/destroyer/destroyer.h"

namespace match3 {

/// A bottle cracks when it is hit and breaks as soon as the board is stable. It leaves a frozen
/// blender and lets ice spread ring by ring, the further the larger it is. Ice that reaches another
/// bottle breaks it, too. Only the hammers get rid of a bottle without any ice.
///
/// Its level is its size until it is cracked, and -1 from then on.
class BottleIce final : public GameComponent, public IDestroyer {
public:
    using GameComponent::GameComponent;

    bool activated() const { return level() < 0; }
    int size() const { return params().level; }

    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;
    /// A cracked one never outlives its move, so all are saved whole.
    GameComponentParams save() const override { return params(); }

    IDestroyer* asDestroyer() override { return this; }
    DestroyerType destroyerType() const override { return DestroyerType::BOTTLE_ICE; }
    /// Breaks it, and creates what it leaves.
    Ref<DestroyPlan> getDefaultDestroyPlan(DestroyerType type) override;
    Ref<DestroyPlan> getDestroyPlan(DestroyerType type,
                                    GameCellOperationsVirtualStackList&) override {
        return getDefaultDestroyPlan(type);
    }

protected:
    void release() override;
};

/// Breaks the cracked bottles, all at once.
class ComponentsCreatorComponentsManager final : public IPrestepCompleteGameObjectCreator {
public:
    explicit ComponentsCreatorComponentsManager(LevelScope& scope) : scope_(scope) {}

    void register_(BottleIce& bottle);
    void unregister(BottleIce& bottle) { activated_.remove(bottle); }

    GameObjectCreatorType creatorType() const override {
        return GameObjectCreatorType::COMPONENTS_CREATOR_COMPONENT_MANAGER;
    }
    bool multipleCheck() const override { return true; }
    void checkGameObjectsToCreate() override;

private:
    LevelScope& scope_;
    Registry<BottleIce> activated_;
};

}  // namespace match3
