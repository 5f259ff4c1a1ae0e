/*
 * Checks how level goals count, from the target read off a level to the signals that announce a
 * win. A drawing and a list of tasks make a started board, hits or swaps change it, and the tasks
 * follow along. Two measures are compared throughout: progressValue() counts down what is still
 * wanted, while preciseProgress() climbs from 0 to 1 and also weighs the work that lies ahead,
 * such as covering layers or cells still to cross. The last tests need less: the target can be
 * read from the asset alone, and GameStatus runs on bare signals.
 */
#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/tasks/game_status.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3::test {
namespace {

using enum GameTaskType;
using Hit = DestroyerType;

// The tasks go into the asset before a Board is made from it, because the Board constructor builds
// the scope and starts the field at once.
Ref<LevelAsset> levelWith(std::vector<GameTaskAsset> tasks, const std::string& drawing) {
    Ref<LevelAsset> level = levelOf(drawing);
    level->tasks = std::move(tasks);
    return level;
}

// A started board with its task list at hand. The Board base is built first, so scope is ready
// when list is bound, and list must stay declared before first, which is read from it. At least
// one task is required, since front() is taken from the list.
struct Goals : Board {
    Goals(std::vector<GameTaskAsset> tasks, const std::string& drawing)
        : Board(levelWith(std::move(tasks), drawing)),
          list(scope->tasks()),
          first(*list.tasks().front()) {}

    void hammer(int row, int column) { hit(*this, Hit::HAMMER, {{row, column}}); }
    // Counts cells, not objects: a cell holding two components of the type adds one.
    int count(GameComponentType type) {
        return static_cast<int>(std::ranges::count_if(
            field.gameCells(), [type](const GameCell& each) { return each.contains(type); }));
    }

    GameTasksList& list;
    GameTask& first;
};

// The frog has five cells to go along the top row, and a stone2 blocks the fourth of them. The row
// of holes keeps the food below apart from the road, and the seventh food, in the bottom row,
// supplies the last step.
constexpr const char* frogRoad =
    ".+frog_road_part_start_l+frog_right 1+frog_road_part_line_h 2+frog_road_part_line_h "
    "3+frog_road_part_line_h .+frog_road_part_line_h+stone2 .+frog_road_part_start_r+frog_finish\n"
    "# # # # # #\n"
    ".+frog_food_item1 .+frog_food_item2 .+frog_food_item3 .+frog_food_item4 "
    ".+frog_food_item5 .+frog_food_item6\n"
    ".+frog_food_item2 4 5 6 1 2";

TEST(GameTasks, AskForNoLadybugThatIsAwakeFromTheStart) {
    const Ref<LevelAsset> level =
        levelWith({{COLLECT_ALL_LADYBUGS, "ladybug"}}, ".+ladybug .+ladybug");
    // Level -1 makes the first ladybug count as awake already, so one of the two is left to
    // collect. It is set before the Board is built, so the asset and the running task have to
    // agree.
    level->cells[0].gameComponents[0].level = -1;
    EXPECT_EQ(level->tasks[0].getCountFromLevelAsset(*level), 1);
    Board board(level);
    EXPECT_EQ(board.scope->tasks().tasks().front()->progressMaximum(), 1);
}

TEST(GameTasks, CountHitByHit) {
    // One hammer blow and what the first task must say after it: left is progressValue(), precise
    // is preciseProgress(). The hits of a case build on each other, so a position means the board
    // as the earlier hits left it.
    struct After {
        CellPosition hit;
        double left;
        double precise;
    };
    struct Case {
        const char* name;
        GameTaskAsset task;
        const char* drawing;
        double target;
        double preciseAtStart;
        std::vector<After> steps;
    };
    // Precise progress is work done divided by work done plus work left. For the thorns, three are
    // wanted and two are drawn: after the first hit 1 is done, and 2 ice layers, the thorn beneath
    // and one thorn to come are left, giving 1/5; each ice layer knocked off then gives 1/4 and
    // 1/3. For the frog, 1/7 is one step done, four to go and two stone layers. The fourth and
    // fifth foods each take a layer instead of moving it, so 3/7 becomes 3/6 and 3/5.
    const Case cases[] = {
        {"items, and what stands for them",
         {COLLECT_ITEMS, "item2", 2},
         "1 2 .+frog_food_item2 # 2+chain1",
         2,
         0,
         {{{0, 0}, 2, 0}, {{0, 4}, 2, 0}, {{0, 1}, 1, 0.5}, {{0, 2}, 0, 1}}},
        {"thorns, one of them covered and one still to come",
         {COLLECT_COMPONENTS_BY_COUNT, "thorn", 3},
         ".+thorn+ice2 .+thorn",
         3,
         0,
         {{{0, 1}, 2, 0.2}, {{0, 0}, 2, 0.25}, {{0, 0}, 2, 1.0 / 3}}},
        {"bombs of one level",
         {COLLECT_COMPONENTS_BY_COUNT, "bomb2", 1},
         ".+bomb1 # # # # .+bomb2",
         1,
         0,
         {{{0, 0}, 1, 0}, {{0, 5}, 0, 1}}},
        {"layers",
         {CLEAR_CELLS, "typed_cell", -1, true},
         "1+typed_cell_silver 2+typed_cell_gold",
         3,
         0,
         {{{0, 0}, 2, 1.0 / 3}, {{0, 1}, 1, 2.0 / 3}, {{0, 0}, 0, 1}}},
        {"objects, whatever their layers",
         {CLEAR_CELLS, "stone"},
         ".+stone2 .+stone1",
         2,
         0,
         {{{0, 0}, 2, 0}, {{0, 0}, 1, 0.5}, {{0, 1}, 0, 1}}},
        {"seeds, not all grass",
         {COLLECT_ALL_SEEDS, "seed"},
         ".+ground1_seed .+ground1 .+ground2_seed",
         2,
         0,
         {{{0, 1}, 2, 0}, {{0, 0}, 1, 1.0 / 3}, {{0, 2}, 1, 0.5}, {{0, 2}, 0, 1}}},
        {"rabbits, when their bush is gone",
         {COLLECT_ALL_RABBIT_IN_BUSHES, "rabbit_in_bushes", 1},
         ".+rabbit_in_bushes2_rabbit # .+rabbit_in_bushes1",
         1,
         0,
         {{{0, 2}, 1, 0}, {{0, 0}, 1, 0}, {{0, 0}, 0, 1}}},
        {"ladybugs, as soon as they wake",
         {COLLECT_ALL_LADYBUGS, "ladybug"},
         ".+ladybug .+ladybug",
         2,
         0,
         {{{0, 0}, 1, 0.5}, {{0, 0}, 1, 0.5}, {{0, 1}, 0, 1}}},
        {"a snail, cell by cell",
         {MOVE_DOWN_COMPONENTS, "snail", 1},
         ".+snail\n1\n2+exit",
         1,
         0,
         {{{2, 0}, 1, 0.5}, {{2, 0}, 0, 1}}},
        {"a snail through a portal",
         {MOVE_DOWN_COMPONENTS, "snail", 1},
         ".+snail 2+portal_appear\n1+portal_disappear 3+exit",
         1,
         0,
         {{{1, 1}, 1, 1.0 / 3}, {{1, 1}, 1, 2.0 / 3}, {{1, 1}, 0, 1}}},
        {"the frog, with a stone in its way",
         {COMPLETE_FROG_TRAIL, "frog", 1},
         frogRoad,
         1,
         0,
         {{{2, 0}, 1, 1.0 / 7},
          {{2, 1}, 1, 2.0 / 7},
          {{2, 2}, 1, 3.0 / 7},
          {{2, 3}, 1, 3.0 / 6},
          {{2, 4}, 1, 3.0 / 5},
          {{2, 5}, 1, 4.0 / 5},
          {{3, 0}, 0, 1}}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        Goals goals({each.task}, each.drawing);
        // Before any hit, nothing has been collected, so the maximum, the amount left and the
        // count taken from the asset must be the same number.
        EXPECT_EQ(goals.first.progressMaximum(), each.target);
        EXPECT_EQ(goals.first.progressValue(), each.target);
        EXPECT_EQ(each.task.getCountFromLevelAsset(goals.scope->asset()), each.target);
        EXPECT_EQ(goals.first.preciseProgress(), each.preciseAtStart);
        for (const After& step : each.steps) {
            // The distance from the first step is the step's index, so a failure names the hit
            // that caused it.
            SCOPED_TRACE(&step - each.steps.data());
            goals.hammer(step.hit.rowIndex, step.hit.columnIndex);
            EXPECT_EQ(goals.first.progressValue(), step.left);
            // Compared with a tolerance because thirds and sevenths have no exact double.
            EXPECT_NEAR(goals.first.preciseProgress(), step.precise, 1e-12);
            EXPECT_EQ(goals.first.isCompleted(), step.left == 0);
        }
    }
}

TEST(GameTasks, KnowTheCellsThatHelpThem) {
    struct Case {
        GameTaskAsset task;
        const char* drawing;
        /// An x for each cell that helps.
        const char* helps;
    };
    // Which cells help depends on the goal. A typed_cell is helped by its own cell, boards by the
    // cells beside them, and a snail by the cells below it and the exit. In the chest case the 1
    // helps although it touches the chest only at a corner, while the 2 beside it does not.
    const Case cases[] = {
        {{COLLECT_ITEMS, "item2", 9}, "1 2 .+thunderbolt_item2_h .+bomb1", "-xx-"},
        {{COLLECT_COMPONENTS_BY_COUNT, "bomb2", 1}, "1 .+bomb2 2 .+bomb1 3 .+bomb2", "x-x---"},
        {{COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS, "chameleon", 1},
         "3 1 .+chameleon 2+chain1",
         "-x--"},
        {{CLEAR_CELLS, "typed_cell"}, "1 2+typed_cell_gold 3", "-x-"},
        {{CLEAR_CELLS, "boards"}, "1 2+boards1 3 4", "x-x-"},
        {{COLLECT_ALL_SEEDS, "seed"}, "1 .+ground1_seed 2 .+ground1 3", "x-x--"},
        {{COLLECT_ALL_RABBIT_IN_BUSHES, "rabbit_in_bushes", 1},
         "1 .+rabbit_in_bushes1_rabbit .+bomb1 .+rabbit_in_bushes1 2",
         "x----"},
        {{COLLECT_ALL_LADYBUGS, "ladybug"}, "1 2 .+ladybug", "-x-"},
        {{OPEN_ALL_CHESTS, "chest"},
         ".+chest .+chest .+chest # #\n.+chest .+chest .+chest # #\n.+chest .+chest .+chest # #\n"
         "# # # 1 2",
         "xxxxxxxxxx-"},
        {{FILL_GAME_FIELD_WITH_WATER, "water"}, "1+water 2 .+stone1 .+clover1_clockwise", "-xx-"},
        {{MOVE_DOWN_COMPONENTS, "snail", 1}, "1 2\n.+snail 3\n4 5\n6 1+exit", "----x-xx"},
        {{COMPLETE_FROG_TRAIL, "frog", 1}, frogRoad, "-xxxxxxxxxxxx-----"},
    };
    for (const Case& each : cases) {
        Goals goals({each.task}, each.drawing);
        std::string helps;
        for (const GameCell& cell : goals.field.gameCells()) {
            // Holes add no character, so the expected text is shorter than the drawing wherever
            // there is a "#".
            if (cell.isGameCell()) helps += goals.first.canCellHelpTask(cell) ? 'x' : '-';
        }
        EXPECT_EQ(helps, each.helps) << each.task.id;
    }
}

TEST(GameTasks, TellOfEachChangeOnceAndOfTheWinAtTheEndOfTheMove) {
    Goals goals({{COLLECT_ITEMS, "item1", 1}, {COLLECT_ITEMS, "item2", 1}}, "1 1 2");
    std::string story;
    const auto tell = [&story](INotifyPropertyChanged&, std::string_view name, const Value& value) {
        story += std::string(name) + "=" + value.toText() + " ";
    };
    goals.first.propertyChangedSignal().add(nullptr, tell);
    goals.list.propertyChangedSignal().add(nullptr, tell);
    goals.scope->signal<NtfGameTaskCompleted>().add(
        nullptr, [&](GameTask* task) { story += task->asset().id + " "; });
    goals.scope->signal<NtfGameAllTasksCompleted>().add(nullptr, [&] { story += "won "; });
    // Asks for the end-of-move check, then hands over the story and empties it. Each call
    // therefore returns what was told since the previous one, including what the hits before it
    // caused.
    const auto check = [&] {
        goals.scope->signal<NtfCheckCompleteGameConditionsRequest>().dispatch();
        return std::exchange(story, "");
    };

    EXPECT_TRUE(goals.first.needPowerupAlert());
    // Two item1 go in one blow while one is wanted. The task reports its completion once, between
    // the two counts, and then counts on to -1 left and 2 collected.
    hit(goals, Hit::BOMB, {{0, 0}, {0, 1}});
    EXPECT_EQ(check(),
              "progressValue=0 progress=1 item1 isCompleted=true progressValue=-1 progress=2 ");
    EXPECT_FALSE(goals.first.needPowerupAlert());
    EXPECT_TRUE(goals.first.ignorePowerupAlert());
    EXPECT_EQ(goals.list.progress(), 0.5);
    // Finished tasks are passed over by default; passing false as the second argument finds them
    // too.
    EXPECT_FALSE(goals.list.containsTaskWithId("item1"));
    EXPECT_TRUE(goals.list.containsTaskWithId("item1", false));
    EXPECT_TRUE(goals.list.containsTaskWithId("item2"));

    goals.hammer(0, 2);
    EXPECT_EQ(story.find("won"), std::string::npos);
    // The handlers sit on the first task and on the list, so this isCompleted comes from the list.
    // The win waits for the check, and a further check announces it again.
    EXPECT_EQ(check(), "isCompleted=true item2 won ");
    EXPECT_EQ(check(), "won ");
}

TEST(GameTasks, WithNothingToDoAreNeverReached) {
    Board board("1 2");
    EXPECT_EQ(board.scope->tasks().preciseProgress(), 0);
    EXPECT_FALSE(board.scope->tasks().isCompleted());

    // None of these objects is on the board, so the targets have nothing to count. That must read
    // as no progress, not as a goal already reached.
    Goals goals({{CLEAR_CELLS, "ice"}, {OPEN_ALL_CHESTS, "chest"}, {COLLECT_ALL_SEEDS, "seed"}},
                "1 2");
    goals.hammer(0, 0);
    EXPECT_EQ(goals.list.progress(), 0);
    EXPECT_EQ(goals.list.preciseProgress(), 0);
    EXPECT_FALSE(goals.list.isCompleted());
}

TEST(GameTasks, StayReachedWhateverIsLeftOnTheBoard) {
    // Two thorns remain after the bomb, but only one was wanted. Work left on the board must not
    // pull a finished goal back below 1.
    Goals goals({{COLLECT_COMPONENTS_BY_COUNT, "thorn", 1}}, ".+thorn .+thorn .+thorn .+thorn");
    hit(goals, Hit::BOMB, {{0, 0}, {0, 1}});
    EXPECT_EQ(goals.list.preciseProgress(), 1);
}

TEST(GameTasks, DoNotCountWhatThePlayerDidNotWin) {
    Goals goals({{COLLECT_ITEMS, "item1", 5}}, "1 2 1");
    // These two destroyer types take items off the board without crediting the task: both item1
    // vanish, yet 5 are still wanted.
    hit(goals, Hit::ENERGY_ACCUMULATOR, {{0, 0}});
    hit(goals, Hit::POWERUP_CREATOR, {{0, 2}});
    EXPECT_EQ(draw(goals.field), ". 2 .");
    EXPECT_EQ(goals.first.progressValue(), 5);
}

TEST(GameTasks, LetInWhatTheBoardLacksOneForEachThatIsCollected) {
    Goals goals({{COLLECT_COMPONENTS_BY_COUNT, "thorn", 4}}, "^.+thorn ^.+thorn");
    std::string thorns;
    // Stops when no thorn is left, or after nine blows should they keep coming.
    while (goals.count(GameComponentType::THORN) > 0 && thorns.size() < 9) {
        goals.hammer(0, goals.at(0, 0).contains(GameComponentType::THORN) ? 0 : 1);
        thorns += std::to_string(goals.count(GameComponentType::THORN));
    }
    // Four are wanted and two are drawn, so the first two blows are each answered by a new thorn.
    // From then on those on the board cover the rest, and the count falls to 1 and 0.
    EXPECT_EQ(thorns, "2210");
    EXPECT_TRUE(goals.first.isCompleted());
}

TEST(GameTasks, LetInNoMoreSnailsThanTheyWant) {
    Goals goals({{MOVE_DOWN_COMPONENTS, "snail", 3}}, "^.+snail\n1\n2\n3\n4+exit");
    // Each blow clears the exit cell so the column can sink. Twenty are more than three snails
    // need, which would bring a fourth to light if one were let in.
    for (int i = 0; i < 20; ++i) goals.hammer(4, 0);
    EXPECT_EQ(goals.first.progressValue(), 0);
    EXPECT_EQ(goals.count(GameComponentType::SNAIL), 0);
    EXPECT_EQ(goals.first.alertingPowerupType(), BonusType::SUPER_HAMMER);
}

TEST(GameTasks, AFlowerIsHalfPickedOnceItHasItsColour) {
    Goals goals({{COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS, "rainbow_flower", 2}},
                "1 1 2 1 .+rainbow_flower 1 2 1 1\n2 3 1 3 # 3 1 3 2");
    // The swap puts four 1s in a row beside the flower. Its colour earns half of one flower, and
    // with two wanted that is 0.5 / 2 = 0.25, while the whole count still stands at 2.
    goals.field.swap(goals.at(1, 2), goals.at(0, 2));
    EXPECT_EQ(goals.first.progressValue(), 2);
    EXPECT_EQ(goals.first.preciseProgress(), 0.25);
}

TEST(GameTasks, WhatGrowsRaisesTheTarget) {
    Goals goals({{CLEAR_CELLS, "moss"}}, ".+moss 1 2");
    goals.field.checkGameObjectsToCreate();
    goals.field.checkGameObjectsToCreate();
    // One moss was drawn and one has grown, so the target rises to 2 with nothing yet collected.
    EXPECT_EQ(goals.first.progressMaximum(), 2);
    EXPECT_EQ(goals.first.progress(), 0);
}

TEST(GameTasks, ACrateCountsOnceWithAllItsRadishes) {
    Goals goals({{CLEAR_CELLS, "radish", -1, true}}, ".+radish .+radish\n.+radish .+radish");
    // The crate covers four cells but is counted once, with 8 layers in all rather than 8 for each
    // cell. A hit on any one cell takes one off.
    EXPECT_EQ(goals.first.progressMaximum(), 8);
    goals.hammer(1, 1);
    EXPECT_EQ(goals.first.progressValue(), 7);
}

TEST(GameTasks, ChestsCountByTheirStages) {
    const std::string row = ".+chest .+chest .+chest .+chest .+chest .+chest\n";
    const Ref<LevelAsset> level = levelWith({{OPEN_ALL_CHESTS, "chest"}}, row + row + row);
    // A chest covers 3 by 3 cells, so the 18 cells make two chests. The stages are set on each
    // cell, so that the cells of one chest agree.
    for (GameCellAsset& each : level->cells) {
        each.gameComponents[0].destroyStagesCount = 4;
        each.gameComponents[0].destroyStageInitialValue = 4;
    }
    EXPECT_EQ(level->tasks[0].getCountFromLevelAsset(*level), 2);
    Board board(level);
    const GameTask& goal = *board.scope->tasks().tasks()[0];
    const auto knock = [&](int column, int times) {
        for (; times > 0; --times) hit(board, Hit::HAMMER, {{1, column}});
    };
    knock(0, 2);
    EXPECT_EQ(goal.progress(), 0);
    // Two of the eight stages of both chests are done, 2 / 8 = 0.25, though no chest is open yet.
    EXPECT_EQ(goal.preciseProgress(), 0.25);
    knock(0, 2);
    EXPECT_EQ(goal.progressValue(), 1);
    EXPECT_FALSE(goal.needPowerupAlert());
    knock(4, 3);
    // One stage is left on the last chest, and that is when the alert goes up.
    EXPECT_TRUE(goal.needPowerupAlert());
    knock(4, 1);
    EXPECT_TRUE(goal.isCompleted());
}

TEST(GameTasks, WaterCountsTheCellsThatItFloods) {
    Goals goals({{FILL_GAME_FIELD_WITH_WATER, "water"}}, "1+water 1 2 1 # .+stone2");
    EXPECT_EQ(goals.first.progressMaximum(), 4);
    goals.field.swap(goals.at(0, 3), goals.at(0, 2));
    EXPECT_EQ(goals.first.progressValue(), 2);
    // Two cells are flooded and two are left, but the one under stone2 weighs 2, so the result is
    // 2 / (2 + 1 + 2).
    EXPECT_EQ(goals.first.preciseProgress(), 2.0 / 5);
}

TEST(GameTasks, HideTheRabbitsThatTheFileDoesNot) {
    Goals goals({{COLLECT_ALL_RABBIT_IN_BUSHES, "rabbit_in_bushes", 3}},
                ".+rabbit_in_bushes1_rabbit .+rabbit_in_bushes1 .+rabbit_in_bushes1 "
                ".+rabbit_in_bushes1 .+rabbit_in_bushes1");
    const auto hides = [](const GameCell& each) {
        return each.getTopComponent()->params().hasHiddenRabbit;
    };
    // The drawing hides one rabbit and the task wants three, so two more bushes must have been
    // given one at the start.
    EXPECT_EQ(std::ranges::count_if(goals.field.gameCells(), hides), 3);
    EXPECT_EQ(goals.first.progressValue(), 3);
}

TEST(GameTaskAsset, KnowsItsTargetBeforeTheLevelBegins) {
    const char* const metals =
        "1+typed_cell_gold 1+typed_cell_gold 2+typed_cell_gold 1+typed_cell_silver "
        "1+typed_cell_silver";
    const std::string chestRow = ".+chest .+chest .+chest\n";
    // With the last flag set layers are counted: three gold at 1 and two silver at 2 make 7,
    // against 5 objects without it. A count given in the task wins over the board, as with 4 seeds
    // for one drawn, and items without a count keep -1.
    const std::tuple<GameTaskAsset, std::string, int> cases[] = {
        {{CLEAR_CELLS, "typed_cell", -1, true}, metals, 7},
        {{CLEAR_CELLS, "typed_cell"}, metals, 5},
        {{CLEAR_CELLS, "chest"}, chestRow + chestRow + chestRow, 1},
        {{CLEAR_CELLS, "chest", -1, true}, chestRow + chestRow + chestRow, 5},
        {{COLLECT_ALL_SEEDS, "seed", 4}, ".+ground1_seed", 4},
        {{FILL_GAME_FIELD_WITH_WATER, "water"}, "# 1+water\n2 3+exit", 2},
        {{COLLECT_ITEMS, "item1"}, "1", -1},
    };
    for (const auto& [task, drawing, target] : cases) {
        EXPECT_EQ(task.getCountFromLevelAsset(*levelOf(drawing)), target) << drawing;
    }
}

TEST(GameStatus, KnowsWhileMovesCount) {
    const auto injector = make<Injector>();
    const auto signals = make<Match3Signals>();
    // The signals are mapped before GameStatus is asked for, and as the very objects called below,
    // so the status hears those calls.
    signals->each([&]<class Ntf>(const Ref<Ntf>& each) { injector->map<Ntf>().toValue(each); });
    injector->map<tasks::GameStatus>().toSingleton();
    const Ref<tasks::GameStatus> status = injector->get<tasks::GameStatus>();
    const auto now = [&] { return std::pair(status->inGame(), status->isPlayPhase()); };

    EXPECT_EQ(now(), std::pair(false, false));
    signals->get<NtfGameStarted>().call();
    EXPECT_EQ(now(), std::pair(true, true));
    signals->get<NtfGameAllTasksCompleted>().call();
    // Reaching the goals ends the play phase but not the game, which lasts until NtfGameCompleted.
    EXPECT_EQ(now(), std::pair(true, false));
    signals->get<NtfGameCompleted>().call();
    EXPECT_EQ(now(), std::pair(false, false));
}

TEST(GameTasks, ThatAreOpenAreNeitherDoneNorBelowNothing) {
    Goals snails({{MOVE_DOWN_COMPONENTS, "snail", 1}},
                 "1 2 3\n4 5 6\n.+snail .+snail .+snail\n1+exit 2+exit 3+exit");
    // More snails or bombs lie on the board than are wanted. The surplus must not make the work
    // left negative, which would push progress to 1 or beyond, or below 0.
    EXPECT_LT(snails.list.preciseProgress(), 1);
    Goals bombs({{COLLECT_COMPONENTS_BY_COUNT, "bomb1", 1}}, ".+bomb1 .+bomb1 .+bomb1");
    EXPECT_EQ(bombs.list.preciseProgress(), 0);
}

TEST(GameTasks, SendForNoObjectsThatCannotFall) {
    Goals goals({{COLLECT_COMPONENTS_BY_COUNT, "ice1", 3}}, "^1 ^2\n3+ice1 4");
    goals.hammer(1, 0);
    goals.hammer(0, 1);
    // Ice lies on an item and cannot come in from the top, so after the only one is gone two stay
    // wanted and none appears, although both columns let items in.
    EXPECT_EQ(goals.first.progressValue(), 2);
    EXPECT_EQ(goals.count(GameComponentType::ICE), 0);
}

}  // namespace
}  // namespace match3::test
