/*
 * Goes through the barriers and floors in tables: what one hit of a given kind does to them, how
 * they behave when things fall, and whether they survive saving. Boards are written as text and
 * drawn back into the same notation, so each expectation is simply another drawing. The last test
 * needs no table, since it walks through all the component types and their ids and takes in new
 * ones by itself.
 */
#include <gtest/gtest.h>

#include "match3/boards.h"

namespace match3::test {
namespace {

using enum DestroyerType;

TEST(Barriers, TakeTheHitsOfTheirKind) {
    struct Case {
        const char* before;
        DestroyerType by;
        const char* after;
    };
    // Each row is a board of a single cell that takes one hit, so neighbours can't interfere. A
    // number at the end of a name is the layers left, as when boards3 becomes boards2. An
    // unchanged drawing means that this kind of hit has no effect, and a lone dot means an empty
    // cell.
    const Case cases[] = {
        {"1+boards3", NEIGHBOR_FITT, "1+boards2"},
        {"1+boards1", BOMB, "1"},
        {"1+boards1", FITTER, "1+boards1"},
        {"1+chain2", FITTER, "1+chain1"},
        {"1+chain1", NEIGHBOR_FITT, "1+chain1"},
        {"1+ice1", FITTER, "1"},
        {"1+ice2", FROG, "1+ice1"},
        {".+stone3", BOMB, ".+stone2"},
        {".+stone1", NEIGHBOR_FITT, ".+stone1"},
        {".+thorn", NEIGHBOR_FITT, "."},
        {"1+honey", FITTER, "1"},
        {".+moss", NEIGHBOR_FITT, "."},
        {".+moss", FITTER, ".+moss"},
        // Under the item: the hit that takes the item is passed on.
        {"1+typed_cell_silver", FITTER, ".+typed_cell_gold"},
        {"1+typed_cell_gold", THUNDERBOLT_H, "."},
        {".+typed_cell_gold", HAMMER, "."},
        {".+typed_cell_gold", NEIGHBOR_FITT, ".+typed_cell_gold"},
        {"1+typed_cell_gold", ENERGY_ACCUMULATOR, ".+typed_cell_gold"},
        {"1+ivy2", BOMB, ".+ivy1"},
        {"1+water", BOMB, ".+water"},
        // Grass uncovers what it hides.
        {".+ground2_bomb3", NEIGHBOR_FITT, ".+bomb3+ground1_bomb3"},
        {".+ground1_blender", FROG, ".+blender"},
        {".+ground1_seed", HAMMER, "."},
        {".+ground1", BLENDER, ".+ground1"},
        // Only their managers move these.
        {".+duck", BOMB, ".+duck"},
        {".+duck", DUCKS_MANAGER, "."},
        {".+clover1_clockwise", BLENDER_BLENDER, ".+clover1_clockwise"},
        {".+spider2_chain1", HAMMER, ".+spider2_chain1"},
        {".+rabbit_in_bushes3_rabbit", NEIGHBOR_FITT, ".+rabbit_in_bushes2_rabbit"},
        {".+rabbit_in_bushes2", RABBIT_IN_BUSHES_MANAGER, ".+rabbit_in_bushes2_rabbit"},
        {".+rabbit_in_bushes1_rabbit", BOMB, "."},
    };
    for (const Case& each : cases) {
        Board board(each.before);
        hit(board, each.by, {{0, 0}});
        EXPECT_EQ(draw(board.field), each.after) << each.before << " by " << nameOf(each.by);
    }
}

TEST(Barriers, FallOrHoldOrLetThingsPass) {
    // The barrier stands between an item and an empty cell, and the field is then left to settle.
    // Where the 1 ends up tells the three kinds apart.
    const auto after = [](const std::string& barrier) {
        Board board("1\n" + barrier + "\n.");
        board.field.createMAGic();
        return draw(board.field);
    };
    for (const std::string each :
         {"2+boards1", "2+chain1", ".+moss", "2+honey", ".+bottle1_ice1", ".+clover1_clockwise",
          ".+ladybug", ".+spider1_chain1", ".+rabbit_in_bushes1", ".+duck"}) {
        // These stay in place and also hold up the 1 above them, so the cell below remains empty.
        EXPECT_EQ(after(each), "1\n" + each + "\n.");
    }
    for (const std::string each :
         {"2+ice1", ".+stone1", ".+thorn", ".+ground1", ".+chameleon", ".+rainbow_flower"}) {
        // These drop into the empty cell themselves and the 1 follows by one row. Ice travels
        // along with the item it covers.
        EXPECT_EQ(after(each), ".\n1\n" + each);
    }
    // Tested apart from the others because the drawing changes: once settled, the bomb hidden in
    // the grass is drawn as well.
    EXPECT_EQ(after(".+ground1_bomb2"), ".\n1\n.+bomb2+ground1_bomb2");
    for (const std::string each : {".+typed_cell_gold", ".+ivy1", ".+water"}) {
        // These belong to the floor: they keep their place while the 1 falls through to the
        // bottom.
        EXPECT_EQ(after(each), ".\n" + each + "\n1");
    }
}

TEST(Barriers, AreSavedAsTheyStand) {
    for (const auto& type : Names<GameComponentType>::all) {
        for (const std::string& id : allInnerTypeIDs(type.value)) {
            const Ref<LevelAsset> level = levelOf(".");
            GameComponentParams params = paramsOf(id);
            params.cells = {{0, 0}};
            // The component replaces whatever the parsed cell held, so it is certain to be the top
            // one that is compared below.
            level->cells[0].gameComponents = {params};
            GameField field;
            field.generateCells(*level);
            const GameCell& cell = field.getCell(0, 0);
            // Read before the reload, because loading may put another component object into the
            // cell. The cell itself is still used through the same reference afterwards.
            const int before = cell.getTopComponent()->level();
            // The field is loaded from its own saved form, so an id or level that saving loses
            // comes back different.
            field.updateCellsFromLevelAsset(field.save());
            EXPECT_EQ(cell.getTopComponent()->id(), id);
            EXPECT_EQ(cell.getTopComponent()->level(), before) << id;
        }
    }
}

}  // namespace
}  // namespace match3::test
