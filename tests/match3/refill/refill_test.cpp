/*
 * Runs the refill on small drawn boards and compares what it announces with where the items end
 * up. createMAGic() works out the whole fall in one call and reports it through MAGicCreated as
 * steps made of sparks, each with a from and a to cell. The refill() helper turns those steps into
 * text, and draw() shows the final board. Listeners must be added before createMAGic(), since they
 * are called while it runs.
 */
#include "match3/refill/refill.h"

#include <gtest/gtest.h>

#include "match3/boards.h"
#include "platform/core/missing.h"

namespace match3::test {
namespace {

/// Fills a board up and tells what happened: one line a step, "*" for what came in.
std::string refill(Board& board) {
    std::string story;
    // The listener writes into the local story, so it has to go before the return; the same board
    // may be refilled again, and a leftover listener would then use a dead string.
    const Slot slot = board.field.MAGicCreated.add(nullptr, [&](const MAGic& magic) {
        for (size_t i = 0; i < magic.stepCount(); ++i) {
            for (const MAGicSpark& each : magic.step(i)) {
                const bool moves = each.from != each.to;
                story += (moves                                  ? each.from->id()
                          : nameOf(each.actionType) == "destroy" ? "-"
                                                                 : "*") +
                         each.to->id() + " ";
            }
            story.back() = '\n';
        }
    });
    board.field.createMAGic();
    Slot(slot).remove();
    return story;
}

TEST(Refill, MovesEverythingOneCellAStep) {
    struct Case {
        const char* name;
        const char* before;
        const char* after;
    };
    const Case cases[] = {
        {"falls", "1\n2\n.\n.", ".\n.\n1\n2"},
        {"slides under a hole", "1 #\n2 .", ". #\n2 1"},
        {"slides under boards", "1 .+boards1\n2 .", ". .+boards1\n2 1"},
        {"what falls comes first", "1 3\n2 .\n2 .", ". .\n2 1\n2 3"},
        {"falls through rather than slides", "1 #\n. .", ". #\n1 ."},
        {"ice falls with its item, a stone alone", "1+ice1 .+stone1\n. .", ". .\n1+ice1 .+stone1"},
        {"floors stay", "1+typed_cell_gold\n.", ".+typed_cell_gold\n1"},
        {"a chain holds", "1+chain1\n.", "1+chain1\n."},
        {"a snail doesn't slide", ".+snail #\n2 .", ".+snail #\n2 ."},
        {"through a portal", "1 .+portal_appear\n2+portal_disappear .",
         ". 1+portal_appear\n.+portal_disappear 2"},
        {"slides where the portal sticks", "1 .+portal_appear\n2+portal_disappear+chain1 .",
         ". .+portal_appear\n2+portal_disappear+chain1 1"},
    };
    for (const Case& each : cases) {
        Board board(each.before);
        refill(board);
        EXPECT_EQ(draw(board.field), each.after) << each.name;
    }
}

TEST(Refill, LetsNewItemsInAtTheTop) {
    Board board("^1\n2\n.\n.\n.");
    // The lowest move comes first in a step, as a cell must empty before the one above can enter
    // it. The 2 goes from row 1 to row 4 in three steps, and each step lets one new item in at
    // [0;0].
    EXPECT_EQ(refill(board),
              "[1;0][2;0] [0;0][1;0] *[0;0]\n"
              "[2;0][3;0] [1;0][2;0] [0;0][1;0] *[0;0]\n"
              "[3;0][4;0] [2;0][3;0] [1;0][2;0] [0;0][1;0] *[0;0]\n");
    for (const GameCell& each : board.field.gameCells()) EXPECT_TRUE(isRealItem(each.itemType()));
    EXPECT_EQ(board.at(4, 0).itemType(), GameItemType::ITEM2);
    EXPECT_EQ(refill(board), "");  // nothing to do, nothing to tell
}

TEST(Refill, TellsTheWayOfEachObject) {
    Board board("1\n.\n.");
    board.field.MAGicCreated.add(nullptr, [&](const MAGic& magic) {
        std::string path;
        for (GameCell* each : magic.getFullDownPathForGeneratedCell(board.at(0, 0), 0)) {
            path += each->id();
        }
        EXPECT_EQ(path, "[1;0][2;0]");
        path.clear();
        for (GameCell* each : magic.getFullPathForCell(board.at(2, 0))) path += each->id();
        EXPECT_EQ(path, "[2;0][1;0]");
    });
    board.field.createMAGic();
}

TEST(Refill, FillsAPortalsEntryInTheStepThatEmptiedIt) {
    // The entry lies below the exit, so its row had its turn already.
    Board board(".+portal_appear:1 1\n4 2+portal_disappear:1");
    EXPECT_EQ(refill(board), "[1;1][0;0] [0;1][1;1]\n");
}

TEST(Refill, EndsWhereThingsGoRoundForEver) {
    int warnings = 0;
    MissingContent::setWarning([&](const std::string&) { ++warnings; });
    // Two items share three cells that the portal joins into a ring, so there is a gap to fill
    // after each step and the refill has to cut itself short.
    Board board("1+portal_appear\n2\n.+portal_disappear");
    size_t steps = 0;
    board.field.MAGicCreated.add(nullptr, [&](const MAGic& magic) { steps = magic.stepCount(); });
    board.field.createMAGic();
    // The handler refers to the local counter, so it is taken out before the counter goes.
    MissingContent::setWarning(nullptr);
    EXPECT_EQ(warnings, 1);
    EXPECT_LT(steps, 20u);  // the player waits for each
}

TEST(Refill, SlidesFromEitherSide) {
    int left = 0;
    for (uint64_t seed = 0; seed < 200; ++seed) {
        Board board("1 # 2\n3 . 4", seed);
        board.field.createMAGic();
        if (board.at(1, 1).itemType() == GameItemType::ITEM1) ++left;
    }
    // Either the 1 or the 2 can slide under the hole. For 200 fair choices the standard deviation
    // is about 7, so a margin of 30 leaves room for chance but not for a fixed side.
    EXPECT_NEAR(left, 100, 30);
}

}  // namespace
}  // namespace match3::test
