/*
 * Checks where a new component may go in the stack of a cell and what this means for the cell's
 * item. Each row draws a single cell, asks `checkCanAddComponent` about one type and compares the
 * index and the two item flags.
 */
#include "match3/components/component_stacking.h"

#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

using enum GameComponentType;

TEST(ComponentStacking, FindsTheHighestPlace) {
    struct Case {
        const char* cell;
        GameComponentType added;
        int index;
        const char* item;  // what becomes of it
    };
    // The index counts from the bottom, and -1 means no place. Ice goes to 0, under a chain, but
    // to 1 on a gold cell, above it. The item flag can be set even when the index is -1, as for
    // clover on a gold cell, so a caller has to look at the index first.
    const Case cases[] = {
        {"#", BOARDS, -1, ""},
        {".", ICE, 0, "needs"},
        {"1", ICE, 0, ""},
        {"1", STONE, 0, "removes"},
        {".", STONE, 0, ""},
        {"1", BOARDS, 0, ""},
        {".", BOARDS, 0, ""},
        {"1", TYPED_CELL, 0, ""},
        {"1", FROG, -1, ""},
        {"1", CLOVER, 0, "removes"},
        {"1+typed_cell_gold", CLOVER, -1, "removes"},
        {".+clover1_clockwise", BOARDS, -1, ""},
        {"1+ice1", ICE, -1, ""},
        {"1+typed_cell_gold", ICE, 1, ""},
        {".+typed_cell_gold", ICE, 1, "needs"},
        {"1+typed_cell_gold", THORN, 1, "removes"},
        {"1+ice1", CHAIN, 1, ""},
        {"1+chain1", ICE, 0, ""},
        {".+portal_appear+thorn", IVY, 1, ""},
        {"1+ivy1", PORTAL, 0, ""},
        {".+stone1", THORN, -1, ""},
    };
    for (const Case& each : cases) {
        GameField field;
        field.generateCells(*levelOf(each.cell));
        const ComponentAddActionInfo info = checkCanAddComponent(each.added, field.getCell(0, 0));
        EXPECT_EQ(info.componentAddIndex, each.index) << each.cell << " " << nameOf(each.added);
        // No row sets both flags; if they came together, the joined text would match nothing in
        // the table.
        EXPECT_EQ(
            std::string(info.removeGameItem ? "removes" : "") + (info.addGameItem ? "needs" : ""),
            each.item)
            << each.cell << " " << nameOf(each.added);
    }
}

}  // namespace
}  // namespace match3::test
