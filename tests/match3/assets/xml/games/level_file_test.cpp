/*
 * Reads small pieces of XML into levels and checks the values, the defaults and the error texts
 * that come out. Most tests go through one helper that wraps the piece in a Level element and
 * reads it under a fixed file name; two more build on it, one to catch the error and one to pick
 * the single object of a one-cell board. The rest covers goals made from their own default XML, a
 * list of generator patterns and the energy table.
 */
#include "match3/assets/xml/games/level_file.h"

#include <gtest/gtest.h>

#include "datafiles/assets/xml/fixture.h"
#include "match3/assets/xml/games/energy_file.h"
#include "match3/assets/xml/games/generator_patterns.h"
#include "match3/tasks/game_task_specification.h"

namespace match3 {
namespace {

using assets::DataFileTest;

class LevelFileTest : public DataFileTest {
protected:
    // The prefix d is bound here so that children can carry d:platform. Attributes go into the tag
    // as they are, so a caller brings the quotes, as in movesLimit='many'.
    Ref<LevelAsset> level(const std::string& children, const std::string& attributes = {}) {
        const Ref<XmlElement> document = XmlElement::parse(
            "<Level xmlns:d='urn:pomki:data' " + attributes + ">" + children + "</Level>");
        return root_
            ->read<LevelFile>("level_0007.xml", *document, "level_0007", LevelFile::Purpose::DRAFT)
            ->level();
    }
    std::string errorOf(const std::string& children) {
        return messageOf([&] { level(children); });
    }
    /// One object on the only cell.
    GameComponentParams object(const std::string& element) {
        return level("<Row><Cell>" + element + "</Cell></Row>")->cell(0, 0).gameComponents.at(0);
    }
};

std::string cells(int count) {
    std::string text = "<Row>";
    for (int i = 0; i < count; ++i) text += "<Cell/>";
    return text + "</Row>";
}

TEST_F(LevelFileTest, ReadsBoardMovesPatternsAndGoals) {
    const Ref<LevelAsset> read = level(R"(
        <Task type="collectItems"><item>item1</item><count>15</count></Task>
        <Row><Cell type="portal_in"/><Cell type="none"/></Row>
        <Row><Cell itemType="item2"/>
             <Cell itemType="pear"><GameComponent name="ice"><level>2</level></GameComponent>
                   <GameComponent name="chain"/></Cell></Row>
        <GeneratorPattern id="3" attemptCount="2"/><GeneratorPattern id="1"/>)",
                                       "movesLimit='18 moves'");
    EXPECT_EQ(read->id, "level_0007");
    // The leading number counts and the word after it is ignored.
    EXPECT_EQ(read->movesLimit, 18);
    EXPECT_EQ(read->rowCount, 2);
    EXPECT_EQ(read->columnCount, 2);
    EXPECT_EQ(read->cell(0, 0).type, GameCellType::PORTAL_IN);
    EXPECT_EQ(read->cell(0, 0).itemType, std::nullopt);
    EXPECT_EQ(read->cell(1, 0).itemType, GameItemType::ITEM2);
    // An item name that is not known, here pear, becomes SOME, while the portal cell without the
    // attribute has no item type at all.
    EXPECT_EQ(read->cell(1, 1).itemType, GameItemType::SOME);
    // The id joins name and level: ice with level 2 is ice2, and the chain, which gives no level,
    // counts as level 1.
    EXPECT_EQ(idOf(read->cell(1, 1).gameComponents.at(0)), "ice2");
    EXPECT_EQ(idOf(read->cell(1, 1).gameComponents.at(1)), "chain1");
    // Patterns keep the order of the file and are not sorted by id: 3 comes first, then 1.
    EXPECT_EQ(read->generatorPatterns.at(0).attemptCount, 2);
    EXPECT_EQ(read->generatorPatterns.at(1).id, 1);
    EXPECT_EQ(read->tasks.at(0).count, 15);
}

TEST_F(LevelFileTest, MissingMovesAreTwentyFiveAndUnreadableOnesNone) {
    EXPECT_EQ(level("")->movesLimit, 25);
    EXPECT_EQ(level("", "movesLimit='many'")->movesLimit, 0);
}

TEST_F(LevelFileTest, SkipsWhatIsMeantForOtherPlatforms) {
    const auto read = level("<Row><d:platform>android|web</d:platform><Cell/></Row><Row/>");
    // The first row names only android and web and is dropped with its cell. The row that stays is
    // empty, hence one row and no columns.
    EXPECT_EQ(read->rowCount, 1);
    EXPECT_EQ(read->columnCount, 0);
}

TEST_F(LevelFileTest, SaysWhereAFileIsWrong) {
    // Rows of 11, 11 and 10 cells do not fit together. This message counts rows from 0, while the
    // places named in the errors below count from 1.
    EXPECT_EQ(errorOf(cells(11) + cells(11) + cells(10)),
              "level_0007.xml: match3::LevelAsset:: Некорректное число ячеек в 0-ой или 2-ой "
              "строках.");
    // A missing name is looked up as an empty string, so the error quotes '' and points to the
    // second cell of the first row.
    EXPECT_EQ(errorOf("<Row><Cell/><Cell><GameComponent/></Cell></Row>"),
              "level_0007.xml, Row 1, Cell 2, GameComponent 1: Value '' not exists in [class "
              "GameComponentType]");
    EXPECT_EQ(errorOf("<Task type='clearCells'/>"),
              "level_0007.xml, Task 1: Value 'clearCells' not exists in [class GameTaskType]");
    // The goals clash because both are called a. Only the position of the text is compared: 26
    // characters must come before it, whatever they say.
    EXPECT_EQ(errorOf("<Task type='openAllChests' name='a'/><Task type='openAllChests' name='a'/>")
                  .find("Entity a already in"),
              26U);
}

TEST_F(LevelFileTest, ReadsTheGeneratorOnlyWithItsName) {
    const std::string pattern =
        "<Probs step='0'><ItemProb item='item1' prob='5'/><CountProb count='1' prob='40'/></Probs>";
    // The attribute type alone makes no generator and raises no error either; the level is simply
    // left without one.
    EXPECT_FALSE(level("<Generator type='probabilities'>" + pattern + "</Generator>")->generator);
    const auto read = level("<Generator name='probabilities' id='7'>" + pattern + "</Generator>");
    ASSERT_TRUE(read->generator);
    EXPECT_EQ(read->generator->id, 7);
    EXPECT_EQ(read->generator->probabilities.at(0).countProbabilities.at(0).prob, 40);
    // Once a name is given it must be a known one, and here reading the level already fails,
    // unlike the pattern list in the next test.
    EXPECT_NE(errorOf("<Generator name='cards'/>").find("'cards' not exists"), std::string::npos);
}

TEST_F(LevelFileTest, APatternOfAnUnknownKindFailsOnlyWhenItIsUsed) {
    // Reading the list must succeed although the first entry has an unknown type, so one bad entry
    // does not block the others. Its error waits until that id is asked for.
    const auto patterns = root_->read<GeneratorPatternAssetList>(
        "patterns.xml",
        *XmlElement::parse("<a><Generator id='1' type='cards'/><Generator id='2'/></a>"));
    EXPECT_EQ(patterns->getPatternByID(2).id, 2);
    EXPECT_THROW(patterns->getPatternByID(1), Error);
}

TEST_F(LevelFileTest, KnowsEveryKindOfObjectByItsChildren) {
    // Pairs of an element and the id it must get. A kind that shows its level falls back to 1, so
    // a bare ground is ground1; blender and chameleon show none. A hidden or created object adds
    // its own id after an underscore: ground with level 2 and a hidden blender is ground2_blender.
    // A hidden object meant for web is skipped, which leaves plain ground1.
    const std::pair<const char*, const char*> cases[] = {
        {"<GameComponent name='blender'/>", "blender"},
        {"<GameComponent name='stone'><level>3</level></GameComponent>", "stone3"},
        {"<GameComponent name='ground'/>", "ground1"},
        {"<GameComponent name='ground'><HiddenObject name='bomb'><level>2</level></HiddenObject>"
         "</GameComponent>",
         "ground1_bomb2"},
        {"<GameComponent name='ground'><level>2</level><HiddenObject name='blender'/>"
         "</GameComponent>",
         "ground2_blender"},
        {"<GameComponent name='ground'><HiddenObject name='bomb'><d:platform>web</d:platform>"
         "</HiddenObject></GameComponent>",
         "ground1"},
        {"<GameComponent name='typed_cell'><level>7</level><type>silver</type></GameComponent>",
         "typed_cell_silver"},
        {"<GameComponent name='clover'><type>anticlockwise</type></GameComponent>",
         "clover1_anticlockwise"},
        {"<GameComponent name='portal'><type>appear</type><portalID>4</portalID></GameComponent>",
         "portal_appear"},
        {"<GameComponent name='frog_road_part'><type>corner_tl</type></GameComponent>",
         "frog_road_part_corner_tl"},
        {"<GameComponent name='ant'><direction>left</direction></GameComponent>", "ant_left"},
        {"<GameComponent name='thunderbolt'><item>item2</item><type>h</type></GameComponent>",
         "thunderbolt_item2_h"},
        {"<GameComponent name='frog_food'><item>item3</item></GameComponent>", "frog_food_item3"},
        {"<GameComponent name='chameleon'/>", "chameleon"},
        {"<GameComponent name='bottle'><CreatingComponent name='ice'><level>2</level>"
         "</CreatingComponent></GameComponent>",
         "bottle1_ice2"},
        {"<GameComponent name='spider'><CreatingComponent name='chain'/></GameComponent>",
         "spider1_chain1"},
        {"<GameComponent name='rabbit_in_bushes'><level>3</level>"
         "<hasHiddenRabbit>TRUE</hasHiddenRabbit></GameComponent>",
         "rabbit_in_bushes3_rabbit"},
        {"<GameComponent name='totem'><level>2</level><layoutType>h</layoutType></GameComponent>",
         "totem2_h"},
    };
    // Some children are read but do not show in the id: level 7 of the typed_cell and portalID 4
    // of the portal are missing from the expected text, so this comparison does not cover them.
    for (const auto& [element, id] : cases) EXPECT_EQ(idOf(object(element)), id);
}

TEST_F(LevelFileTest, StagesHaveTheDefaultsOfTheirKind) {
    // Gives the number of stages first and the stage the object starts in second.
    const auto stages = [&](const std::string& element) {
        const GameComponentParams read = object(element);
        return std::pair(read.destroyStagesCount, read.destroyStageInitialValue);
    };
    // A bush starts at the first of its 4 stages and not at the last, unlike the other kinds
    // below.
    EXPECT_EQ(stages("<GameComponent name='barbaris'/>"), std::pair(4, 1));
    EXPECT_EQ(stages("<GameComponent name='radish'/>"), std::pair(8, 8));
    // A count given without a starting stage sets both, so this chest starts at 3.
    EXPECT_EQ(stages("<GameComponent name='chest'><destroyStagesCount>3</destroyStagesCount>"
                     "</GameComponent>"),
              std::pair(3, 3));
    // Ice has no stage tags here, so its level 2 serves as the count and as the start.
    EXPECT_EQ(stages("<GameComponent name='ice'><level>2</level></GameComponent>"),
              std::pair(2, 2));
}

TEST_F(LevelFileTest, RefusesObjectsThatLackSomething) {
    // Each element is paired with a part of the error it must cause. The last case depends on what
    // is created: a spider with a chain is read without complaint in the test of ids above.
    const std::pair<const char*, const char*> cases[] = {
        {"<GameComponent name='thunderbolt'><item>item2</item></GameComponent>",
         "Tag type not found in"},
        {"<GameComponent name='ground'><HiddenObject name='item'/></GameComponent>",
         "Компонент не может хранить предмет типа 'item'."},
        {"<GameComponent name='bottle'><CreatingComponent/></GameComponent>",
         "Attribute name not found in CreatingComponent"},
        {"<GameComponent name='chest'><Cell row='1'/></GameComponent>",
         "Attribute column not found is"},
        {"<GameComponent name='spider'><CreatingComponent name='ice'/></GameComponent>",
         "A spider can't create ice"},
    };
    for (const auto& [element, text] : cases) {
        // The error also names the place in the file, so the text is searched for and not compared
        // whole.
        EXPECT_NE(errorOf("<Row><Cell>" + std::string(element) + "</Cell></Row>").find(text),
                  std::string::npos)
            << element;
    }
}

TEST_F(LevelFileTest, ARankWithoutAPatternGetsTheNearest) {
    // Collects each message with a separator after it, so that one comparison at the end shows
    // which ranks were reported and in what order.
    struct Log final : ILogger {
        void log(LogLevel, const Value& message, const Args& args) override {
            text += logText(message, args) + "; ";
        }
        std::string text;
    };
    const auto log = make<Log>();
    injector_->map<ILogger>().toValue(log);
    const auto read =
        level("<GeneratorPattern id='3' attemptCount='2'/><GeneratorPattern id='5'/>");
    // A rank is a position and not an id. Rank 1 is the second pattern, whose id is 5, and nothing
    // is logged for it.
    EXPECT_EQ(read->getPattern(1).id, 5);
    // Rank 5 lies past the end, although a pattern has that id, so it is logged and the last
    // pattern is taken.
    EXPECT_EQ(read->getPattern(5).id, 5);
    // Below zero the first pattern is the nearest, and its attemptCount is 2.
    EXPECT_EQ(read->getAttemptForRank(-1), 2);
    EXPECT_EQ(log->text, "Undefined pattern for rank: 5; Undefined pattern for rank: -1; ");
    // With no patterns there is no nearest one to fall back on, so even rank 0 throws.
    EXPECT_THROW(level("")->getPattern(0), DataError);
}

TEST_F(LevelFileTest, ReadsEveryGoalThatCanBeMade) {
    int offered = 0;
    for (const Named<GameTaskType>& type : Names<GameTaskType>::all) {
        const GameTaskSpecification& kind = specificationOf(type.value);
        for (const std::string& id : kind.getAllInnerIDs()) {
            // The kind writes its own default element, which must give the same id twice: when the
            // kind reads it directly, and after a trip through text and the level reader.
            const Ref<XmlElement> element = kind.getDefaultXML(id);
            EXPECT_EQ(kind.getID(*element), id);
            const GameTaskAsset task = level(element->toString())->tasks.at(0);
            EXPECT_EQ(task.type, type.value);
            EXPECT_EQ(task.id, id);
            // Demands byLevel of ivy alone; for other ids either value passes.
            EXPECT_TRUE(task.byLevel || id != "ivy");
            ++offered;
        }
    }
    // Guards against a kind that offers no ids, whose inner loop would pass without checking
    // anything. The number has to change when a goal is added or removed.
    EXPECT_EQ(offered, 32);
    // This goal ignores the count in the file: 5 is read as 1.
    EXPECT_EQ(level("<Task type='completeFrogTrail'><count>5</count></Task>")->tasks[0].count, 1);
}

TEST_F(LevelFileTest, EnergyIsReadForTheLevelsThatAKindHas) {
    const EnergyAsset energy = read<EnergyFile>(R"(
        <component name="ice"><level2>4</level2><level3>9</level3>
                              <multiCoefficient>True</multiCoefficient></component>)")
                                   ->energy();
    // The text above does not set this, so 5 is the default.
    EXPECT_EQ(energy.unitsCountToCreateComponent, 5);
    EXPECT_EQ(energy.components.at(0).componentType, GameComponentType::ICE);
    // Ice keeps two entries. Level 1 is not given and becomes 0, level 2 is 4, and the 9 for level
    // 3 is dropped.
    EXPECT_EQ(energy.components.at(0).units, (std::vector{0, 4}));
    EXPECT_TRUE(energy.components.at(0).multiCoefficient);
}

}  // namespace
}  // namespace match3
