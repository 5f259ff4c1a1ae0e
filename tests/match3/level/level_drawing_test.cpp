/*
 * Turns boards, goals and level sketches from text into fields and level files, then checks them
 * against drawings, single cells or messages. Small boards are built directly, while sketched()
 * goes the long way, through a level file. The last test finds a number of moves and then plays
 * the level built with it.
 */
#include "match3/level/level_drawing.h"

#include <gtest/gtest.h>

#include "levels/design_rules.h"
#include "levels/sketch.h"
#include "levels/tuning.h"
#include "match3/boards.h"
#include "match3/bot/game_bot.h"
#include "match3/shipped_levels.h"
#include "optimized.h"

namespace match3::test {
namespace {

// The header's 99 agrees with the file name. Moves are written into the file, so a level with
// other moves has to be sketched anew.
Ref<LevelAsset> sketched(const std::string& text, int moves = 20) {
    const design::Sketch sketch = design::readSketches("level 99 An idea.\n" + text).front();
    return shippedFiles().read("level_0099.xml", sketch.levelFile(moves));
}

TEST(LevelDrawing, RoadsAreLaidByTheirCorners) {
    // Positions are row,column. The items at both ends of the road, 1 and 6, are gone, while those
    // on the corners stay.
    EXPECT_EQ(draw(Board("1 2\n3 4+b\n5 6\nfrog 0,0 1,0 1,1 2,1").field),
              ".+frog_road_part_start_t+frog_bottom 2\n"
              "3+frog_road_part_corner_bl 4+frog_road_part_corner_tr+boards1\n"
              "5 .+frog_road_part_start_b+frog_finish");

    // Each item goes one cell along. In the ring 1 goes to 0,1, 2 to 1,1, 4 to 1,0 and 3 to 0,0,
    // which reads 3142 by rows. Two open roads feed each other, so 2 goes from 0,1 to 1,0.
    for (const auto& [road, after] : {std::pair("ants 0,0 0,1 1,1 1,0 0,0", "3142"),
                                      std::pair("ants 0,0 0,1 / 1,0 1,1", "4123")}) {
        Board board(std::string("1 2\n3 4\n") + road);
        endMove(board);
        std::string items;
        for (const GameCell& each : board.field.gameCells())
            items += nameOf(each.itemType()).back();
        EXPECT_EQ(items, after) << road;
    }
}

TEST(LevelDrawing, WhatCannotBeReadIsAnError) {
    for (const char* each : {"? ?\n?", "? zz", "p:x", "? ?\n? ?\nfrog 0,0 1,1", "? ?\nants 0,0 0,2",
                             "? ?\nfrog 0,0", "? ? ?\nfrog 0,0 0,2 0,1"}) {
        EXPECT_THROW(readDrawing(each), Error) << each;
    }
    EXPECT_THROW(readGoal("apples 3"), Error);
}

TEST(Sketch, BecomesALevelFile) {
    const Ref<LevelAsset> level = sketched(
        "goals typed_cell, chest\ncolours 4\nlet z G+I\n"
        "#   q:1 z  ?\n"
        "C:7 C   C  ?\n"
        "C   C   C  ?\n"
        "C   C   C  p:1");
    EXPECT_EQ(level->generator->id, 21);
    EXPECT_EQ(level->tasks[0].getCountFromLevelAsset(*level), 2);
    EXPECT_EQ(level->cell(0, 1).type.value_or(GameCellType::ITEM), GameCellType::ITEM);
    EXPECT_EQ(level->cell(0, 2).type, GameCellType::PORTAL_IN);
    // The 7 is written at 1,0 only, yet the opposite corner of the 3 by 3 object has it too.
    EXPECT_EQ(level->cell(3, 2).gameComponents[0].destroyStageInitialValue, 7);
}

TEST(DesignRules, TellWhatIsWrong) {
    EXPECT_EQ(design::flawOfBoard(*levelOf("^? # #\n? ? ?")), "1,2 never gets new items");
    EXPECT_EQ(design::flawOfBoard(*levelOf("^i+g")), "0,0: typed_cell can't lie on ice");
    EXPECT_EQ(design::flawOfPlace({"", 79}, *levelOf("m")), "no moss before level 80");
    // The number of a level in a trip isn't compared as it stands: 99 still comes before 33 here.
    EXPECT_EQ(design::flawOfPlace({"trip_1", 99}, *levelOf("v")), "no ivy before level 33");
    EXPECT_NE(design::flawOfPlace({"", 99}, *levelOf(plainDrawing(9, 11))), "");
    EXPECT_NE(design::flawOfStart(*levelOf("^1 ^1 ^2 ^1\n. 2 3 4"), 1), "");

    design::Likenesses likenesses;
    likenesses.add({"", 50}, *levelOf("# # # 1 1 g g g\n# # # ? ? ? ? ?"));
    // This is the board of 50 mirrored, with 2 for 1 and G for g, and it still counts as alike.
    likenesses.add({"", 60}, *levelOf("G G G 2 2 # # #\n? ? ? ? ? # # #"));
    likenesses.add({"", 70}, *levelOf("i i i i i # # #\n? ? ? ? ? # # #"));
    EXPECT_EQ(likenesses.flawOf({"", 60}), "it is nearly the board of 50");
    EXPECT_EQ(likenesses.flawOf({"", 70}), "");
}

TEST(Tuning, FindsMovesThatHoldForOtherSeeds) {
    if (!optimized) GTEST_SKIP();
    const std::string sketch = "goals item1 50\n" + plainDrawing(7, 7);
    const Ref<LevelAsset> level = sketched(sketch);
    const design::WinBand band{40, 80};
    const design::Tuning found = design::tune(*level, band, design::Trial::glance(*level));
    ASSERT_EQ(found.flaw, "");
    const BotStatistics run = GameBot().start(*sketched(sketch, found.moves), {.playCount = 100});
    EXPECT_TRUE(band.holds(run.summaryStatistics().successPercent));
}

}  // namespace
}  // namespace match3::test
