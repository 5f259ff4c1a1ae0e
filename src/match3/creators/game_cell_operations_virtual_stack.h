#pragma once

#include <memory>
#include <vector>

#include "match3/destroyer/destroy_plan.h"

namespace match3 {

class GameCellOperationsVirtualStackList;

/// A cell as it will be once the earlier hits and creations of a plan have come to pass. Plans are
/// worked out on such copies; the board itself changes only when the finished plan is applied.
class GameCellOperationsVirtualStack {
public:
    GameCellOperationsVirtualStack(GameCell& cell, GameCellOperationsVirtualStackList& stacks);

    GameCell& cell() const { return *cell_; }
    std::span<const Ref<GameComponent>> components() const {
        return {components_.data(), components_.size()};
    }
    GameItemType itemType() const { return itemType_; }
    /// Back to what the cell holds at present.
    void reset();

    // ---- What is there now ----

    bool hasItem() const { return isItem(itemType_); }
    bool itemDestroyed() const { return !hasItem(); }
    bool itemBlocked() const;
    /// Without item, and nothing that would keep one out. Strictly: without anything at all.
    bool isEmpty(bool strict = false) const;
    GameComponent* getComponentByComponentType(GameComponentType type) const;
    bool containsComponent(GameComponentType type) const {
        return getComponentByComponentType(type) != nullptr;
    }
    GameComponent* getTopComponent() const {
        return components_.empty() ? nullptr : components_.back().get();
    }
    /// The object that a hit or a creation meets; none when it meets the item.
    GameComponent* getCurrentTopComponent() const;
    /// The level at which the plan has left it.
    int currentTopComponentLevel() const { return topLevel_; }

    // ---- Hits ----

    /// Whether the hit changes anything.
    bool canApplyDestroy(const DestroyNode& node) const;
    /// Takes the hit and tells what it removes.
    DestroyTargets applyDestroy(const DestroyNode& node);

    /// The hits that this cell took in this pass, with what each removed here, the oldest first.
    std::span<const DestroyNode> appliedDestroyStack() const {
        return {applied_.data(), applied_.size()};
    }

    // ---- Creations ----

    bool canCreateComponent(const GameComponentCreationParams& params) const;
    bool canApplyCreationNode(const GameComponentCreationNode& node) const {
        return canCreateComponent(*node.creationParams);
    }
    /// Makes the object, which the board will place, or raises the one that is there.
    void applyCreationNode(GameComponentCreationNode& node, LevelScope& scope);

private:
    bool accepts(const GameComponent& top, DestroyerType type) const;
    bool itemBlockedForFitting() const;
    /// Whether the same destroyer has hit here before.
    bool wasHitBy(const DestroyNode& node) const;
    int levelOf(const GameComponent& component) const;
    void meet(GameComponent* component);
    DestroyTarget hit(GameComponent& component, const DestroyNode& node);
    DestroyTarget cleanUp(const DestroyNode& node);
    DestroyTarget takeCleaner(const DestroyNode& cleaner);

    GameCell* cell_;
    GameCellOperationsVirtualStackList* stacks_;
    GameItemType itemType_ = GameItemType::NONE;
    SmallList<Ref<GameComponent>, 2> components_;
    /// The object that the plan is working on.
    GameComponent* top_ = nullptr;
    int topLevel_ = 0;
    /// The object on the cell that leaves by itself as soon as nothing covers it.
    GameComponent* cleanUp_ = nullptr;
    SmallList<DestroyNode, 1> applied_;
};

/// The copies of one planning pass, one for each cell that the plan touches.
class GameCellOperationsVirtualStackList {
public:
    GameCellOperationsVirtualStackList() = default;
    GameCellOperationsVirtualStackList(const GameCellOperationsVirtualStackList&) = delete;
    GameCellOperationsVirtualStackList& operator=(const GameCellOperationsVirtualStackList&) =
        delete;

    /// Null when the plan hasn't touched the cell.
    GameCellOperationsVirtualStack* find(const GameCell& cell) const;
    /// Made on first use.
    GameCellOperationsVirtualStack& get(GameCell& cell);

private:
    std::vector<std::unique_ptr<GameCellOperationsVirtualStack>> stacks_;
    /// For each cell of the board the number of its stack, from 1.
    std::vector<uint16_t> numbers_;
};

}  // namespace match3
