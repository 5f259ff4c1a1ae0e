#pragma once

#include <sstream>
#include <string>
#include <vector>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_drawing.h"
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

/// A level drawn as text, "^1 ? .+stone2 3+ice1 #", whose new items keep quiet.
inline Ref<LevelAsset> levelOf(const std::string& drawing) {
    Ref<LevelAsset> level = readDrawing(drawing);
    level->id = "test";
    level->generator = quietPattern();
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
