/*
 * Checks that ids, types and names of components agree with each other. The first test walks
 * through the ids of each type, makes a component from each and makes it again from its saved
 * form; the second covers the names that level files use and the error for an unknown one.
 */
#include <gtest/gtest.h>

#include <set>

#include "match3/boards.h"

namespace match3 {
namespace {

using enum GameComponentType;

TEST(GameComponentType, HasOneIdForEachVariant) {
    // Shared by all types, so an id that two types claim fails on its second insert.
    std::set<std::string> all;
    GameField field;
    field.generateCells(*test::levelOf("."));
    for (const auto& type : Names<GameComponentType>::all) {
        for (const std::string& id : allInnerTypeIDs(type.value)) {
            EXPECT_TRUE(all.insert(id).second) << id;
            EXPECT_EQ(getComponentTypeByID(id), type.value) << id;

            // Made on a cell, and made again from what it tells of itself.
            const auto made =
                createComponentInstance(nullptr, getCreationParams(field.getCell(0, 0), id));
            // Making the copy from saved data alone shows that nothing of id or level is lost on
            // the way.
            const auto again = createComponentInstance(nullptr, made->save());
            EXPECT_EQ(made->id(), id);
            EXPECT_EQ(again->id(), id);
            EXPECT_EQ(again->level(), made->level()) << id;
        }
    }
    // An unknown id gives no value and doesn't throw.
    EXPECT_EQ(getComponentTypeByID("ice3"), std::nullopt);
    // The two ends come from separate calls, so the function has to hand out the same lasting list
    // each time. The order counts as well: plain grounds first, then those with something on them.
    EXPECT_EQ(std::vector(allInnerTypeIDs(GROUND).begin(), allInnerTypeIDs(GROUND).end()),
              (std::vector<std::string>{"ground1", "ground2", "ground1_blender", "ground2_blender",
                                        "ground1_bomb1", "ground1_bomb2", "ground1_bomb3",
                                        "ground2_bomb1", "ground2_bomb2", "ground2_bomb3",
                                        "ground1_seed", "ground2_seed"}));
}

TEST(GameComponentType, IsKnownByItsNameInLevelFiles) {
    EXPECT_EQ(parse<GameComponentType>("exit"), EXIT_POINT);
    // `find` answers an unknown name with nothing, where `parse` throws. "seed" occurs in ids such
    // as ground1_seed but names no type.
    EXPECT_EQ(find<GameComponentType>("seed"), std::nullopt);
    try {
        parse<GameComponentType>("exit_point");
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), "Value 'exit_point' not exists in [class GameComponentType]");
    }
}

}  // namespace
}  // namespace match3
