#pragma once

#include "match3/components/game_component_params.h"

namespace match3 {

class GameCell;
class GameCellOperationsVirtualStackList;
class IDestroyer;
class Portal;
class LevelScope;
class MulticellGameComponent;
struct DestroyNode;
struct DestroyTarget;

/// How a board object was set off.
enum class GameComponentActivatorType : uint8_t { CLICK, DOUBLE_CLICK, SWAP };

template <>
struct Names<GameComponentActivatorType> {
    using enum GameComponentActivatorType;
    static constexpr std::string_view title = "GameComponentActivatorType";
    static constexpr Named<GameComponentActivatorType> all[] = {
        {CLICK, "click"}, {DOUBLE_CLICK, "double_click"}, {SWAP, "swap"}};
};

/// An object on a cell of the board, besides the cell's item. Most kinds are fully told by their
/// rules in the table of specifications; the others override what they do in their own way.
///
/// Its level counts its layers: hits lower it, 0 means destroyed. What left its cell stays readable
/// for as long as somebody holds it, because goals and animations look at it late.
class GameComponent : public virtual Object {
public:
    /// `scope` is the level it is played in; without one (on the editor's own board) it only states
    /// its rules. Objects with a manager register in `init()`.
    GameComponent(const GameComponentParams& params, LevelScope* scope);

    GameComponentType type() const { return specification_->componentType; }
    const GameComponentSpecification& specification() const { return *specification_; }
    /// The kind's name.
    std::string_view name() const { return specification_->name(); }
    /// The kind with its present variant, which names its picture: "ice2".
    virtual std::string id() const;

    /// Null once it left the board.
    GameCell* cell() const { return cell_; }

    // ---- Life ----

    int level() const { return level_; }
    bool destroyed() const { return level_ == 0; }
    void increaseLevelTo(int level) { level_ = level; }
    int destroyStagesCount() const { return params_.destroyStagesCount; }
    /// Also makes it whole again.
    void setDestroyStagesCount(int count);

    /// What it was made from.
    const GameComponentParams& params() const { return params_; }
    /// What it takes to make it again as it stands now.
    virtual GameComponentParams save() const;

    // ---- Moves ----

    /// The ants and the frog travel with the contents of their cell only while their trail moves
    /// them.
    bool isCellTied() const { return cellTied_; }
    bool canMoveTo(DirectionType direction) const {
        return specification_->moveDirections.has(direction);
    }
    /// Whether the player may swap it, on top of its cell, with the contents of that neighbour,
    /// though no items line up.
    virtual bool canSwapWith(const GameCell& other) const;
    /// Whether such a swap sets it off.
    virtual bool activatingOnSwapWith(const GameCell& other) const;
    /// It was swapped from the first cell into the second, or the other way round. True when it
    /// takes the swap over; then it has sent its plan.
    virtual bool onSwapped(GameCell& first, GameCell& second);
    virtual bool canActivateByDoubleClick() const { return false; }
    /// The player tapped it twice. True when something came of it.
    virtual bool onDoubleTouch() { return false; }
    /// Its cell was selected, or isn't any more, while it lies on top.
    virtual void onCellSelected(bool) {}

    // ---- Hits ----

    bool canBeDestroyedBy(DestroyerType type) const {
        return specification_->canBeDestroyedBy(type);
    }
    /// The level that a hit leaves, starting from `level`; the same one means that the hit does
    /// nothing. While a plan is worked out, `stacks` show the other cells as the plan has left
    /// them.
    virtual int getLevelAfterDestroy(int level, const DestroyNode& node,
                                     const GameCellOperationsVirtualStackList* stacks) const;
    /// Takes a hit that was worked out before.
    virtual void applyDestroy(const DestroyNode& node, const DestroyTarget& target);
    /// Whether an object that leaves by itself may go now.
    virtual bool isClean(const GameCellOperationsVirtualStackList*) const { return false; }

    // ---- What else it is, or null ----

    virtual IDestroyer* asDestroyer() { return nullptr; }
    virtual MulticellGameComponent* asMulticell() { return nullptr; }
    virtual Portal* asPortal() { return nullptr; }

    /// The colour that it stands for in matches; none for most kinds.
    GameItemType associatedItemType() const {
        return specification_->isAssociatingWithGameItem ? params_.itemType : GameItemType::NONE;
    }

protected:
    friend class GameCell;

    /// It left the board for good. It keeps one layer, so that goals and animations that look at it
    /// late find what was there last.
    virtual void release() { level_ = 1; }

    void setLevel(int level) { level_ = level; }
    void setCellTied(bool tied);
    /// Tells the board that it was set off, which completes the move.
    void activated(GameComponentActivatorType how);

    LevelScope* scope() const { return scope_; }

    GameComponentParams params_;

private:
    const GameComponentSpecification* specification_;
    LevelScope* scope_;
    GameCell* cell_ = nullptr;
    int level_;
    bool cellTied_;
};

using IGameComponent = GameComponent;

/// Makes an object of the class that its kind has.
Ref<GameComponent> createComponentInstance(LevelScope* scope, const GameComponentParams& params);

}  // namespace match3
