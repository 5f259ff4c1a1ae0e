#include "match3/level/level_check.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/components/portal/portal.h"
#include "match3/components/trails/ant_trail.h"
#include "match3/components/trails/frog_trail.h"
#include "match3/field/game_field.h"
#include "match3/generators/probabilities_generator.h"
#include "match3/level/level_scope.h"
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

std::string elementOf(CellPosition at, GameComponentType type) {
    return format("Row %s, Cell %s, GameComponent \"%s\"", at.rowIndex + 1, at.columnIndex + 1,
                  nameOf(type));
}

bool within(int number, int most) {
    return number >= 1 && number <= most;
}

// ---- Objects, each by itself ----

/// Empty when nothing is wrong; so below.
std::string flawOf(const GameComponentParams& object, const GameCellAsset& cell) {
    const GameComponentSpecification& rules = specificationOf(object.componentType);
    if (cell.type == GameCellType::NONE) return "It lies in a hole";
    if (!within(object.level, rules.levelsCount) || !getComponentTypeByID(idOf(object))) {
        return format("There is no %s of level %s", idOf(object), object.level);
    }
    if (object.itemType != GameItemType::NONE && !isRealItem(object.itemType)) {
        return format("%s is no colour", nameOf(object.itemType));
    }
    const int mostStages =
        rules.isDestroyStagesCountVarious ? largestNumber : rules.destroyStagesDefaultCount();
    if (rules.hasDestroyStagesCount &&
        !(within(object.destroyStagesCount, mostStages) &&
          within(object.destroyStageInitialValue, object.destroyStagesCount))) {
        return format("There is no stage %s of %s", object.destroyStageInitialValue,
                      object.destroyStagesCount);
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

void checkObjects(const LevelAsset& level) {
    for (int row = 0; row < level.rowCount; ++row) {
        for (int column = 0; column < level.columnCount; ++column) {
            const GameCellAsset& cell = level.cell(row, column);
            for (const GameComponentParams& each : cell.gameComponents) {
                const std::string flaw = flawOf(each, cell);
                if (!flaw.empty()) refuse(elementOf({row, column}, each.componentType), flaw);
            }
            if (cell.type == GameCellType::NONE && cell.itemType && isItem(*cell.itemType)) {
                refuse(format("Row %s, Cell %s", row + 1, column + 1), "A hole holds no item");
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
void checkKinds(const GameField& field, GameComponentTypes kinds, Check&& check) {
    for (const GameCell& cell : field.gameCells()) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (!kinds.has(each->type())) continue;
            try {
                return static_cast<void>(check());
            } catch (const Error& error) {
                refuse(elementOf(cell.position(), each->type()), error.what());
            }
        }
    }
}

void checkBoard(const LevelAsset& level) {
    GameField field;
    field.generateCells(level);
    checkKinds(field, {BARBARIS, CHEST, RADISH, TOTEM}, [&] { checkMulticellComponents(field); });
    checkKinds(field, {PORTAL, ANT_PORTAL}, [&] { linkPortals(field); });
    checkKinds(field, {ANT_ROAD_PART}, [&] { findAntTrails(field); });
    checkKinds(field, {FROG_ROAD_PART}, [&] { findFrogTrail(field); });

    constexpr std::pair<GameComponentType, GameComponentType> roads[] = {
        {ANT, ANT_ROAD_PART},
        {ANT_PORTAL, ANT_ROAD_PART},
        {FROG, FROG_ROAD_PART},
        {FROG_FINISH, FROG_ROAD_PART}};
    for (const GameCell& cell : field.gameCells()) {
        for (const auto& [type, road] : roads) {
            if (cell.contains(type) && !cell.contains(road)) {
                refuse(elementOf(cell.position(), type), "It stands beside its road");
            }
        }
        if (const Portal* exit = cell.getAppearPortal(); exit && leadsInRing(*exit)) {
            refuse(elementOf(cell.position(), PORTAL), "What comes out of it falls into it again");
        }
    }
}

// ---- The level's own generator ----

void checkGenerator(LevelAsset& level) {
    for (const ProbabilitiesAsset& block : level.generator->probabilities) {
        if (!(std::abs(block.step) <= largestNumber)) refuse("Generator", "A step is no move");
        std::set<std::string> colours;
        for (const ItemProbabilityAsset& each : block.itemProbabilities) {
            if (each.prob > 0) colours.insert(each.item);
        }
        if (colours.size() < 3) refuse("Generator", "Fewer than three colours match without end");
    }
    const auto scope = make<LevelScope>(Ref<LevelAsset>(&level));
    const Finally close([&] { scope->destroy(); });
    try {
        scope->get<ProbabilitiesGenerator>();
    } catch (const Error& error) {
        refuse("Generator", error.what());
    }
}

// ---- Goals ----

/// The kinds without which the goal can't be reached.
std::vector<GameComponentType> kindsNeededBy(const GameTaskAsset& task) {
    switch (task.type) {
        case GameTaskType::MOVE_DOWN_COMPONENTS:
            return {parse<GameComponentType>(task.id), EXIT_POINT};
        case GameTaskType::COMPLETE_FROG_TRAIL:
            return {FROG, FROG_FOOD};
        case GameTaskType::FILL_GAME_FIELD_WITH_WATER:
            return {WATER};
        case GameTaskType::COLLECT_COMPONENTS_BY_COUNT:
        case GameTaskType::COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS: {
            // A new one comes in for each that is collected; powerups the player makes himself.
            const GameComponentType type = paramsOf(task.id).componentType;
            if (type == BOMB || type == BLENDER) return {};
            return {type};
        }
        default:
            return {};
    }
}

std::string flawOf(const GameTaskAsset& task, const LevelAsset& level) {
    const GameTaskSpecification& kind = specificationOf(task.type);
    if (std::ranges::count(kind.ids, task.id) == 0) {
        return format("A goal \"%s\" can't be about \"%s\"", nameOf(task.type), task.id);
    }
    if (kind.needsCount && !within(task.count, largestNumber)) {
        return format("Its count must be between 1 and %s", largestNumber);
    }
    // In play these goals count the board, whatever the file says.
    const GameTaskAsset onBoard{.type = task.type, .id = task.id};
    if (!kind.needsCount && onBoard.getCountFromLevelAsset(level) == 0) {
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

void checkTasks(const LevelAsset& level) {
    if (level.tasks.empty()) {
        refuse("Level", format("Для уровня '%s' не указано ни одной задачи", level.id));
    }
    for (auto task = level.tasks.begin(); task != level.tasks.end(); ++task) {
        const std::string element =
            format("Task %s", static_cast<int>(task - level.tasks.begin()) + 1);
        if (const std::string flaw = flawOf(*task, level); !flaw.empty()) refuse(element, flaw);
        // Each arrival is told to one goal only.
        const auto same = [&](const GameTaskAsset& other) { return other.id == task->id; };
        if (task->type == GameTaskType::MOVE_DOWN_COMPONENTS &&
            std::any_of(level.tasks.begin(), task, same)) {
            refuse(element, format("Another goal takes every %s", task->id));
        }
    }
}

}  // namespace

void checkLevel(LevelAsset& level) {
    if (!within(level.rowCount, maxBoardSide) || !within(level.columnCount, maxBoardSide)) {
        refuse("Level", format("A board has 1 to %s rows and columns", maxBoardSide));
    }
    if (!within(level.movesLimit, largestNumber)) {
        refuse("Level", format("Its movesLimit must be between 1 and %s", largestNumber));
    }
    if (level.generatorPatterns.empty() && !level.generator) {
        refuse("Level", "It has neither a GeneratorPattern nor a Generator");
    }
    if (level.generator) checkGenerator(level);
    checkObjects(level);
    checkBoard(level);
    checkTasks(level);
}

}  // namespace match3
