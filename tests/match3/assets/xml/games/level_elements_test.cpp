/*
 * Writes a board to XML text, reads that text back as a level and checks that a second board made
 * from it matches the first. The tests differ only in the board they bring: one object alone, a
 * bush in a late stage, or a board in mid-play. The shared helper compares drawings first and then
 * the state that a drawing can leave out.
 */
#include "match3/assets/xml/games/level_elements.h"

#include <gtest/gtest.h>

#include "datafiles/assets/xml/fixture.h"
#include "match3/assets/xml/games/level_file.h"
#include "match3/random_levels.h"

namespace match3::test {
namespace {

class LevelElementsTest : public assets::DataFileTest {
protected:
    /// Through the text of a file onto another board.
    void expectReadBack(GameField& field) {
        const std::string text = getXMLData(field)->toString();
        GameField copy;
        copy.generateCells(*root_
                                ->read<LevelFile>("saved.xml", *XmlElement::parse(text), "saved",
                                                  LevelFile::Purpose::DRAFT)
                                ->level());
        // Equal drawings list the same components in the same order for each cell, so the index
        // used below fits both boards. A mismatch leaves the helper before the other board is
        // indexed.
        ASSERT_EQ(draw(copy), draw(field)) << text;
        for (GameCell& cell : field.gameCells()) {
            const GameCell& other = copy.getCell(cell.rowIndex(), cell.columnIndex());
            for (size_t i = 0; i < cell.components().size(); ++i) {
                const GameComponent& was = *cell.components()[i];
                const GameComponent& is = *other.components()[i];
                // An id need not tell the level: a typed_cell of level 7 and type silver is just
                // typed_cell_silver.
                EXPECT_EQ(is.level(), was.level()) << was.id();
                EXPECT_EQ(is.save().itemType, was.save().itemType) << was.id();
                EXPECT_EQ(is.save().portalID, was.save().portalID) << was.id();
                EXPECT_EQ(is.save().spiderState, was.save().spiderState) << was.id();
                EXPECT_EQ(is.save().cells, was.save().cells) << was.id();
            }
        }
    }
};

TEST_F(LevelElementsTest, EveryObjectIsReadBackAsItWasMade) {
    for (const auto& type : Names<GameComponentType>::all) {
        for (const std::string& id : allInnerTypeIDs(type.value)) {
            GameField field;
            field.generateCells(*levelOf(".+" + id));
            ASSERT_EQ(field.getCell(0, 0).getTopComponent()->id(), id);
            expectReadBack(field);
        }
    }
}

TEST_F(LevelElementsTest, ABushStaysRipe) {
    const Ref<LevelAsset> level = levelOf(".+barbaris");
    level->cells[0].gameComponents[0].destroyStageInitialValue = 4;
    GameField field;
    field.generateCells(*level);
    // Shows that the stage reached the board; otherwise two unripe bushes would agree and prove
    // nothing.
    ASSERT_EQ(field.getCell(0, 0).getTopComponent()->level(), 4);
    expectReadBack(field);
}

TEST_F(LevelElementsTest, BoardsAreReadBackInTheMiddleOfPlay) {
    for (uint64_t seed = 1; seed <= 10; ++seed) {
        Random random(seed);
        Board board(mixedLevel(random), seed);
        // The limit is tested first, so no eleventh move is played, and a false from
        // playRandomMove goes on to the next seed.
        for (int move = 0; move < 10 && playRandomMove(board.field, random); ++move) {
            expectReadBack(board.field);
        }
    }
}

}  // namespace
}  // namespace match3::test
