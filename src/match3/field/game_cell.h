#pragma once

#include <array>
#include <span>

#include "match3/components/game_component.h"
#include "match3/core/fixed_list.h"
#include "match3/swaper/swap_plan.h"
#include "platform/core/signal.h"

namespace match3 {

class GameField;
struct GameCellAsset;

/// The largest board: 32 rows of 32 cells.
inline constexpr int maxBoardSide = 32;

/// Cells found by a search: at most a whole row and a whole column.
using CellRun = FixedList<GameCell*, 2 * maxBoardSide>;

/// One place of the board. It holds at most one item and a stack of board objects, knows its
/// neighbours and answers everything that the game asks about a place: what can be swapped,
/// matched, hit or filled.
///
/// Searches ask these questions for every cell, many times a move. The answers that depend on the
/// stack are therefore worked out when the stack changes.
class GameCell final {
public:
    GameCell() = default;
    GameCell(const GameCell&) = delete;
    GameCell& operator=(const GameCell&) = delete;
    ~GameCell();

    // ---- Its place ----

    GameField& gameField() const { return *field_; }
    int rowIndex() const { return position_.rowIndex; }
    int columnIndex() const { return position_.columnIndex; }
    CellPosition position() const { return position_; }
    /// Its place in the board's list of cells.
    int index() const { return index_; }
    std::string id() const { return position_.id(); }

    GameCellType type() const { return type_; }
    void setType(GameCellType type);
    /// False for a hole.
    bool isGameCell() const { return type_ != GameCellType::NONE; }
    /// New items come in here.
    bool isGeneratorPortal() const { return type_ == GameCellType::PORTAL_IN; }

    /// Holes are neighbours too; most callers don't want them.
    GameCell* getNeighborCell(DirectionType direction, bool onlyGameCells = true) const {
        GameCell* neighbor = neighbors_[indexOf(direction)];
        return neighbor && onlyGameCells && !neighbor->isGameCell() ? nullptr : neighbor;
    }
    bool hasNeighborCell(DirectionType direction, bool onlyGameCells = true) const {
        return getNeighborCell(direction, onlyGameCells) != nullptr;
    }
    std::optional<DirectionType> getNeighborCellDirection(const GameCell& cell) const;
    bool isNeighborCell(const GameCell& cell) const {
        return getNeighborCellDirection(cell).has_value();
    }
    /// Left, right, top and bottom first, then the diagonal ones.
    FixedList<GameCell*, 8> getAllNeighborCells(bool onlyGameCells = false,
                                                bool onlySwapDirections = false) const;
    /// The cell that many steps away, across holes.
    GameCell* getDirectionCellByDepth(DirectionType direction, int depth,
                                      bool onlyGameCells = true) const;
    bool hasGameCellUnder() const { return hasAnyGameCellInDirection(DirectionType::BOTTOM); }
    bool hasAnyGameCellInDirection(DirectionType direction) const;

    // ---- Its item ----

    GameItemType itemType() const { return itemType_; }
    void setItemType(GameItemType type) {
        itemType_ = type;
        lookAtColour();
    }
    /// The colour that counts for matches: that of the item or, without one, of an object that
    /// stands for an item.
    GameItemType associatedItemType() const {
        return hasItem() ? itemType_ : stack_.associatedItemType;
    }
    bool hasItem(bool withAssociated = false) const {
        return isItem(itemType_) || (withAssociated && stack_.hasAssociated);
    }
    /// Something lies on the item.
    bool itemBlocked() const { return stack_.itemBlocked; }
    /// Something lies on the item and keeps it from being matched.
    bool itemBlockedForFitting() const { return stack_.itemBlockedForFitting; }
    /// An item that nothing covers.
    bool hasFreeItem() const { return hasItem() && !stack_.itemBlocked; }
    bool canHaveItem() const;

    // ---- Its stack of objects, from the bottom ----

    std::span<const Ref<GameComponent>> components() const { return components_; }
    GameComponent* getTopComponent() const {
        return components_.empty() ? nullptr : components_.back().get();
    }
    bool isTopComponent(const GameComponent& component) const {
        return getTopComponent() == &component;
    }
    /// The lowest of that kind, or none.
    GameComponent* getComponentByComponentType(GameComponentType type) const;
    bool contains(GameComponentType type) const {
        return getComponentByComponentType(type) != nullptr;
    }
    bool containsMonopolist() const;
    bool hasDestroyer() const;
    /// The topmost destroyer when the player can swap it, or when he can't, as asked.
    GameComponent* getDestroyer(bool swappable = true) const;

    void addComponent(Ref<GameComponent> component);
    void insertComponent(Ref<GameComponent> component, int index);
    /// Puts a new object where it belongs: on the floor just under the item, or on top of
    /// everything.
    void placeComponent(Ref<GameComponent> component);
    Ref<GameComponent> removeComponent(GameComponent& component);
    /// An object on the cell changed one of the answers above.
    void componentChanged() { lookAtStack(); }

    // ---- Swaps ----

    bool canSwap() const;
    bool canShuffle() const;
    bool canBeSelected() const;
    bool canSwapTo(DirectionType direction) const;
    /// Whether a swap with that neighbour is a legal move.
    bool canSwapWith(const GameCell& other) const;
    /// Whether such a swap sets off what lies on top here.
    bool activatingOnSwapWith(const GameCell& other) const;
    /// Exchanges what can move of the two cells and tells what that was.
    SwapPlan swapWith(GameCell& other, bool fullStack = false);

    // ---- Matches ----

    /// The other cells of the match that an item of that colour makes here: a line of at least
    /// three with this cell, and one more line that crosses it. Empty when there is none.
    CellRun getFitNeighborCells(GameItemType type) const;
    /// Whether there is such a match when the cell `without` doesn't count.
    bool wouldFit(GameItemType type, const GameCell* without = nullptr) const;
    /// All cells of that colour in straight lines from here.
    CellRun getAllNeighborCellsByType(GameItemType type) const;
    void getFitNeighborCellsByDirection(DirectionType direction, GameItemType type,
                                        CellRun& run) const;

    // ---- Falls ----

    /// Ready for whatever falls in.
    bool isEmpty() const { return isGameCell() && !isItem(itemType_) && stack_.leavesRoom; }
    /// Nothing falls into, out of or through it.
    bool isBlockage() const { return !isGameCell() || stack_.blockage; }
    bool isUnderBlockage() const;
    bool isAboveBlockage() const;
    bool canMoveTo(DirectionType direction) const;
    bool hasEmptyUnder() const;
    GameCell* getFirstNotEmptyCellAbove() const;
    /// Moves all that can move onto another cell and tells what that was.
    CellSwapPlan moveTo(GameCell& target, bool fullStack = false);

    bool isAppearPortal() const { return getAppearPortal() != nullptr; }
    bool isDisappearPortal() const { return getDisappearPortal() != nullptr; }
    Portal* getAppearPortal() const {
        return stack_.hasPortal ? findPortal(PortalType::APPEAR) : nullptr;
    }
    Portal* getDisappearPortal() const {
        return stack_.hasPortal ? findPortal(PortalType::DISAPPEAR) : nullptr;
    }
    /// The first one from this cell upwards, or downwards.
    Portal* getAppearPortalAbove() const;
    Portal* getDisappearPortalUnder() const;
    bool isUnderGeneratorPortal() const;
    bool isUnderAppearPortal() const { return getAppearPortalAbove() != nullptr; }
    bool isAboveDisappearPortal() const { return getDisappearPortalUnder() != nullptr; }

    /// Where snails and caterpillars leave and come in.
    bool isExitPoint() const { return contains(GameComponentType::EXIT_POINT); }
    bool isAboveExitPoint() const;
    bool isGameComponentGeneratorPoint() const {
        return contains(GameComponentType::GENERATOR_POINT);
    }

    // ---- Hits ----

    void applyDestroy(const DestroyNode& node);
    void applyDestroyTarget(const DestroyNode& node, const DestroyTarget& target);

    // ---- The player's choice ----

    bool selected() const { return selected_; }
    void setSelected(bool selected);
    Signal<GameCell&>& selectionChanged() { return selectionChanged_; }

    // ---- Loading and saving ----

    void updateGameCellFromAsset(const GameCellAsset& asset);
    GameCellAsset save() const;
    /// Empties the cell.
    void release();

private:
    friend class GameField;

    void lookAtStack();
    void lookAtColour() {
        const bool out = !isGameCell() || (stack_.itemBlocked && stack_.itemBlockedForFitting);
        matchesAs_ = out ? GameItemType::NONE : associatedItemType();
    }
    Portal* findPortal(PortalType type) const;

    /// The answers that depend on the stack of objects.
    struct Stack {
        bool itemBlocked = false;
        bool itemBlockedForFitting = false;
        bool leavesRoom = true;
        bool blockage = false;
        bool hasAssociated = false;
        bool hasPortal = false;
        GameItemType associatedItemType = GameItemType::NONE;
    };

    GameCellType type_ = GameCellType::ITEM;
    GameItemType itemType_ = GameItemType::NONE;
    /// The colour of the matches that it can be part of.
    GameItemType matchesAs_ = GameItemType::NONE;
    Stack stack_;
    bool selected_ = false;
    std::array<GameCell*, 8> neighbors_{};
    std::vector<Ref<GameComponent>> components_;
    GameField* field_ = nullptr;
    CellPosition position_;
    int index_ = 0;
    Signal<GameCell&> selectionChanged_;
};

using IGameCell = GameCell;

}  // namespace match3
