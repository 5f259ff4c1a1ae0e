#pragma once

#include "match3/components/game_component.h"
#include "match3/core/registry.h"
#include "match3/destroyer/destroyer.h"

namespace match3 {

class LadybugsManager;

/// A ladybug wakes when it is hit and waits for the others. The hit that wakes the last one lets
/// all of them fly away at once.
class Ladybug final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

    bool activated() const { return level() < 0; }

    int getLevelAfterDestroy(int level, const DestroyNode& node,
                             const GameCellOperationsVirtualStackList* stacks) const override;
    /// All ladybugs are one destroyer.
    IDestroyer* asDestroyer() override;

protected:
    void release() override;

private:
    LadybugsManager* manager_ = nullptr;
};

/// Knows the ladybugs of the level and lets them leave together.
class LadybugsManager final : public IDestroyer {
public:
    explicit LadybugsManager(LevelScope&) {}

    void register_(Ladybug& ladybug) { ladybugs_.add(ladybug); }
    void unregister(Ladybug& ladybug) { ladybugs_.remove(ladybug); }
    const Registry<Ladybug>& registeredLadybugs() const { return ladybugs_; }

    /// Whether all others are awake, or will be by the earlier hits of the plan that is worked out
    /// on `stacks`.
    bool areOthersActivated(const Ladybug& ladybug,
                            const GameCellOperationsVirtualStackList& stacks) const;

    DestroyerType destroyerType() const override { return DestroyerType::LADYBUG_MANAGER; }
    Ref<DestroyPlan> getDestroyPlan(DestroyerType type,
                                    GameCellOperationsVirtualStackList& stacks) override;

private:
    Registry<Ladybug> ladybugs_;
};

}  // namespace match3
