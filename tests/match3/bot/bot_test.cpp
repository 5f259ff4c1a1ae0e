/*
 * Checks the match-three bot from the bottom up: exact copies of a level's state, the choice of a
 * single move, whole runs of games, and the figures and files made from those runs. A search gets
 * the level description when it is made and the running board when it chooses, and the move it
 * returns is played on that board by the caller. Seeds pin the random draws and a virtual clock
 * pins the file names, so results can be compared exactly. Whoever makes a search must also
 * destroy it, which is done here through Finally so that it happens on early returns too.
 */
#include <gtest/gtest.h>

#include "match3/assets/xml/games/level_elements.h"
#include "match3/bot/bot_game_field_current_state_saver.h"
#include "match3/bot/bot_move_search.h"
#include "match3/bot/game_bot.h"
#include "match3/random_levels.h"
#include "match3/shipped_levels.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"
#include "optimized.h"
#include "platform/core/time.h"
#include "utils/workflow/finally.h"

namespace match3::test {
namespace {

// The tasks of the parsed level are replaced, not added to, so collecting this item is the only
// goal and a test can tell which match the bot should want.
Ref<LevelAsset> levelFor(const char* item, int count, const std::string& drawing) {
    Ref<LevelAsset> level = levelOf(drawing);
    level->tasks = {{GameTaskType::COLLECT_ITEMS, item, count}};
    return level;
}

// Makes a fresh search for one decision and leaves the board unplayed. The result is empty when no
// move is found, be it that the level is over or that the depth is 0.
std::optional<BotMove> choose(Board& board, int depth = 1) {
    const auto search = make<BotMoveSearch>(board.scope->asset(), depth);
    const Finally end([&] { search->destroy(); });
    return search->chooseMove(*board.scope);
}

/// All that can be told of a level between two moves.
std::string stateOf(Board& board) {
    // The field's XML alone would miss the goals, so the saver's progress values are appended. Two
    // boards count as equal only if both parts agree.
    const BotGameFieldCurrentStateSaver state(*board.scope);
    return getXMLData(board.field)->toString() + testing::PrintToString(state.progress());
}

// ---- Snapshots ----

/// One board is played. The other is taken astray before each move and loaded from the first: with
/// the same chance the move must then come out the same on both.
void expectExactSnapshots(const Ref<LevelAsset>& level, uint64_t seed, int moves) {
    // The inverted seed gives the second board other random draws from the start, so agreement
    // later on can't come from both having been set up alike.
    Board played(level, seed);
    Board loaded(level, ~seed);
    // The first growth check of a level lets nothing grow. Both boards use it up here, so that
    // growth is already active in the first compared move.
    for (Board* each : {&played, &loaded}) each->field.checkGameObjectsToCreate();
    Random astray(seed);
    const auto search = make<BotMoveSearch>(*level);
    const Finally end([&] { search->destroy(); });
    for (int i = 0; i < moves; ++i) {
        // Running out of moves is a normal end of the game, not a failure, so fewer moves than
        // asked for may be compared.
        const std::optional<BotMove> move = search->chooseMove(*played.scope);
        if (!move) return;
        for (int wrong = 0; wrong < 3; ++wrong) playRandomMove(loaded.field, astray);
        // The state is captured from the played board and written over the other one, which three
        // random moves have just changed. Anything the saver forgets stays behind as a difference
        // and shows in the next comparison.
        BotGameFieldCurrentStateSaver(*played.scope).loadFieldState(*loaded.scope);
        ASSERT_EQ(stateOf(loaded), stateOf(played)) << "before move " << i;
        for (Board* each : {&played, &loaded}) {
            // The random generators are set alike right before the move, since the two boards have
            // used up different numbers of draws. Adding the move's index gives each move other
            // draws.
            each->scope->random().setSeed(seed + static_cast<uint64_t>(i));
            move->play(*each->scope);
        }
        // The drawing is compared before the full state because it is shorter and easier to read
        // when a move came out differently.
        ASSERT_EQ(draw(loaded.field), draw(played.field)) << "after move " << i;
        ASSERT_EQ(stateOf(loaded), stateOf(played)) << "after move " << i;
        ASSERT_EQ(loaded.scope->tasks().isCompleted(), played.scope->tasks().isCompleted());
    }
}

// A failed ASSERT inside the helper only leaves the helper, so the loop asks HasFailure itself and
// stops at the first broken level. Unoptimized builds play one seed and three moves a level
// instead of two seeds and forty moves.
TEST(BotSnapshot, BringsEveryShippedLevelBackExactly) {
    const LevelFiles files = shippedFiles();
    for (int index = 1; index <= firstLevelsCount && !HasFailure(); ++index) {
        SCOPED_TRACE("level " + std::to_string(index));
        for (uint64_t seed = 0; seed < (optimized ? 2 : 1); ++seed) {
            expectExactSnapshots(files.load(files.fileOf(index)), seed, optimized ? 40 : 3);
        }
    }
}

TEST(BotSnapshot, BringsBoardsWithAllKindsBackExactly) {
    for (uint64_t seed = 0; seed < (optimized ? 80 : 4) && !HasFailure(); ++seed) {
        SCOPED_TRACE("board " + std::to_string(seed));
        Random random(seed);
        const Ref<LevelAsset> level = mixedLevel(random);
        // The mixed level gets a goal that counts components instead of items, so progress of that
        // kind has to survive the copying as well.
        level->tasks = {{GameTaskType::COLLECT_COMPONENTS_BY_COUNT, "thorn", 9}};
        expectExactSnapshots(level, seed, 15);
    }
}

// ---- The search ----

TEST(BotSearch, ChoosesByProgressThenGrowthThenDestruction) {
    struct Line {
        double progress;
        TotalDestructionInfo destruction = {};  // all, objects, what grows
    };
    // Each row pairs the tried moves with the index that must win. In the first, 0.5012 wins by
    // progress alone. In the second, 0.5009 and 0.4995 lie within a thousandth of 0.5 and count as
    // ties, so the five destroyed beat four, while nine at 0.49 come too late. Growth outweighs
    // size: {3, 0, 1} beats {12, 9}. Among full ties the first move stays.
    const std::pair<std::vector<Line>, int> cases[] = {
        {{{0.5, {9}}, {0.5004, {9}}, {0.5012}}, 2},
        {{{0.5, {3}}, {0.5009, {4}}, {0.4995, {5}}, {0.49, {9}}}, 2},
        {{{0.5}, {0.5, {0, 1}}}, 0},
        {{{0.5, {3, 0}}, {0.5, {3, 1}}, {0.5, {3, 1}}, {0.5, {2, 2}}}, 1},
        {{{0.5, {9, 9}}, {0.5, {3, 0, 1}}, {0.5, {12, 9}}}, 1},
        {{{0.5, {5, 0, 2}}, {0.5, {3, 1, 2}}, {0.5, {9, 9, 1}}}, 1},
        {{{-2}, {-1.5}}, 1},
    };
    for (const auto& [lines, best] : cases) {
        std::vector<BotGameMoveInfo> tried;
        for (const Line& each : lines) tried.push_back({{}, each.progress, each.destruction});
        // The chosen entry is returned by reference into the list, so subtracting the list's start
        // gives its index. A returned copy would make this subtraction meaningless.
        EXPECT_EQ(&getMaxProgressMoveInfo(tried) - tried.data(), best) << &lines - &cases[0].first;
    }
}

// Two matches are open: the 2s on the left and the 1s on the right, which win at once. With two
// moves of foresight both orders end in a win, so the search has to prefer the one that wins now.
TEST(BotSearch, DoesNotPutOffAWin) {
    Board board(levelFor("item1", 3, "2 2 3 2 # 1 1 4 1"));
    const std::optional<BotMove> move = choose(board, 2);
    ASSERT_TRUE(move);
    move->play(*board.scope);
    EXPECT_TRUE(board.scope->tasks().isCompleted());
}

TEST(BotSearch, MeasuresWhatAMoveDestroysAndMakes) {
    Board board("1+ivy2 1 2 1 .+stone1\n3 .+moss 1 .+ground1 4");
    TotalDestructionInfo info;
    // One move can set off several destroy plans, so their counts are summed up. The signal's
    // pointer is tested first because a null plan has nothing to add.
    board.scope->signal<NtfDestroyPlanCreated>().add(nullptr, [&](DestroyPlan* plan) {
        if (plan) info.add(*plan);
    });
    // Swapping the upper 2 with the 1 below it completes a row of four 1s, with the moss and the
    // grass right beneath that row.
    BotMove{{1, 2}, {0, 2}}.play(*board.scope);
    // Four items, the moss and the grass go; a thunderbolt comes; the ivy is only thinned.
    EXPECT_EQ(info.totalDestructionKoef, 6);
    EXPECT_EQ(info.componentsDestructionKoef, 3);
    // The moss and the ivy are the two growing kinds on this board, so ivy that merely gets
    // thinner is counted here too.
    EXPECT_EQ(info.growingUpComponentsDestructionKoef, 2);
}

// Both boards have the same drawing and differ only in the goal. Wanting item3, the bot joins
// three 3s on the right. No match of item4 is possible, so in the second case it lifts the 1 from
// the lower row and clears four at once instead of three.
TEST(BotSearch, TakesWhatTheGoalWantsAndElseTheLargerMatch) {
    const char* const drawing = "1 1 2 1 # 3 3 4 3\n5 6 1 5 # 5 6 5 6";
    Board wanted(levelFor("item3", 9, drawing));
    EXPECT_EQ(choose(wanted), (BotMove{{0, 7}, {0, 8}}));
    Board indifferent(levelFor("item4", 9, drawing));
    EXPECT_EQ(choose(indifferent), (BotMove{{0, 2}, {1, 2}}));
}

TEST(BotSearch, LooksAsFarAheadAsItIsTold) {
    // Only when the clover leaves have gone do the plums lie side by side.
    Board board(levelFor("item4", 3, "1 1 2 1 # 4 # # #\n5 6 1 5 # 3 3 2 3\n# # # # # 5 4 4 6"));
    // One move ahead no 4s can be joined, so the match of four 1s wins. Two moves ahead the 3s are
    // cleared first: the 4 above them drops one row and can then be swapped down beside the other
    // two.
    EXPECT_EQ(choose(board, 1), (BotMove{{0, 2}, {1, 2}}));
    EXPECT_EQ(choose(board, 2), (BotMove{{1, 7}, {1, 8}}));
    EXPECT_EQ(choose(board, 0), std::nullopt);
}

TEST(BotSearch, TapsBombsAndKnowsWhenALevelIsOver) {
    Board board(levelFor("item1", 1, ".+bomb1 # 1 # # # .+bomb1"));
    // A tap is written as a move whose two cells are the same.
    const BotMove tap{{0, 0}, {0, 0}};
    // The level starts with 25 steps, so none is left here and no move may be offered although two
    // bombs could still be tapped. The two steps added next make the tap possible again.
    board.scope->stepsCounter().spendSteps(25);
    EXPECT_EQ(choose(board), std::nullopt);
    board.scope->stepsCounter().addSteps(2, true);
    ASSERT_EQ(choose(board), tap);
    tap.play(*board.scope);
    EXPECT_EQ(board.scope->stepsCounter().stepsLeft(), 1);
    // One step and one bomb remain, but the tap has already collected the single item1, and a
    // level that is won offers no further move.
    EXPECT_EQ(choose(board), std::nullopt);
}

/// Programs draw between two steps: a deeper search takes more of them, not longer ones.
TEST(BotSearch, TriesOneMoveAtAStep) {
    const LevelFiles files = shippedFiles();
    Board board(files.load(files.fileOf(24)));
    const auto steps = [&](int depth) {
        const auto search = make<BotMoveSearch>(board.scope->asset(), depth);
        const Finally end([&] { search->destroy(); });
        // A search can also be driven by hand: begin must come first, then tryNext is called until
        // it returns false. The number of true answers is the number of steps a program could draw
        // between.
        search->begin(*board.scope);
        int count = 0;
        while (search->tryNext()) ++count;
        return count;
    };
    EXPECT_GT(steps(2), steps(1));
}

TEST(BotSearch, LeavesTheRunningLevelAlone) {
    const LevelFiles files = shippedFiles();
    Board board(files.load(files.fileOf(24)));
    int heard = 0;
    // A listener is hung on every signal of the level, so that anything the search announced on
    // the real board instead of its own would be counted.
    board.scope->signals().each([&](const auto& each) { each->add(nullptr, [&] { ++heard; }); });
    const std::string before = stateOf(board);
    board.scope->random().setSeed(7);
    // Counted after the first state text was made and right before the search, so that only
    // objects left over by the search can change the number.
    const int living = Object::livingCount();

    EXPECT_TRUE(choose(board, 2));
    EXPECT_EQ(heard, 0);
    EXPECT_EQ(Object::livingCount(), living);
    EXPECT_EQ(stateOf(board), before);
    // With the seed set to 7 before the search, the next draw must be the very first one of that
    // seed. Otherwise the search has used up the running level's chance.
    EXPECT_EQ(board.scope->random().next(), Random(7).next());
}

// ---- Runs ----

TEST(GameBot, PlaysTheSameGamesForTheSameSeed) {
    const LevelFiles files = shippedFiles();
    const Ref<LevelAsset> level = files.load(files.fileOf(38));
    const auto games = [&](uint64_t seed) {
        // The level's own number of moves is switched off, so each of the three games is limited
        // to six. Games within a run must still differ from each other, while the same seed
        // repeats the whole run.
        const BaseBotParameters run{
            .playCount = 3, .movesCountFromLevel = false, .movesCount = 6, .seed = seed};
        return GameBot().start(*level, run).statistics();
    };
    const std::vector<BotOneRunStatistic> first = games(5);
    EXPECT_EQ(first[2].movesCount, 6);
    EXPECT_NE(first[1].gameProgress, first[2].gameProgress);
    EXPECT_EQ(games(5), first);
    EXPECT_NE(games(6), first);
}

TEST(GameBot, TellsOfEachHundredthOfARun) {
    const Ref<LevelAsset> level = levelFor("item1", 3, "1 1 2 1");
    GameBot bot;
    std::vector<int> notices;
    bot.progressed.add(nullptr,
                       [&](const BotRunParameters&, int games) { notices.push_back(games); });
    const BotStatistics run = bot.start(*level, {.playCount = 251});
    // A hundredth of 251 games is 2.51, cut down to 2, so a notice comes after every second game:
    // 2, 4 and so on up to 250, which makes 125. The last game brings no notice of its own.
    ASSERT_EQ(notices.size(), 125U);
    EXPECT_EQ(notices.front(), 2);
    EXPECT_EQ(notices.back(), 250);
    EXPECT_EQ(run.statistics().back(), (BotOneRunStatistic{251, 1, 1, GameResult::WIN}));
    EXPECT_EQ(run.parameters().movesCount, 25);

    // A play count of 0 still plays one game. At depth 0 no move is found, so that game is lost
    // after 0 moves with no progress.
    EXPECT_EQ(bot.start(*level, {.playCount = 0, .depth = 0}).statistics(),
              (std::vector<BotOneRunStatistic>{{1, 0, 0, GameResult::FAIL}}));
}

TEST(GameBot, PlaysEachLevelWithEachPatternAndGoesOnAfterARefusal) {
    const LevelFiles files = shippedFiles();
    GameBot bot;
    std::string story;
    bot.completed.add(nullptr, [&](const BotStatistics& run) {
        story += format("%s/%s ", run.parameters().levelId, run.parameters().generatorPatternID);
    });
    bot.refused.add(nullptr, [&](const std::filesystem::path& file, const std::string&) {
        story += file.stem().string() + "! ";
    });
    // Depth 0 ends the games at once, as only the order of the runs matters here. Three files with
    // three patterns make nine runs. The missing file is refused once for each pattern, which
    // leaves six results.
    const BotRequestParameters request{
        {.depth = 0}, {files.fileOf(1), "missing.xml", files.fileOf(2)}, {1, 2, 3}};
    EXPECT_EQ(bot.execute(request, files).ditailedStatistics.size(), 6U);
    EXPECT_EQ(story,
              "level_0001/1 level_0001/2 level_0001/3 missing! missing! missing! "
              "level_0002/1 level_0002/2 level_0002/3 ");
}

// ---- Statistics ----

BotStatistics runOf(const std::vector<int>& wonIn, const std::vector<double>& lostAt) {
    // Builds a run without playing it: won games come first with full progress, lost ones follow
    // with 25 moves each. Games are numbered from 1, so the play count is the next number less
    // one.
    std::vector<BotOneRunStatistic> games;
    const auto next = [&] { return static_cast<int>(games.size()) + 1; };
    for (int moves : wonIn) games.push_back({next(), moves, 1, GameResult::WIN});
    for (double progress : lostAt) games.push_back({next(), 25, progress, GameResult::FAIL});
    const BotRunParameters run{{.playCount = next() - 1, .movesCount = 25}, "level_0012", 3};
    // The duration is 25 hours, 1 minute, 1 second and 999 milliseconds. It is written as
    // 01:01:01, so whole days and the rest of a second drop out.
    return {run, games, (25 * 3600 + 61) * 1000 + 999};
}

TEST(BotStatistics, SumsUpARun) {
    const auto figures = [](const BotStatistics& run) {
        const BotSummaryStatisticsItem& row = run.summaryStatistics();
        return std::tuple(row.successPercent, row.averageSuccessMovesCount, row.averageMovesCount,
                          row.averageFailedProggress);
    };
    // Three of five games are won, and 47 moves over three wins round to 16. The 20 is the middle
    // value of 12, 15, 20, 25 and 25, not their mean of 19.4. Where only half the games or fewer
    // are won, -1 stands in its place.
    EXPECT_EQ(figures(runOf({12, 20, 15}, {0.5, 0.7})), std::tuple(60, 16, 20, 0.6));
    EXPECT_EQ(figures(runOf({10, 14}, {0, 0})), std::tuple(50, 12, -1, 0));
    EXPECT_EQ(figures(runOf({10, 11}, {})), std::tuple(100, 11, 11, 0));
    EXPECT_EQ(figures(runOf({0}, {})), std::tuple(100, 0, -1, 0));
    EXPECT_EQ(figures(runOf({}, {0.25})), std::tuple(0, 0, -1, 0.25));
}

TEST(BotStatistics, AreWrittenToFilesNamedByTheTime) {
    TimeSource::setCurrent(make<VirtualTime>(1493904130000.0));
    const std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) / ("pomki-bot-" + std::to_string(getpid()));
    // Set up before anything can throw or fail, so the real clock comes back for later tests and
    // the folder goes away in any case.
    const Finally tidy([&] {
        TimeSource::setCurrent(nullptr);
        std::filesystem::remove_all(folder);
    });
    const BotStatistics run = runOf({12, 9}, {0.5});
    // Saving does not create the folder. A missing one is an error that the caller gets to see.
    EXPECT_THROW(run.save(folder), Error);

    std::filesystem::create_directory(folder);
    run.save(folder);
    // The summary line is the same in the file of a single run and in that of a batch, so it is
    // written once and used in both comparisons.
    const std::string item =
        R"(  <SummaryItem depth="1" movesCount="25" playCount="3" totalTime="01:01:01" )"
        R"(successMovesCount="11" averageFailedProggress="0.5" averageMovesCount="12" )"
        R"(successPercent="66.66666666666667" patternID="3" levelID="level_0012"/>)";
    EXPECT_EQ(LevelFiles::textOf(folder /
                                 "level_0012_g_pattern_3_bot_statistics_2017_05_04_13_22_10.xml"),
              "<statistics>\n" + item + R"(
  <detailed>
    <game playIndex="1" movesCount="12" gameProgress="1" result="win"/>
    <game playIndex="2" movesCount="9" gameProgress="1" result="win"/>
    <game playIndex="3" movesCount="25" gameProgress="0.5" result="fail"/>
  </detailed>
</statistics>)");

    BotSummaryStatistics batch;
    EXPECT_EQ(batch.getStatisticsXML()->toString(), "<statistics/>");
    batch.ditailedStatistics = {run};
    batch.save(folder);
    EXPECT_EQ(LevelFiles::textOf(folder / "bot_statistics_2017_05_04_13_22_10.xml"),
              "<statistics>\n" + item + "\n</statistics>");
}

}  // namespace
}  // namespace match3::test
