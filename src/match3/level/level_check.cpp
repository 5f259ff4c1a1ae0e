#include "match3/level/level_check.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "match3/components/barriers/growing_up_component.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/components/portal/portal.h"
#include "match3/components/trails/ant_trail.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/field/game_field.h"
#include "match3/generators/probabilities_generator.h"
#include "match3/level/level_scope.h"
#include "match3/refill/components_creation_by_magic.h"
#include "match3/tasks/game_task_specification.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace match3 {
namespace {

using enum GameComponentType;

/// What the counters on the screen have room for.
constexpr int largestNumber = 999;

[[noreturn]] void refuse(const std::string& element, const std::string& reason) {
    throw DataError(element + ": " + reason);
}

/// What is wrong with a level, a line for each fault.
class Faults {
public:
    bool none() const { return lines_.empty(); }
    void add(const std::string& element, const std::string& reason) {
        lines_ += (none() ? "" : "\n") + element + ": " + reason;
    }
    void refuse() const {
        if (!none()) throw DataError(lines_);
    }

private:
    std::string lines_;
};

std::string elementOf(CellPosition at) {
    return format("Cell %s,%s", at.rowIndex, at.columnIndex);
}
std::string elementOf(CellPosition at, GameComponentType type) {
    return format("%s, %s", elementOf(at), nameOf(type));
}

bool within(int number, int most) {
    return number >= 1 && number <= most;
}

// ---- Objects, each by itself ----

/// Below 0 lie the states that play leaves: a ladybug is awake, a flower or a chameleon coloured.
bool isLevelOfKind(const GameComponentParams& object) {
    switch (object.componentType) {
        case LADYBUG:
            return std::abs(static_cast<long>(object.level)) == 1;
        case RAINBOW_FLOWER:
        case CHAMELEON:
            return object.level != 0 && object.level <= 1 && object.level >= -largestNumber;
        default:
            return within(object.level, specificationOf(object.componentType).levelsCount);
    }
}

/// The latest stage at which the object may begin. A bush and a radish box have pictures for so
/// many stages only.
int lastStageOf(const GameComponentParams& object) {
    if (object.componentType == CATERPILLAR) return largestNumber;
    const GameComponentSpecification& rules = specificationOf(object.componentType);
    return rules.isDestroyStagesCountVarious ? object.destroyStagesCount
                                             : rules.destroyStagesDefaultCount();
}

/// What is wrong with the object. Empty when nothing is, as in all such functions below.
std::string flawOf(const GameComponentParams& object, const GameCellAsset& cell) {
    const GameComponentSpecification& rules = specificationOf(object.componentType);
    if (cell.type == GameCellType::NONE) return "It lies in a hole";
    if (!isLevelOfKind(object) || !getComponentTypeByID(idOf(object))) {
        return format("There is no %s of level %s", idOf(object), object.level);
    }
    if (object.itemType != GameItemType::NONE && !isRealItem(object.itemType)) {
        return format("%s is no colour", nameOf(object.itemType));
    }
    if (rules.hasDestroyStagesCount && !within(object.destroyStagesCount, largestNumber)) {
        return format("Its destroyStagesCount must be between 1 and %s", largestNumber);
    }
    if (rules.hasDestroyStagesCount &&
        !within(object.destroyStageInitialValue, lastStageOf(object))) {
        return format("Its destroyStageInitialValue must be between 1 and %s", lastStageOf(object));
    }
    if (rules.isMulticell &&
        (object.cells.empty() ||
         std::ranges::any_of(object.cells,
                             [](CellPosition each) {
                                 return each.rowIndex >= maxBoardSide ||
                                        each.columnIndex >= maxBoardSide;
                             }) ||
         object.cells != getAllCellsForBaseComponentCell(object.cells.front(), object))) {
        return "Its cells are not those that it covers";
    }
    if (rules.isMonopolist && cell.gameComponents.size() > 1) return "It shares its cell";
    const bool mayRepeat = object.componentType == PORTAL || object.componentType == ANT_PORTAL;
    if (!mayRepeat && cell.find(object.componentType) != &object) return "It is there twice";
    const bool coversItems = rules.isUnderGameItem || rules.canHideObject(GameObjectType::ITEM);
    if (!coversItems && cell.itemType && isItem(*cell.itemType)) {
        return "It takes the place of the cell's item";
    }
    return {};
}

void checkObjects(const LevelAsset& level, Faults& faults) {
    for (int row = 0; row < level.rowCount; ++row) {
        for (int column = 0; column < level.columnCount; ++column) {
            const GameCellAsset& cell = level.cell(row, column);
            for (const GameComponentParams& each : cell.gameComponents) {
                const std::string flaw = flawOf(each, cell);
                if (!flaw.empty()) faults.add(elementOf({row, column}, each.componentType), flaw);
            }
            if (cell.type == GameCellType::NONE && cell.itemType && isItem(*cell.itemType)) {
                faults.add(elementOf({row, column}), "A hole holds no item");
            }
        }
    }
}

// ---- Objects that belong together ----

/// Whether what comes out of the portal falls, through further portals, back into it.
bool leadsInRing(const Portal& exit) {
    const GameCell* cell = exit.cell();
    for (size_t steps = cell->gameField().gameCells().size(); cell && steps > 0; --steps) {
        const Portal* entry = cell->getDisappearPortal();
        if (entry && entry->satellite() == &exit) return true;
        cell = entry ? entry->satellite()->cell() : cell->getNeighborCell(DirectionType::BOTTOM);
    }
    return false;
}

/// Runs one of the board's own checks, and blames the first object of those kinds for its error.
template <class Check>
void checkKinds(const GameField& field, Faults& faults, GameComponentTypes kinds, Check&& check) {
    for (const GameCell& cell : field.gameCells()) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (!kinds.has(each->type())) continue;
            try {
                return static_cast<void>(check());
            } catch (const Error& error) {
                return faults.add(elementOf(cell.position(), each->type()), error.what());
            }
        }
    }
}

void checkBoard(const LevelAsset& level, Faults& faults) {
    GameField field;
    field.generateCells(level);
    checkKinds(field, faults, {PORTAL, ANT_PORTAL}, [&] { linkPortals(field); });
    // Roads and falls are followed through the portals.
    if (!faults.none()) return;
    checkKinds(field, faults, {BARBARIS, CHEST, RADISH, TOTEM},
               [&] { checkMulticellComponents(field); });
    checkKinds(field, faults, {ANT_ROAD_PART}, [&] { findAntTrails(field); });
    checkKinds(field, faults, {FROG_ROAD_PART}, [&] { findFrogTrail(field); });

    constexpr std::pair<GameComponentType, GameComponentType> roads[] = {
        {ANT, ANT_ROAD_PART},
        {ANT_PORTAL, ANT_ROAD_PART},
        {FROG, FROG_ROAD_PART},
        {FROG_FINISH, FROG_ROAD_PART}};
    for (const GameCell& cell : field.gameCells()) {
        for (const auto& [type, road] : roads) {
            if (cell.contains(type) && !cell.contains(road)) {
                faults.add(elementOf(cell.position(), type), "It stands beside its road");
            }
        }
        if (const Portal* exit = cell.getAppearPortal(); exit && leadsInRing(*exit)) {
            faults.add(elementOf(cell.position(), PORTAL),
                       "What comes out of it falls into it again");
        }
    }
}

// ---- Where new items come ----

bool isWallForGood(const GameCellAsset& cell) {
    if (cell.type == GameCellType::NONE) return true;
    if (cell.gameComponents.empty()) return false;
    const auto& top = specificationOf(cell.gameComponents.back().componentType);
    return top.isBlockage && !top.removable;
}

const GameComponentParams* portalOn(const GameCellAsset& cell, PortalType end) {
    const auto found = std::ranges::find_if(cell.gameComponents, [end](const auto& each) {
        return each.componentType == PORTAL && each.portalType == end;
    });
    return found == cell.gameComponents.end() ? nullptr : &*found;
}

/// Marks where an item can get from that cell once all that can go is gone.
void pour(const LevelAsset& level, CellPosition from, std::vector<bool>& reached) {
    const auto [row, column] = from;
    if (row >= level.rowCount || column < 0 || column >= level.columnCount) return;
    const auto at = static_cast<size_t>(row * level.columnCount + column);
    if (reached[at] || isWallForGood(level.cells[at])) return;
    reached[at] = true;
    for (int side : {-1, 0, 1}) pour(level, {row + 1, column + side}, reached);

    const GameComponentParams* entry = portalOn(level.cells[at], PortalType::DISAPPEAR);
    for (int i = 0; entry && i < std::ssize(level.cells); ++i) {
        const auto* exit = portalOn(level.cells[static_cast<size_t>(i)], PortalType::APPEAR);
        if (exit && exit->portalID == entry->portalID) {
            pour(level, {i / level.columnCount, i % level.columnCount}, reached);
        }
    }
}

// ---- Colours ----

/// Whether the player can come by so many items of a colour that no new item has.
bool holdsEnough(const LevelAsset& level, GameItemType colour, int count) {
    if (colour == GameItemType::ITEM5 && level.countCellsWith(BARBARIS) > 0) return true;
    const auto standsForIt = [colour](const GameComponentParams& each) {
        return each.itemType == colour &&
               specificationOf(each.componentType).isAssociatingWithGameItem;
    };
    return count <= std::ranges::count_if(level.cells, [&](const GameCellAsset& cell) {
               return cell.itemType == colour ||
                      std::ranges::any_of(cell.gameComponents, standsForIt);
           });
}

// ---- Goals ----

template <class Test>
bool holdsAny(const LevelAsset& level, Test&& test) {
    return std::ranges::any_of(level.cells, [&](const GameCellAsset& cell) {
        return std::ranges::any_of(cell.gameComponents, test);
    });
}

/// The player makes powerups, bottles leave ice, spiders spin webs.
bool appearsInPlay(GameComponentType type, const LevelAsset& level) {
    constexpr GameComponentTypes madeByPlayer = {BOMB, THUNDERBOLT, BLENDER};
    return madeByPlayer.has(type) || holdsAny(level, [type](const GameComponentParams& each) {
               return specificationOf(each.componentType).creatingComponentType == type;
           });
}

bool countsObjects(const GameTaskAsset& task) {
    return task.type == GameTaskType::COLLECT_COMPONENTS_BY_COUNT ||
           task.type == GameTaskType::COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS;
}

/// The kind that a goal wants destroyed, if it is free to name any.
std::optional<GameComponentType> kindDestroyedBy(const GameTaskAsset& task) {
    if (task.type == GameTaskType::CLEAR_CELLS) return find<GameComponentType>(task.id);
    return countsObjects(task) ? getComponentTypeByID(task.id) : std::nullopt;
}

/// How many the board begins with, whatever the file's count says.
int countOnBoard(GameTaskType goal, std::string_view id, const LevelAsset& level) {
    return GameTaskAsset{.type = goal, .id = std::string(id)}.getCountFromLevelAsset(level);
}

std::string flawOfDestroying(GameComponentType type, const GameTaskAsset& task,
                             const LevelAsset& level) {
    if (type == CHEST) {
        if (!countsObjects(task) && !task.byLevel) return "Opened chests stay, so it needs byLevel";
    } else if (!specificationOf(type).removable || type == ANT || type == FROG) {
        return format("No %s ever leaves the board", nameOf(type));
    }
    constexpr GameComponentTypes levelsAreStates = {BOTTLE_ICE, LADYBUG, RAINBOW_FLOWER, CHAMELEON};
    if (task.byLevel && levelsAreStates.has(type)) {
        return format("The level of a %s is its state, so byLevel has nothing to count",
                      nameOf(type));
    }
    if (appearsInPlay(type, level)) return {};
    const int there = countOnBoard(GameTaskType::CLEAR_CELLS, nameOf(type), level);
    if (there == 0) return format("The board holds no %s", nameOf(type));
    // For each one that is collected a new one falls in, if it is of a kind that falls.
    if (countsObjects(task) && task.count > there && !canComeWithRefill(type) &&
        !growingUp.has(type)) {
        return format("The board holds only %s of \"%s\", and no more come", there, task.id);
    }
    return {};
}

/// The kinds without which the goal can't be reached.
std::vector<GameComponentType> kindsNeededBy(const GameTaskAsset& task) {
    switch (task.type) {
        case GameTaskType::MOVE_DOWN_COMPONENTS:
            return {parse<GameComponentType>(task.id), EXIT_POINT};
        case GameTaskType::COMPLETE_FROG_TRAIL:
            return {FROG, FROG_FOOD};
        case GameTaskType::FILL_GAME_FIELD_WITH_WATER:
            return {WATER};
        default:
            if (kindDestroyedBy(task) == SNAIL) return {EXIT_POINT};
            if (kindDestroyedBy(task) == DUCK) return {WATER};
            return {};
    }
}

std::string flawOf(const GameTaskAsset& task, const LevelAsset& level) {
    const GameTaskSpecification& kind = specificationOf(task.type);
    const std::optional<GameComponentType> destroyed = kindDestroyedBy(task);
    if (!destroyed && std::ranges::count(kind.ids, task.id) == 0) {
        return format("A goal \"%s\" can't be about \"%s\"", nameOf(task.type), task.id);
    }
    if (kind.needsCount && task.count < 1) return "Its count must be 1 or more";
    const auto sleeps = [](const GameComponentParams& each) {
        return each.componentType == LADYBUG && each.level > 0;
    };
    if (task.id == nameOf(LADYBUG) && level.countCellsWith(LADYBUG) > 0 &&
        !holdsAny(level, sleeps)) {
        return "Ladybugs leave when the last one wakes, and all are awake";
    }
    if (destroyed) {
        if (std::string flaw = flawOfDestroying(*destroyed, task, level); !flaw.empty())
            return flaw;
    } else if (!kind.needsCount && countOnBoard(task.type, task.id, level) == 0) {
        return format("The board holds nothing to do for \"%s\"", task.id);
    }
    for (GameComponentType each : kindsNeededBy(task)) {
        if (level.countCellsWith(each) == 0) return format("The board holds no %s", nameOf(each));
    }
    const int bushes = level.countCellsWith(RABBIT_IN_BUSHES);
    if (task.type == GameTaskType::COLLECT_ALL_RABBIT_IN_BUSHES && task.count > bushes) {
        return format("%s:: Количество зайцев в задаче (%s) больше, чем кустов на поле (%s).",
                      "match3::CollectAllRabbitInBushesTask", task.count, bushes);
    }
    return {};
}

void checkTasks(const LevelAsset& level, Faults& faults) {
    if (level.tasks.empty()) {
        faults.add("Level", format("Для уровня '%s' не указано ни одной задачи", level.id));
    }
    for (auto task = level.tasks.begin(); task != level.tasks.end(); ++task) {
        const std::string element =
            format("Task %s", static_cast<int>(task - level.tasks.begin()) + 1);
        if (const std::string flaw = flawOf(*task, level); !flaw.empty()) {
            faults.add(element, flaw);
            continue;
        }
        // Each arrival is told to one goal only.
        const auto same = [&](const GameTaskAsset& other) { return other.id == task->id; };
        if (task->type == GameTaskType::MOVE_DOWN_COMPONENTS &&
            std::any_of(level.tasks.begin(), task, same)) {
            faults.add(element, format("Another goal takes every %s", task->id));
        }
    }
}

}  // namespace

void checkGenerator(LevelAsset& level, const std::string& element) {
    std::set<std::string> drawn;
    for (const ProbabilitiesAsset& block : level.generator->probabilities) {
        if (!(std::abs(block.step) <= largestNumber)) refuse(element, "A step is no move");
        std::set<std::string> colours;
        for (const ItemProbabilityAsset& each : block.itemProbabilities) {
            if (each.prob > 0) colours.insert(each.item);
        }
        if (colours.size() < 3) refuse(element, "Fewer than three colours match without end");
        drawn.merge(colours);
    }
    const auto scope = make<LevelScope>(Ref<LevelAsset>(&level));
    const Finally close([&] { scope->destroy(); });
    try {
        scope->get<ProbabilitiesGenerator>();
    } catch (const Error& error) {
        refuse(element, error.what());
    }
    for (const GameTaskAsset& task : level.tasks) {
        if (task.type == GameTaskType::COLLECT_ITEMS && !drawn.contains(task.id) &&
            !holdsEnough(level, parse<GameItemType>(task.id), task.count)) {
            refuse(element, format("It never draws %s, which a goal asks for", task.id));
        }
    }
}

std::vector<CellPosition> cellsThatStayEmpty(const LevelAsset& level) {
    std::vector<bool> reached(level.cells.size());
    std::vector<CellPosition> empty;
    const auto forEachCell = [&level](const auto& visit) {
        for (int row = 0; row < level.rowCount; ++row) {
            for (int column = 0; column < level.columnCount; ++column) {
                visit(CellPosition{row, column}, level.cell(row, column));
            }
        }
    };
    forEachCell([&](CellPosition at, const GameCellAsset& cell) {
        if (cell.type == GameCellType::PORTAL_IN) pour(level, at, reached);
    });
    forEachCell([&](CellPosition at, const GameCellAsset& cell) {
        const bool covered =
            !cell.gameComponents.empty() &&
            !specificationOf(cell.gameComponents.back().componentType).isUnderGameItem;
        const bool fills = reached[static_cast<size_t>(&cell - level.cells.data())];
        if (!fills && !covered && !isWallForGood(cell)) empty.push_back(at);
    });
    return empty;
}

void checkLevel(LevelAsset& level) {
    if (!within(level.rowCount, maxBoardSide) || !within(level.columnCount, maxBoardSide)) {
        refuse("Level", format("A board has 1 to %s rows and columns", maxBoardSide));
    }
    Faults faults;
    checkObjects(level, faults);
    // Only sound objects make a board that can be looked at.
    if (faults.none()) checkBoard(level, faults);
    if (!within(level.movesLimit, largestNumber)) {
        faults.add("Level", format("Its movesLimit must be between 1 and %s", largestNumber));
    }
    if (level.generatorPatterns.empty() && !level.generator) {
        faults.add("Level", "It has neither a GeneratorPattern nor a Generator");
    }
    checkTasks(level, faults);
    faults.refuse();
    if (level.generatorPatterns.empty()) checkGenerator(level, "Generator");
    std::string empty;
    for (const auto& [row, column] : cellsThatStayEmpty(level)) {
        empty += format(" %s,%s", row, column);
    }
    if (!empty.empty() && level.logger) {
        level.logger->warn("{0}: New items never get to{1}", {level.id, empty});
    }
}

}  // namespace match3
