/*
 * Swaps two cells on a small board and expects a busy player until the board has been waited for.
 */
#include "view/games/level_test.h"

namespace view::games {
namespace {

using BoardControllerTest = LevelTest;

TEST_F(BoardControllerTest, AMatchBurstsAndTheBoardFillsUp) {
    open("^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4");
    player.swap({0, 0}, {0, 1});
    EXPECT_FALSE(player.free());
    player.waitForBoard();
    player.expectBoard();
}

}  // namespace
}  // namespace view::games
