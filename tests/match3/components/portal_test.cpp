/*
 * Checks that portals are joined in pairs by kind and number when a board is built, and that a
 * drawing with a loose end is refused. `beyond` follows a portal to its partner and makes sure
 * that the partner leads back.
 */
#include "match3/components/portal/portal.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

/// The other end of the portal on a cell.
std::string beyond(Board& board, int column) {
    // The portal has to be the lowest component of the cell, as it is in these drawings.
    Portal* portal = board.at(0, column).components().front()->asPortal();
    EXPECT_EQ(portal->satellite()->satellite(), portal);
    return portal->satellite()->cell()->id();
}

TEST(Portal, LeadsToTheOneWithItsNumber) {
    // Item portals and those of the ants may have the same numbers.
    Board board(
        ".+portal_appear:10 .+portal_disappear:2 .+portal_disappear:10 .+portal_appear:2 "
        ".+ant_portal_top:2 .+ant_portal_top:2");
    EXPECT_EQ(beyond(board, 0), "[0;2]");
    EXPECT_EQ(beyond(board, 1), "[0;3]");
    EXPECT_EQ(beyond(board, 4), "[0;5]");
}

TEST(Portal, NeedsItsOtherEnd) {
    // The odd count is found first and has its own message. The other drawings have an even count
    // but no matching partner: different numbers, the same end twice, or an item portal with one
    // of the ants.
    const std::pair<const char*, const char*> cases[] = {
        {".+portal_appear:1", "Общее число порталов должно быть парным."},
        {".+portal_appear:1 .+portal_disappear:2", "Проверьте связи между порталами."},
        {".+portal_appear:1 .+portal_appear:1", "Проверьте связи между порталами."},
        {".+portal_appear:1 .+ant_portal_top:1", "Проверьте связи между порталами."},
    };
    for (const auto& [drawing, message] : cases) {
        try {
            const Board board(drawing);
            // Reached only when the board was built after all; the remaining drawings are still
            // tried.
            ADD_FAILURE() << drawing;
        } catch (const Error& error) {
            EXPECT_EQ(error.message(), std::string("match3::linkPortals:: ") + message);
        }
    }
}

}  // namespace
}  // namespace match3::test
