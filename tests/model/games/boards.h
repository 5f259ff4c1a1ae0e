#pragma once

#include <sstream>
#include <string>
#include <vector>

#include "model/games/destroyer/destroy_plan.h"
#include "model/games/field/match3_game_field.h"
#include "model/games/level/level_scope.h"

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

/// A level drawn as text: one word a cell, one line a row. A cell is a digit for its item ("1" to
/// "6"), "." for none, "?" for one to be drawn, or "#" for a hole; "^" before it lets new items in.
/// Objects follow from the bottom, each by its id: "1+typed_cell_gold+ice2". Portals that belong
/// together have the same number: "1+portal_appear:1".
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
                    cell.gameComponents.back().portalID = std::stoi(id.substr(number + 1));
                }
            }
            level->cells.push_back(std::move(cell));
        }
        if (level->cells.size() == before) continue;
        ++level->rowCount;
        level->columnCount = static_cast<int>(level->cells.size() - before);
    }
    return level;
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

/// Hits cells one after another, as a powerup or a manager would between two moves, and lets the
/// board settle.
inline void hit(Board& board, DestroyerType type, const std::vector<CellPosition>& cells) {
    Ref<DestroyPlan> plan = make<DestroyPlan>(type);
    for (const CellPosition& each : cells) {
        plan->addWave().nodes.emplace_back(board.at(each.rowIndex, each.columnIndex), type);
    }
    plan = DestroyPlan::createProgressiveDestroyPlan(type, plan);
    board.scope->signal<NtfDestroyPlanCreated>().dispatch(plan.get());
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

}  // namespace match3::test
