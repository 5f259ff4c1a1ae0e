#pragma once

#include <memory>
#include <span>
#include <vector>

#include "match3/components/game_component.h"
#include "match3/core/small_list.h"
#include "match3/creators/game_component_creation_plan.h"
#include "match3/destroyer/destroyer.h"

namespace match3 {

class GameCellOperationsVirtualStackList;

/// A group of matched cells. Objects that take a match's colour tell one match from another by the
/// very list, so it is shared and never copied.
using FitCells = std::shared_ptr<const std::vector<GameCell*>>;

/// What one hit removes or changes on its cell: the item, or a board object with its level before
/// and after. Level 0 means destroyed; a negative level is a state of its own.
struct DestroyTarget {
    static DestroyTarget ofItem(GameItemType item) { return {.targetItem = item}; }
    static DestroyTarget ofComponent(GameComponent& component, int before, int after,
                                     std::optional<DestroyerType> by = std::nullopt) {
        return {.targetComponent = Ref<GameComponent>(&component),
                .targetComponentLevel = before,
                .targetComponentLevelAfterDestroy = after,
                .destroyerType = by};
    }

    GameObjectType destroyTargetType() const {
        return targetComponent ? GameObjectType::COMPONENT : GameObjectType::ITEM;
    }
    bool targetComponentDestroyed() const {
        return targetComponent && targetComponentLevelAfterDestroy == 0;
    }

    GameItemType targetItem = GameItemType::NONE;
    Ref<GameComponent> targetComponent = nullptr;
    int targetComponentLevel = 0;
    int targetComponentLevelAfterDestroy = 0;
    std::optional<DestroyerType> destroyerType = std::nullopt;
};

using DestroyTargets = SmallList<DestroyTarget, 2>;

/// One hit on one cell.
struct DestroyNode {
    DestroyNode(GameCell& on, DestroyerType by, Ref<IDestroyer> from = nullptr)
        : cell(&on), destroyerType(by), destroyer(std::move(from)) {}

    /// A hit on the object beside a matched or cleared cell.
    static DestroyNode besideMatch(GameCell& on, GameCell& matched, FitCells group,
                                   GameItemType colour, DestroyerType by);
    bool isBesideMatch() const { return fitCells != nullptr; }

    /// The hit changes nothing; views pass it over.
    bool skip() const { return destroyTargets.empty(); }
    const DestroyTarget* getDestroyTargetForComponentType(GameComponentType type) const;
    const DestroyTarget* getDestroyTargetForItem() const;
    /// The first destroyer, such as a bomb, that the hit destroys or changes.
    const DestroyTarget* getDestroyTargetForDestroyer() const;
    bool containsDestroyTargetForComponent(const GameComponent& component) const;

    GameCell* cell;
    DestroyerType destroyerType;
    /// Who did it, when it matters: one bomb hits a chest once, however many of its cells it
    /// covers.
    Ref<IDestroyer> destroyer;
    DestroyTargets destroyTargets;

    /// The cell is one of the two that the player swapped, and the one that the piece moved into.
    bool swapedCell = false;
    bool swapedBase = false;

    // Only for a hit beside a match.
    GameItemType fitCellsItemType = GameItemType::NONE;
    GameCell* neighborCell = nullptr;
    FitCells fitCells;
};

/// Hits that happen at the same time, and what appears right after them.
struct DestroyWave {
    int index = 0;
    std::vector<DestroyNode> nodes = {};
    GameComponentCreationPlan componentCreationPlan = {};
};

/// One destruction, worked out completely before anything on the board changes: waves of hits in
/// time. The board applies it in one go, goals count from it, views replay it wave by wave.
///
/// The builders below consume the plans that they are given.
class DestroyPlan final : public virtual Object {
public:
    explicit DestroyPlan(DestroyerType type) : destroyerType(type) {}

    const DestroyerType destroyerType;
    std::vector<DestroyWave> waves;
    /// Plans that the board applies after this one, in order.
    std::vector<Ref<DestroyPlan>> nextDestroyPlans;

    /// What appears once the plan is applied.
    std::vector<GameComponentCreationParams> componentsToCreateAfterDestroy;
    /// The components to create stand on their cells already and are listed only to be counted.
    bool ignoreCreationComponents = false;

    /// The matches that it clears.
    std::vector<FitCells> destroyedFittedCells;

    /// The swap that it comes from: the cell that the piece moved into, and the other one.
    bool cellsSwaped = false;
    GameCell* swapedBaseCell = nullptr;
    GameCell* swapedWithCell = nullptr;

    /// This plan, then its next plans, each before its own next ones.
    std::vector<DestroyPlan*> getQueue();

    /// Hits are counted whether or not they destroy; nothing counts in a plan whose kind ignores
    /// destruction.
    int getDestroyedItemTypesCount(GameItemType type) const;
    int getDestroyedComponentTypesCount(GameComponentType type) const;
    std::vector<GameComponent*> getDestroyedComponentsByType(GameComponentType type) const;
    /// The powerups that the whole queue leaves on the board.
    std::vector<GameComponentCreationParams> getAllCreatedPowerupsForAllPlansInQueue();
    const DestroyNode* getDestroyNodeForCell(const GameCell& cell) const;

    /// Adds a wave and gives it to be filled.
    DestroyWave& addWave();

    // ---- Builders ----

    /// The final plan: each hit knows its targets, and every powerup destroyed on the way has set
    /// off its own plan in the same time scale. `activated` are destroyers that have gone off
    /// already. The hits are worked out on `stacks`, or on fresh ones.
    static Ref<DestroyPlan> createProgressiveDestroyPlan(
        DestroyerType type, std::vector<Ref<DestroyPlan>> plans,
        std::vector<IDestroyer*> activated = {},
        GameCellOperationsVirtualStackList* stacks = nullptr);
    static Ref<DestroyPlan> createProgressiveDestroyPlan(
        DestroyerType type, Ref<DestroyPlan> plan, std::vector<IDestroyer*> activated = {},
        GameCellOperationsVirtualStackList* stacks = nullptr);

    /// The plans of those that the hit destroyed and so set off, without the cell where that
    /// happened. They join the activated ones.
    static std::vector<Ref<DestroyPlan>> setOffBy(const DestroyNode& hit,
                                                  std::vector<IDestroyer*>& activated,
                                                  GameCellOperationsVirtualStackList& stacks);

    /// Wave by wave one plan out of several. With `uniqueCells` a cell is hit only once, at its
    /// earliest time.
    static Ref<DestroyPlan> mergePlans(std::vector<Ref<DestroyPlan>> plans, DestroyerType type,
                                       bool uniqueCells = true);

    /// Works out the targets without setting anything off.
    static void createDestroyTargets(DestroyPlan& plan, GameCellOperationsVirtualStackList& stacks);
    /// Whether both hit the same cells in the same order.
    static bool arePlansEquivalent(const DestroyPlan& first, const DestroyPlan& second);

    // ---- Shapes, without targets: waves that spread from a cell, one step a wave. The cell itself
    // is hit by `first`, all others by `type`. Holes are crossed.

    static Ref<DestroyPlan> getRay(DestroyerType first, DestroyerType type, GameCell& from,
                                   DirectionType direction, IDestroyer* destroyer = nullptr);
    static Ref<DestroyPlan> getThunderbolt(DestroyerType first, DestroyerType type,
                                           GameCell& center, ThunderboltType line,
                                           IDestroyer* destroyer = nullptr);
    static Ref<DestroyPlan> getSingleCross(DestroyerType first, DestroyerType type,
                                           GameCell& center, IDestroyer* destroyer = nullptr);
    static Ref<DestroyPlan> getTripleCross(DestroyerType first, DestroyerType type,
                                           GameCell& center, IDestroyer* destroyer = nullptr);
    static Ref<DestroyPlan> getCircle(DestroyerType first, DestroyerType type, GameCell& center,
                                      int radius, IDestroyer* destroyer = nullptr);
};

using IDestroyPlan = DestroyPlan;

}  // namespace match3
