/*
 * Plays the lessons of the match-3 levels in a running game. They must show moves that can be
 * made, keep their tip off the pieces and give the board back when they end early. A Scenario runs
 * the game, the LevelPlayer reaches into the open level, and the Pupil opens levels and follows
 * their lessons. The last test builds a lesson by itself on a small board of its own.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "board/tutorial/game_field_tutorial.h"
#include "game.h"
#include "level/model/gameLevels/game_levels.h"
#include "match3/boards.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "player/model/inventory/inventory_item.h"
#include "pupil.h"
#include "tutorial/model/tutorialMatch3/level_lesson.h"

namespace model::tutorial {
namespace {

// A move is being shown when the board as a whole is locked but at least one of its cells is still
// enabled.
void waitForShownMove(LevelPlayer& player) {
    player.waitUntil("a shown move", [&] {
        // While a level is still opening there is no mediator to ask for the board, so the wait
        // simply goes on.
        if (!player.injector().has<view::games::GameFieldMediator>()) return false;
        const view::games::GameFieldView& board = player.board().view();
        return board.locked() && std::ranges::any_of(board.cellsViews(), [](const auto& each) {
                   return each->enabled();
               });
    });
}

/// The boards of these levels are made for the lessons. Levels that aren't made yet are left out.
TEST(LevelLessonsTest, EachMoveThatIsShownCanBeMadeOnTheBoardOfItsLevel) {
    Scenario scenario(playGame("normal", {}, /*lessons=*/true));
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    player.waitForProfile();
    const auto levels = player.injector().get<gameLevels::IGameLevels>()->mainSequence();
    int taught = 0;
    for (const LevelLesson& lesson : levelLessons()) {
        if (!levels->levelFromIndex(lesson.level)) continue;
        pupil.open(lesson.level);
        pupil.learn(lesson.name);
        // Items with a signal only send it, the others each ask for one move. Two moves and a
        // signal must thus have used two steps of the level.
        const auto moves = std::ranges::count_if(
            lesson.items, [](const auto& item) { return item.signal.empty(); });
        EXPECT_EQ(player.level().stepsCounter().stepsComleted(), moves) << lesson.name;
        ++taught;
    }
    // Keeps the test from passing with hardly a lesson played, should levels be missing from the
    // sequence.
    EXPECT_GE(taught, 13);
}

TEST(LevelLessonsTest, TheTipCoversNeitherCountersNorPieces) {
    Scenario scenario(playGame("normal", {}, /*lessons=*/true));
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    pupil.open(21);
    waitForShownMove(player);
    // The shapes are 4:3, 16:9 and 7:3. The layout changes with them, so the areas to keep free
    // are measured anew for each.
    for (const auto& [width, height] : {std::pair(1280, 960), {1280, 720}, {1680, 720}}) {
        scenario.setSize(width, height);
        scenario.wait(1.5);
        std::vector<Rectangle> kept{scenario.find("#stepsGroup").bounds(nullptr)};
        const view::games::GameFieldView& board = player.board().view();
        for (const match3::GameCell& each : player.board().gameField().gameCells()) {
            const Point at = board.getCellPos(each.rowIndex(), each.columnIndex());
            // Gaps in the board hold no piece, so the tip may cover them.
            if (!each.isGameCell()) continue;
            kept.push_back(board.transformTo(nullptr).bounds(
                {at.x, at.y, board.cellWidth(), board.cellHeight()}));
        }
        for (const char* part : {"#bubble", "portrait"}) {
            // Their corners are round.
            const Rectangle tip = scenario.find(part).bounds(nullptr).grown(-8);
            EXPECT_LE(tip.right(), width);
            for (const Rectangle& each : kept) {
                EXPECT_TRUE(tip.intersection(each).empty())
                    << part << " at " << width << " × " << height;
            }
        }
    }
}

TEST(LevelLessonsTest, ALessonThatAnErrorEndsGivesTheBoardBack) {
    Scenario scenario(playGame("normal", {}, /*lessons=*/true));
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    pupil.open(2);
    waitForShownMove(player);
    scenario.wait(1);
    // Without this the test would prove nothing, as the board must be blocked before the error can
    // free it.
    ASSERT_TRUE(player.board().userInteractionSuspended());
    // The error is reported through the notification and not thrown, so the test itself goes on.
    player.injector().get<logger::NtfErrorHappend>()->call(
        std::make_exception_ptr(Error("a hiccup")));
    scenario.wait(2);
    EXPECT_FALSE(player.board().userInteractionSuspended());
    player.expectBoard();
}

/// The lesson of a booster goes on without a move that can't be made.
TEST(LevelLessonsTest, ABoosterIsntShownToACellThatRefusesIt) {
    Scenario scenario(playGame("normal"));
    LevelPlayer player(scenario);
    // In the top row column 0 holds a piece and column 2 is the gap. Column 9 lies beyond the five
    // columns.
    player.open(match3::test::levelOf("1 2 . 1 5\n 3 4 5 6 3\n 4 4 6 4 5"));
    Injector& game = player.injector();
    std::string told;
    game.get<notify::NtfGameFieldTutorialItemRequest>()->add(
        nullptr, [&](const notify::IGameFieldTutorialSignalParameters& signal) {
            told += signal.signalString;
        });
    const auto hammer =
        game.get<inventory::InventoryItemAssetsList>()->getAsset("powerup_hammer")->itemInstance();
    // The hammer must be the active powerup before a lesson is made, for it decides which cells
    // can be used.
    player.level().get<match3::ActivePowerupSelector>().setActiveBonus(
        cast<match3::IGameBonus>(hammer).get());
    const auto teach = [&](int column) {
        told.clear();
        const match3::CellPosition cell{0, column};
        // The first item asks for one cell, as from and to are the same, and the second sends
        // "complete". If the first can't be carried out, the lesson skips it and "complete" is
        // heard during construction.
        const auto lesson = game.create<view::games::GameFieldTutorial>(
            std::vector<view::games::GameFieldTutorialItem>{
                {.from = cell, .to = cell, .matches = false}, {.signal = "complete"}});
        // Copied before the lesson is broken off, so that nothing sent afterwards can count.
        const std::string atOnce = told;
        lesson->breakOff();
        scenario.wait(1);
        return atOnce;
    };
    // The piece accepts the hammer, so the lesson stays at its first item and sends nothing yet.
    EXPECT_EQ(teach(0), "");
    EXPECT_EQ(teach(2), "complete");
    EXPECT_EQ(teach(9), "complete") << "outside the board";
    EXPECT_FALSE(player.board().userInteractionSuspended());
}

}  // namespace
}  // namespace model::tutorial
