#pragma once

#include <span>

#include "match3/components/game_component_type.h"
#include "match3/core/direction_type.h"
#include "match3/destroyer/destroyer_type.h"
#include "match3/field/kinds.h"

namespace match3 {

using GameObjectTypes = SetOf<GameObjectType>;
using DirectionTypes = SetOf<DirectionType>;

/// Where board objects of a kind may come from, as bits.
namespace GameComponentCreationSource {
inline constexpr int LEVEL = 2;      // the level file
inline constexpr int FIT_CELLS = 4;  // a match
inline constexpr int SHOP = 8;       // a bonus chosen before the level
inline constexpr int ENERGY = 16;    // stored energy
}  // namespace GameComponentCreationSource

/// One hit takes one layer.
constexpr int oneLevelLess(int level, DestroyerType) {
    return level - 1;
}

/// The fixed rules of one kind of board object. All kinds stand in one table; what isn't said there
/// is as written here.
///
/// A cell's objects form a stack. Those that lie under the item are its floor; the item lies on
/// them, everything else above the item or, without one, in its place.
struct GameComponentSpecification {
    GameComponentType componentType;
    std::string_view description;  // the level editor's caption
    int levelsCount = 1;
    int creationSource = GameComponentCreationSource::LEVEL;

    // ---- Its place in the stack ----
    bool isUnderGameItem = false;
    /// It covers an item that stays where it is.
    bool hidingGameItem = false;
    /// An item under it takes no part in matches.
    bool blockingItemForFitting = true;
    /// It stands for an item of its colour, in matches and in the player's hands.
    bool isAssociatingWithGameItem = false;
    /// It may hide another object under itself.
    bool isHiddenObjectComponent = false;
    /// Nothing else may lie in its cell.
    bool isMonopolist = false;
    /// It spans several cells, with one unit in each.
    bool isMulticell = false;
    /// It leaves by itself as soon as nothing covers it.
    bool isCleanUp = false;
    /// What it may lie on: a bare floor, an item, another object, and then which ones.
    bool canHideObjects = false;
    GameObjectTypes hidesObjects = {};
    GameComponentTypes hidesComponents = {};
    /// What may lie on it, when it lies under the item.
    GameObjectTypes hiddenByObjects = {};

    // ---- How it moves ----
    /// On top of its cell, nothing falls into, out of or through the cell when it is also tied to
    /// it.
    bool isBlockage = false;
    /// It stays when the contents of its cell move.
    bool isCellTied = false;
    bool canSwap = false;
    bool canShuffle = false;
    /// The player may swap it for an item that makes a match in its place.
    bool canSwapForMatch = false;
    GameComponentTypes swapsWith = {};
    /// A swap with these sets it off.
    GameComponentTypes activatesOnSwapWith = {};
    DirectionTypes moveDirections = {DirectionType::LEFT,        DirectionType::RIGHT,
                                     DirectionType::TOP,         DirectionType::BOTTOM,
                                     DirectionType::BOTTOM_LEFT, DirectionType::BOTTOM_RIGHT};

    // ---- How it is destroyed ----
    DestroyerTypes destroyedBy = {};
    /// 0 destroys it; the same level means that the hit does nothing; a negative one is a state of
    /// its own.
    int (*getLevelAfterDestroy)(int level, DestroyerType by) = oneLevelLess;
    /// It needs as many hits as it has levels, and goals count it so.
    bool reduceLevelOnDestroy = true;
    /// Once destroyed it leaves its cell.
    bool removeOnDestroy = true;
    /// A creation on top of the same kind raises its level.
    bool canIncreaseLevel = false;
    /// Water may come where everything is either removable or functional.
    bool removable = true;
    bool functional = false;
    /// Its hits are counted in stages, which the level file may set.
    bool hasDestroyStagesCount = false;
    bool isDestroyStagesCountVarious = false;
    int stages = 0;        // 0: as many as it has levels
    int initialStage = 0;  // 0: all of them

    /// What it puts on the board, when it does: the bottle ice, the spider webs.
    std::optional<GameComponentType> creatingComponentType = std::nullopt;

    std::string_view name() const { return nameOf(componentType); }
    bool canBeCreatedFromFittedCells() const {
        return (creationSource & GameComponentCreationSource::FIT_CELLS) != 0;
    }
    bool makesRoomForWater() const { return removable || functional; }
    bool canHideObject(GameObjectType type) const { return hidesObjects.has(type); }
    bool canHideComponent(GameComponentType type) const { return hidesComponents.has(type); }
    bool canBeHiddenByObject(GameObjectType type) const { return hiddenByObjects.has(type); }
    bool canSwapWithComponents(GameComponentType type) const { return swapsWith.has(type); }
    bool canActivateOnSwapWithComponent(GameComponentType type) const {
        return activatesOnSwapWith.has(type);
    }
    bool canBeDestroyedBy(DestroyerType type) const { return destroyedBy.has(type); }
    int destroyStagesDefaultCount() const { return stages ? stages : levelsCount; }
    int destroyStageInitialDefaultValue() const {
        return initialStage ? initialStage : destroyStagesDefaultCount();
    }
};

const GameComponentSpecification& specificationOf(GameComponentType type);

/// Every id that an object of the kind can bear, such as "ice1" and "ice2"; the first is its usual
/// one.
std::span<const std::string> allInnerTypeIDs(GameComponentType type);

/// The kind that an id belongs to, or none.
std::optional<GameComponentType> getComponentTypeByID(std::string_view id);

}  // namespace match3
