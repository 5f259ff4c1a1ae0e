#pragma once

#include <sstream>
#include <string>
#include <vector>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3::test {

/// New items of all six colours that join others, but make no matches when they can help it.
inline GeneratorPatternAsset quietPattern() {
    ProbabilitiesAsset block;
    for (GameItemType each : realItems) {
        block.itemProbabilities.push_back({std::string(nameOf(each)), 100});
    }
    block.countProbabilities = {{1, 40}, {2, 60}, {3, 0}};
    return {.id = 1, .probabilities = {block}};
}

/// Tells each unit of an object that covers several cells which those are. The first unit is the
/// object's base.
inline void joinUnits(LevelAsset& level) {
    const size_t width = static_cast<size_t>(level.columnCount);
    for (size_t i = 0; i < level.cells.size(); ++i) {
        for (const GameComponentParams& base : level.cells[i].gameComponents) {
            if (!specificationOf(base.componentType).isMulticell || !base.cells.empty()) continue;
            const CellPosition at{static_cast<int>(i / width), static_cast<int>(i % width)};
            const auto cells = getAllCellsForBaseComponentCell(at, base);
            for (const auto& [row, column] : cells) {
                if (row >= level.rowCount || column >= level.columnCount) continue;
                auto& cell =
                    level.cells[static_cast<size_t>(row) * width + static_cast<size_t>(column)];
                for (GameComponentParams& unit : cell.gameComponents) {
                    const bool same = unit.componentType == base.componentType;
                    if (same && unit.cells.empty()) unit.cells = cells;
                }
            }
        }
    }
}

/// A level drawn as text: one word a cell, one line a row. A cell is a digit for its item ("1" to
/// "6"), "." for none, "?" for one to be drawn, or "#" for a hole; "^" before it lets new items in.
/// Objects follow from the bottom, each by its id: "1+typed_cell_gold+ice2"; one that covers
/// several cells is drawn on each. Portals that belong together have the same number:
/// "1+portal_appear:1"; on an object with stages the number is its stage: ".+caterpillar:2".
inline Ref<LevelAsset> levelOf(const std::string& drawing) {
    Ref<LevelAsset> level = make<LevelAsset>();
    level->id = "test";
    level->generator = quietPattern();
    std::istringstream lines(drawing);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        const size_t before = level->cells.size();
        for (std::string word; words >> word;) {
            GameCellAsset cell{.type = GameCellType::ITEM, .itemType = GameItemType::NONE};
            size_t at = 0;
            if (word[at] == '^') {
                cell.type = GameCellType::PORTAL_IN;
                ++at;
            }
            if (word[at] == '#') cell.type = GameCellType::NONE;
            if (word[at] == '?') cell.itemType = GameItemType::SOME;
            if (word[at] >= '1' && word[at] <= '6') {
                cell.itemType = static_cast<GameItemType>(word[at] - '1');
            }
            std::istringstream objects(word.substr(std::min(word.find('+'), word.size())));
            for (std::string id; std::getline(objects, id, '+');) {
                if (id.empty()) continue;
                const size_t number = id.find(':');
                cell.gameComponents.push_back(paramsOf(id.substr(0, number)));
                if (number != std::string::npos) {
                    GameComponentParams& object = cell.gameComponents.back();
                    const bool stages = specificationOf(object.componentType).hasDestroyStagesCount;
                    (stages ? object.destroyStageInitialValue : object.portalID) =
                        std::stoi(id.substr(number + 1));
                }
            }
            level->cells.push_back(std::move(cell));
        }
        if (level->cells.size() == before) continue;
        ++level->rowCount;
        level->columnCount = static_cast<int>(level->cells.size() - before);
    }
    joinUnits(*level);
    return level;
}

/// The drawing of a full board into which items come at the top.
inline std::string plainDrawing(int rows, int columns) {
    std::string drawing;
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) drawing += row == 0 ? "^? " : "? ";
        drawing += "\n";
    }
    return drawing;
}

/// A started level with chance that repeats. Give it `signals` to hear them before the board does.
struct Board {
    explicit Board(Ref<LevelAsset> level, uint64_t seed = 1,
                   const Ref<Match3Signals>& signals = make<Match3Signals>())
        : scope(make<LevelScope>(std::move(level), signals, make<Random>(seed))),
          field(scope->field()) {
        field.start();
    }
    explicit Board(const std::string& drawing, uint64_t seed = 1,
                   const Ref<Match3Signals>& signals = make<Match3Signals>())
        : Board(levelOf(drawing), seed, signals) {}
    ~Board() { scope->destroy(); }

    GameCell& at(int row, int column) { return field.getCell(row, column); }

    Ref<LevelScope> scope;
    Match3GameField& field;
};

/// Hits cells one after another with one blow, as a powerup or a manager would between two moves,
/// and lets the board settle.
inline void hit(LevelScope& level, DestroyerType type, const std::vector<CellPosition>& cells) {
    class Blow final : public IDestroyer {
    public:
        explicit Blow(DestroyerType type) : type_(type) {}
        DestroyerType destroyerType() const override { return type_; }

    private:
        DestroyerType type_;
    };
    const Ref<IDestroyer> blow = make<Blow>(type);
    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    for (const CellPosition& each : cells) {
        plan->addWave().nodes.emplace_back(level.field().getCell(each.rowIndex, each.columnIndex),
                                           type, blow);
    }
    plan = DestroyPlan::createProgressiveDestroyPlan(type, plan);
    level.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
}
inline void hit(Board& board, DestroyerType type, const std::vector<CellPosition>& cells) {
    hit(*board.scope, type, cells);
}

/// What happens at the end of every move, without a move.
inline void endMove(Board& board) {
    board.scope->signal<NtfPreStepCompleteActionsRequest>().dispatch();
    board.scope->signal<NtfGameStepCompeted>().dispatch();
}

/// The board as it stands, in the same form as the drawings.
inline std::string draw(GameField& field) {
    std::string text;
    for (const GameCell& cell : field.gameCells()) {
        text += cell.columnIndex() > 0 ? " " : cell.rowIndex() > 0 ? "\n" : "";
        if (cell.isGeneratorPortal()) text += "^";
        if (!cell.isGameCell()) {
            text += "#";
        } else if (isRealItem(cell.itemType())) {
            text += std::to_string(static_cast<int>(cell.itemType()) + 1);
        } else {
            text += cell.hasItem() ? "?" : ".";
        }
        for (const Ref<GameComponent>& each : cell.components()) text += "+" + each->id();
    }
    return text;
}

/// For each cell the first wave of the plan that reaches it, or "-".
inline std::string drawWaves(GameField& field, const DestroyPlan& plan) {
    std::string text;
    for (const GameCell& cell : field.gameCells()) {
        if (cell.columnIndex() == 0 && cell.rowIndex() > 0) text += "\n";
        const auto wave = std::ranges::find_if(plan.waves, [&](const DestroyWave& each) {
            return std::ranges::find(each.nodes, &cell, &DestroyNode::cell) != each.nodes.end();
        });
        text += wave == plan.waves.end() ? "-" : std::to_string(wave - plan.waves.begin());
    }
    return text;
}

}  // namespace match3::test
