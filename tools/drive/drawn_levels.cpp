#include "drawn_levels.h"

#include <memory>

#include "level_player.h"
#include "match3/boards.h"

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
        const std::string kind = Scenario::readWord(in);
        GameTaskAsset goal{
            .type = kind == "clear" ? GameTaskType::CLEAR_CELLS : parse<GameTaskType>(kind),
            .id = Scenario::readWord(in)};
        const std::string count = Scenario::readRest(in);
        goal.byLevel = count == "byLevel";
        if (!count.empty() && !goal.byLevel) goal.count = std::stoi(count);
        drawing->goals.push_back(std::move(goal));
    });
    scenario.add("level drawn", [drawing, &player](Scenario&, std::istream&) {
        Drawing drawn = std::exchange(*drawing, {});
        const Ref<LevelAsset> level = test::levelOf(drawn.rows);
        level->tasks = std::move(drawn.goals);
        player.open(level);
    });
}
