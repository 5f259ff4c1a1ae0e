/*
 * Checks where rabbits hide at the start of a level and how they later run from bush to bush.
 * RabbitBushesManager does both: it shares out a number of rabbits over connected groups of
 * bushes, and on each apply it lets rabbits in bushes of one layer move to a neighbour. Boards are
 * written and drawn in a short notation, so each case fits on a line.
 */
#include "match3/components/barriers/rabbit_in_bushes.h"

#include <gtest/gtest.h>

#include <regex>

#include "match3/boards.h"

namespace match3::test {
namespace {

/// "b2" is a bush with two layers, "r2" one with a rabbit.
Ref<LevelAsset> bushes(const std::string& drawing) {
    // The b rule has to run first. The long names contain the letter b themselves and would be
    // torn apart by it, while the r rule needs a digit after the letter and so leaves them alone.
    return levelOf(
        std::regex_replace(std::regex_replace(drawing, std::regex("b(.)"), ".+rabbit_in_bushes$1"),
                           std::regex("r([1-3])"), ".+rabbit_in_bushes$1_rabbit"));
}

std::string drawBushes(Board& board) {
    std::string text;
    for (const GameCell& cell : board.field.gameCells()) {
        text += cell.columnIndex() > 0 ? " " : cell.rowIndex() > 0 ? "\n" : "";
        // The cast is unchecked, so these boards may hold nothing but bushes. A cell without a
        // component is drawn as a dot.
        const auto* bush = static_cast<const RabbitInBushes*>(cell.getTopComponent());
        text += !bush ? "." : (bush->hasHiddenRabbit() ? "r" : "b") + std::to_string(bush->level());
    }
    return text;
}

TEST(RabbitInBushes, HideByTheSizeOfTheirGroup) {
    for (uint64_t seed = 0; seed < 10; ++seed) {
        Board board(bushes("b2 b2 b2 . b2 b2 b2 . b2\nb2 b2 b2 . . . . . ."), seed);
        RabbitBushesManager& manager = board.scope->get<RabbitBushesManager>();
        manager.addAndHideRabbitsInStartGame(4);
        // Dividing the column by 4 tells the groups apart: columns 0 to 2, 4 to 6, and 8. They
        // have six, three and one bushes, and four rabbits are shared out as 3, 1 and 0 whatever
        // the seed.
        std::vector<int> rabbits(3);
        for (const GameCell& cell : board.field.gameCells()) {
            const GameComponent* bush = cell.getTopComponent();
            if (bush && bush->params().hasHiddenRabbit) {
                ++rabbits[static_cast<size_t>(cell.columnIndex() / 4)];
            }
        }
        const std::string drawing = drawBushes(board);
        EXPECT_EQ(rabbits, (std::vector{3, 1, 0})) << drawing;
        // Four of the ten bushes are taken, so seven more rabbits can't fit. The unchanged drawing
        // afterwards shows that the refused call hid none of them and that asking for 0 is
        // allowed.
        EXPECT_THROW(manager.addAndHideRabbitsInStartGame(7), Error);
        manager.addAndHideRabbitsInStartGame(0);
        EXPECT_EQ(drawBushes(board), drawing);
    }
}

TEST(RabbitInBushes, RunFromThinBushesThatWereLeftAlone) {
    struct Case {
        const char* name;
        const char* before;
        const char* after;
    };
    // The bush stays behind with its layers and only the rabbit changes places. Neighbours are
    // counted along rows and columns, so the bush at the diagonal in the fourth case is out of
    // reach. Two rabbits side by side can't trade places.
    const Case cases[] = {
        {"to a thick bush", "b1 r1 b2", "b1 b1 r2"},
        {"or else to a thin one", "r1 b1", "b1 r1"},
        {"not from a thick one", "r2 b3", "r2 b3"},
        {"not across a gap", "r1 . b2\n. b2 .", "r1 . b2\n. b2 ."},
        {"not to the place that another one left", "r1 r1", "r1 r1"},
    };
    for (const Case& each : cases) {
        Board board(bushes(each.before));
        board.scope->get<RabbitBushesManager>().apply();
        EXPECT_EQ(drawBushes(board), each.after) << each.name;
    }

    Board board(bushes("r2 b2"));
    RabbitBushesManager& manager = board.scope->get<RabbitBushesManager>();
    // The hit thins the bush to one layer, from which a rabbit would run. It stays through the
    // first apply because its bush was touched in this move, and that apply also ends the
    // protection, so the second one moves it.
    hit(board, DestroyerType::NEIGHBOR_FITT, {{0, 0}});
    manager.apply();
    EXPECT_EQ(drawBushes(board), "r1 b2") << "hit in this move";
    manager.apply();
    EXPECT_EQ(drawBushes(board), "b1 r2");
}

}  // namespace
}  // namespace match3::test
