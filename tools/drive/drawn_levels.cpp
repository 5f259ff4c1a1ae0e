/*
 * Adds three commands with which a scenario writes a level in its own text: rows and goals gather
 * in a drawing that the commands share, and `level drawn` builds the level from them and opens it.
 */
#include "drawn_levels.h"

#include <memory>

#include "level_player.h"
#include "match3/boards.h"
#include "match3/level/level_drawing.h"

using namespace match3;

void addDrawnLevels(Scenario& scenario, LevelPlayer& player) {
    struct Drawing {
        std::string rows;
        std::vector<GameTaskAsset> goals;
    };
    const auto drawing = std::make_shared<Drawing>();

    scenario.add("row", [drawing](Scenario&, std::istream& in) {
        drawing->rows += Scenario::readRest(in) + "\n";
    });
    scenario.add("goal", [drawing](Scenario&, std::istream& in) {
        drawing->goals.push_back(readGoal(Scenario::readRest(in)));
    });
    scenario.add("level drawn", [drawing, &player](Scenario&, std::istream&) {
        // Taken out before the level is built, so the next drawing starts empty even if this one
        // can't be read.
        Drawing drawn = std::exchange(*drawing, {});
        const Ref<LevelAsset> level = test::levelOf(drawn.rows);
        level->tasks = std::move(drawn.goals);
        player.open(level);
    });
}
