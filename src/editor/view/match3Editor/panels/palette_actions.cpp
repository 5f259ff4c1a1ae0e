/*
 * Decides whether a palette entry may go on a cell, and puts it there. `findPaletteAction` asks a
 * fixed list of stateless actions in turn and returns the first that accepts; the caller then
 * applies it to the same entry and cell. Cell types and items have an action each, and board
 * objects share a base class whose steps are `serves` for the kind, `fits` for the place and `put`
 * for the change. `apply` doesn't check again, so it needs a `canApply` that has just said yes for
 * an unchanged cell.
 */
#include "editor/view/match3Editor/panels/palette_actions.h"

#include <algorithm>

#include "editor/view/match3Editor/panels/cell_editing.h"
#include "match3/components/barriers/clover.h"
#include "match3/components/component_stacking.h"
#include "match3/components/trails/trail_editing.h"
#include "match3/field/game_field.h"

namespace view::match3Editor {
namespace {

using Kind = GameComponentType;

// These kinds are placed by the trail functions, and `ComponentAddAction` leaves out the same set.
constexpr GameComponentTypes TRAIL_KINDS = {Kind::ANT_ROAD_PART, Kind::ANT,
                                            Kind::ANT_PORTAL,    Kind::FROG_ROAD_PART,
                                            Kind::FROG_FINISH,   Kind::FROG};

// Two fitting neighbours and the cell itself make a line of three.
bool completesLine(const GameCell& cell, GameItemType colour) {
    return cell.getFitNeighborCells(colour).size() >= 2;
}

// ---- Cells and items.

class CellTypeChangeAction final : public PaletteCellAction {
    bool canApply(const ListPanelItem& entry, GameCell& cell) const override {
        const auto* type = entry.target<GameCellType>();
        if (!type || *type == cell.type()) return false;
        if (*type == GameCellType::PORTAL_IN) return canGenerate(cell);
        // A cell can always become an ordinary one. Otherwise no multicell object may lie on it,
        // since that object occupies other cells too.
        return *type == GameCellType::ITEM ||
               std::ranges::none_of(cell.components(),
                                    [](const auto& each) { return each->asMulticell(); });
    }
    void apply(const ListPanelItem& entry, GameCell& cell) const override {
        const GameCellType type = *entry.target<GameCellType>();
        if (type == GameCellType::NONE) {
            // The old type decides here, so this comes before `setType`: a cell that wasn't part
            // of the board starts with an item.
            cell.release();
        } else if (!cell.isGameCell()) {
            cell.setItemType(GameItemType::SOME);
        }
        // A generator point is accepted on generator cells only, so it goes when the cell becomes
        // an ordinary one.
        GameComponent* point = cell.getComponentByComponentType(Kind::GENERATOR_POINT);
        if (point && type == GameCellType::ITEM) cell.removeComponent(*point);
        cell.setType(type);
    }

    /// Items come into a column once, at its top.
    static bool canGenerate(const GameCell& cell) {
        // Nothing may lead into the cell from above, neither a neighbour nor a portal's end. Then
        // the walk goes down until there is no neighbour: a generator three cells lower, for
        // example, is enough to refuse.
        if (cell.isAppearPortal() || cell.hasNeighborCell(DirectionType::TOP)) return false;
        const GameCell* below = &cell;
        while ((below = below->getNeighborCell(DirectionType::BOTTOM))) {
            if (below->isGeneratorPortal()) return false;
        }
        return true;
    }
};

class ItemAddAction final : public PaletteCellAction {
    bool canApply(const ListPanelItem& entry, GameCell& cell) const override {
        const auto* item = entry.target<GameItemType>();
        if (!item || !cell.isGameCell() || *item == cell.itemType()) return false;
        const GameComponent* top = cell.getTopComponent();
        // When the top object lies under the item, nothing covers the item's place, and only a
        // blockage refuses it.
        if (top && top->specification().isUnderGameItem) {
            if (top->specification().isBlockage) return false;
        } else if (top) {
            // Always finds one, because the top object itself is a cover; the result can be
            // dereferenced without a check. The lowest cover is the one that touches the item.
            const auto lowestCover = std::ranges::find_if(cell.components(), [](const auto& each) {
                return !each->specification().isUnderGameItem;
            });
            const GameComponentSpecification& cover = (*lowestCover)->specification();
            if (!cover.canHideObject(GameObjectType::ITEM) && !cover.hidingGameItem) return false;
            // Under such a cover the item doesn't take part in matching, so it can't complete a
            // line.
            if (cover.blockingItemForFitting) return true;
        }
        // A particular item mustn't make a ready line of three; `SOME` names no particular item
        // and is exempt.
        return *item == GameItemType::SOME || !completesLine(cell, *item);
    }
    void apply(const ListPanelItem& entry, GameCell& cell) const override {
        cell.setItemType(*entry.target<GameItemType>());
    }
};

// ---- Board objects.

/// Unless its kind has rules of its own, an object goes where the stack has a place for it, or
/// takes the place of another variant of itself.
class BaseComponentAddAction : public PaletteCellAction {
    // Final, as is `apply`: derived actions change only `serves`, `fits` and `put`, so the checks
    // for the target and for a game cell hold for all of them.
    bool canApply(const ListPanelItem& entry, GameCell& cell) const final {
        const auto* object = entry.target<PaletteId>();
        return object && cell.isGameCell() && serves(specificationOf(object->type)) &&
               fits(*object, cell);
    }
    void apply(const ListPanelItem& entry, GameCell& cell) const final {
        put(*entry.target<PaletteId>(), cell);
    }

protected:
    // Not virtual, so an action can't be deleted through this class. The actions live in a static
    // tuple.
    ~BaseComponentAddAction() = default;

    // Picks the kinds by their specification, whatever the cell is like.
    virtual bool serves(const GameComponentSpecification& kind) const = 0;

    virtual bool fits(const PaletteId& object, GameCell& cell) const {
        const GameComponent* former = cell.getComponentByComponentType(object.type);
        // Another variant may replace the one that lies here, but a hidden object changes only
        // together with its grass.
        if (former) return former->id() != object.id && !isHidden(*former);
        // With a floor at 0, a bomb at 1 and its grass at 2, place 2 is refused: the object below
        // it, at 1, is hidden, and `hiddenBy` needs the two side by side.
        const ComponentAddActionInfo place = checkCanAddComponent(object.type, cell);
        // Nothing comes between the grass and what it hides.
        return place.canAddComponent() &&
               (place.componentAddIndex == 0 ||
                !isHidden(*cell.components()[static_cast<size_t>(place.componentAddIndex - 1)]));
    }

    virtual void put(const PaletteId& object, GameCell& cell) const {
        const Ref<GameComponent> made = getComponentInstance(object, cell);
        if (GameComponent* former = cell.getComponentByComponentType(object.type)) {
            // The new variant takes over the exact index, so the order of the stack stays and the
            // item isn't touched.
            const int index = stackIndexOf(*former);
            cell.removeComponent(*former);
            cell.insertComponent(made, index);
        } else {
            insert(made, cell);
        }
    }

    static Ref<GameComponent> getComponentInstance(const PaletteId& object, GameCell& cell) {
        return createComponentInstance(nullptr, getCreationParams(cell, object.id));
    }
    static void insert(const Ref<GameComponent>& object, GameCell& cell) {
        // Asked once, before the insertion: the same answer gives the index and tells whether the
        // item has to come or go, and it describes the stack without the new object.
        const ComponentAddActionInfo place = checkCanAddComponent(object->type(), cell);
        cell.insertComponent(object, place.componentAddIndex);
        if (place.addGameItem) cell.setItemType(GameItemType::SOME);
        if (place.removeGameItem) cell.setItemType(GameItemType::NONE);
    }
};

/// What lies at the very bottom of a stack and lets things in or out.
class OpeningAddAction : public BaseComponentAddAction {
protected:
    ~OpeningAddAction() = default;

    // Goes to the bottom whatever the stack holds, which is why `fits` in the derived actions
    // doesn't ask for a place in the stack.
    void put(const PaletteId& object, GameCell& cell) const override {
        cell.insertComponent(getComponentInstance(object, cell), 0);
    }

    // Goes up from the bottom, and the first object that matches a case settles the answer. An
    // ant's road leaves it to the board's rules, a frog's road refuses only if the frog's finish
    // is here, and an object neither removable nor functional refuses. Others are passed over, and
    // an empty stack allows.
    static bool stackAllows(const PaletteId& object, const GameCell& cell) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (each->type() == Kind::ANT_ROAD_PART) return canAddGameComponent(cell, object.id);
            if (each->type() == Kind::FROG_ROAD_PART) return !cell.contains(Kind::FROG_FINISH);
            if (!each->specification().removable && !each->specification().functional) return false;
        }
        return true;
    }
    // Items can leave here: no cell follows below, and no portal or exit point takes them already.
    static bool isFreeFoot(const GameCell& cell) {
        return !cell.hasNeighborCell(DirectionType::BOTTOM) && !cell.isDisappearPortal() &&
               !cell.isExitPoint();
    }
};

class PortalAddAction final : public OpeningAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return kind.componentType == Kind::PORTAL;
    }
    // The end where items appear needs a free top, the other end a free bottom. Neither shares a
    // cell with a monopolist.
    bool fits(const PaletteId& object, GameCell& cell) const override {
        const bool freeHead = !cell.hasNeighborCell(DirectionType::TOP) && !cell.isAppearPortal();
        return !cell.containsMonopolist() && (appears(object) ? freeHead : isFreeFoot(cell)) &&
               stackAllows(object, cell);
    }
    void put(const PaletteId& object, GameCell& cell) const override {
        // Takes the place of a generator: `canGenerate` likewise refuses a cell where a portal's
        // end appears, so a cell has one source of items.
        if (appears(object)) cell.setType(GameCellType::ITEM);
        OpeningAddAction::put(object, cell);
    }

    static bool appears(const PaletteId& end) {
        return paramsOf(end.id).portalType == PortalType::APPEAR;
    }
};

class ExitPointAddAction final : public OpeningAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return kind.componentType == Kind::EXIT_POINT;
    }
    bool fits(const PaletteId& object, GameCell& cell) const override {
        return !cell.isGeneratorPortal() && isFreeFoot(cell) && stackAllows(object, cell);
    }
};

class GeneratorPointAddAction final : public OpeningAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return kind.componentType == Kind::GENERATOR_POINT;
    }
    // Doesn't look at the rest of the stack: the cell has to be a generator without a point and
    // without an exit.
    bool fits(const PaletteId&, GameCell& cell) const override {
        return cell.isGeneratorPortal() && !cell.isExitPoint() &&
               !cell.isGameComponentGeneratorPoint();
    }
};

class GameObjectTrailComponentAddAction final : public BaseComponentAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return TRAIL_KINDS.has(kind.componentType);
    }
    bool fits(const PaletteId& object, GameCell& cell) const override {
        return canAddTrailEntity(cell, object.id);
    }
    // The trail code inserts the object itself, so the usual choice of index is bypassed.
    void put(const PaletteId& object, GameCell& cell) const override {
        addTrailEntity(cell, getComponentInstance(object, cell));
    }
};

/// A clover needs all the cells that it turns, and needs them for itself.
class CloverAddAction final : public BaseComponentAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return kind.componentType == Kind::CLOVER;
    }
    bool fits(const PaletteId& object, GameCell& cell) const override {
        const int level = paramsOf(object.id).level;
        const std::vector<GameCell*> area = CloverPlan::getCellsInCloverRadius(cell, level);
        // The count is compared with the full one for the level, so an area that comes out short
        // is refused. Each cell in it must then be free to turn.
        return BaseComponentAddAction::fits(object, cell) &&
               std::ssize(area) == CloverPlan::getDefaultCellsCountInCloverRadius(level) &&
               std::ranges::all_of(area, [&](GameCell* each) { return canTurn(*each, cell); });
    }

    // A cell that another clover already turns is refused. The centre's own clover is skipped, so
    // that a variant of another level can replace it.
    static bool canTurn(const GameCell& turned, const GameCell& centre) {
        if (!turned.isGameCell() || turned.containsMonopolist()) return false;
        return std::ranges::none_of(centre.gameField().gameCells(), [&](const GameCell& other) {
            const GameComponent* clover = other.getComponentByComponentType(Kind::CLOVER);
            return clover && &other != &centre &&
                   CloverPlan::isCellInCloverRadius(other, clover->level(), turned);
        });
    }
};

/// The cell that is clicked is the upper left one.
class MulticellComponentAddAction final : public BaseComponentAddAction {
    bool serves(const GameComponentSpecification& kind) const override { return kind.isMulticell; }
    // Replaces the usual check, so there is no swapping of variants: each covered cell must have a
    // place for a new unit. The bounds are tested before `getCell` is called.
    bool fits(const PaletteId& object, GameCell& cell) const override {
        GameField& board = cell.gameField();
        return std::ranges::all_of(getCreationParams(cell, object.id).cells, [&](CellPosition at) {
            if (!board.contains(at.rowIndex, at.columnIndex)) return false;
            const GameCell& covered = board.getCell(at.rowIndex, at.columnIndex);
            return checkCanAddComponent(object.type, covered).canAddComponent();
        });
    }
    void put(const PaletteId& object, GameCell& cell) const override {
        for (const auto& [row, column] : getCreationParams(cell, object.id).cells) {
            GameCell& covered = cell.gameField().getCell(row, column);
            // Each covered cell gets an instance of its own, but all are created from the clicked
            // cell, so that they share one set of cells.
            insert(getComponentInstance(object, cell), covered);
            // A monopolist leaves no other role to its cells, such as that of a generator.
            if (specificationOf(object.type).isMonopolist) covered.setType(GameCellType::ITEM);
        }
    }
};

class AssociatingWithGameItemComponentAddAction final : public BaseComponentAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return kind.isAssociatingWithGameItem;
    }
    // Such an object has an item type in its parameters, so the rule against ready lines applies
    // to it as to a plain item.
    bool fits(const PaletteId& object, GameCell& cell) const override {
        return BaseComponentAddAction::fits(object, cell) &&
               !completesLine(cell, paramsOf(object.id).itemType);
    }
};

/// The grass, with the bomb or the blender that it hides right under it.
class HiddenObjectComponentAddAction final : public BaseComponentAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        return kind.isHiddenObjectComponent;
    }
    void put(const PaletteId& object, GameCell& cell) const override {
        // Comes first, so that the place is worked out for a cell without an item.
        cell.setItemType(GameItemType::NONE);
        int index = checkCanAddComponent(object.type, cell).componentAddIndex;
        if (GameComponent* former = cell.getComponentByComponentType(object.type)) {
            // The old hidden object goes before the index is read. From floor 0, bomb 1, grass 2
            // the grass moves to 1, which becomes the index for the new pair.
            if (GameComponent* hidden = hiddenBy(*former)) cell.removeComponent(*hidden);
            index = stackIndexOf(*former);
            cell.removeComponent(*former);
        }
        const Ref<GameComponent> grass = getComponentInstance(object, cell);
        cell.insertComponent(grass, index);
        if (const std::optional<GameComponentParams> hidden = hiddenComponentOf(grass->params())) {
            // The same index again: the hidden object pushes the grass up by one and ends right
            // under it, where `hiddenBy` looks. A grass that hides nothing stays alone.
            cell.insertComponent(createComponentInstance(nullptr, *hidden), index);
        }
    }
};

// Takes the kinds that no other action serves. The exclusions matter: without them a clover
// refused by `CloverAddAction` would come here and be judged by the stack alone. A kind that gets
// an action of its own has to be excluded here too.
class ComponentAddAction final : public BaseComponentAddAction {
    bool serves(const GameComponentSpecification& kind) const override {
        constexpr GameComponentTypes special = {Kind::PORTAL, Kind::EXIT_POINT,
                                                Kind::GENERATOR_POINT, Kind::CLOVER};
        return !(special | TRAIL_KINDS).has(kind.componentType) && !kind.isMulticell &&
               !kind.isAssociatingWithGameItem && !kind.isHiddenObjectComponent;
    }
};

template <class... Actions>
const PaletteCellAction* firstActionOf(const ListPanelItem& entry, GameCell& cell) {
    // Built once and kept until the program ends, so the returned pointer stays valid. The actions
    // are asked in the order of the template arguments.
    static const std::tuple<Actions...> actions;
    for (const PaletteCellAction* each :
         std::initializer_list<const PaletteCellAction*>{&std::get<Actions>(actions)...}) {
        if (each->canApply(entry, cell)) return each;
    }
    return nullptr;
}

}  // namespace

const PaletteCellAction* findPaletteAction(const ListPanelItem& entry, GameCell& cell) {
    return firstActionOf<CellTypeChangeAction, ItemAddAction, PortalAddAction, ExitPointAddAction,
                         GeneratorPointAddAction, GameObjectTrailComponentAddAction,
                         CloverAddAction, MulticellComponentAddAction,
                         AssociatingWithGameItemComponentAddAction, HiddenObjectComponentAddAction,
                         ComponentAddAction>(entry, cell);
}

}  // namespace view::match3Editor
