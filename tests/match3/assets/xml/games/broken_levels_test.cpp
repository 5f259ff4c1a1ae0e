#include <gtest/gtest.h>

#include "match3/assets/xml/games/level_elements.h"
#include "match3/bot/game_bot.h"
#include "match3/level/level_check.h"
#include "match3/random_levels.h"
#include "match3/shipped_levels.h"
#include "optimized.h"

namespace match3::test {
namespace {

constexpr const char* pears =
    "<Task type='collectItems'><item>item2</item><count>40</count></Task>";

std::string counted(const std::string& type, const std::string& id, int count = 2) {
    return format("<Task type='%s'><component>%s</component><count>%s</count></Task>", type, id,
                  count);
}

std::string cleared(const std::string& kind, const std::string& byLevel = "false") {
    return format("<Task type='%s'><component>%s</component><byLevel>%s</byLevel></Task>",
                  nameOf(GameTaskType::CLEAR_CELLS), kind, byLevel);
}

constexpr const char* wholeChest =
    ".+chest .+chest .+chest\n.+chest .+chest .+chest\n.+chest .+chest .+chest";

/// A drawn board as a whole file.
Ref<XmlElement> documentOf(const LevelAsset& level, const std::string& tasks) {
    GameField field;
    field.generateCells(level);
    const Ref<XmlElement> document = getXMLData(field);
    const Ref<XmlElement> rest =
        XmlElement::parse("<a><GeneratorPattern id='1'/>" + tasks + "</a>");
    for (const Ref<XmlElement>& each : rest->children) document->append(each);
    return document;
}

/// One of the game's patterns, as a level would have it for itself.
Ref<XmlElement> ownGenerator() {
    const Ref<XmlElement> patterns = XmlElement::parse(
        LevelFiles::textOf(std::string(shippedFolder) + "/generator_patterns.xml"));
    const Ref<XmlElement> generator = patterns->children.front();
    generator->setAttribute("name", "probabilities");
    return generator;
}

std::string refusalOf(const std::string& text) {
    try {
        shippedFiles().read("broken.xml", text);
    } catch (const DataError& error) {
        return error.what();
    }
    return "accepted";
}

TEST(BrokenLevels, AreRefusedWithFileElementAndReason) {
    struct Case {
        const char* drawing;
        std::string tasks;
        const char* refusal;
    };
    const std::string snails = counted("moveDownComponents", "snail");
    const Case cases[] = {
        {"1", "", "Level: Для уровня 'broken' не указано ни одной задачи"},
        {"1", "<Task type='collectItems'><item>item1</item></Task>",
         "Task 1: Its count must be 1 or more"},
        {"1", pears + counted("collectComponentsByCount", "cake"),
         "Task 2: A goal \"collectComponentsByCount\" can't be about \"cake\""},
        {"1", counted("collectComponentsByCount", "thorn"), "Task 1: The board holds no thorn"},
        {"1", cleared("ice"), "Task 1: The board holds no ice"},
        {"1+water", cleared("water"), "Task 1: No water ever leaves the board"},
        {".+duck", cleared("duck"), "Task 1: The board holds no water"},
        {wholeChest, cleared("chest"), "Task 1: Opened chests stay, so it needs byLevel"},
        {"1+ice1", counted("collectComponentsByCount", "ice1"),
         "Task 1: The board holds only 1 of \"ice1\", and no more come"},
        {".+barbaris:5", pears,
         "Cell 0,0, barbaris: Its destroyStageInitialValue must be between "
         "1 and 4"},
        {".+ground1", "<Task type='collectAllSeeds'><count>2</count></Task>",
         "Task 1: The board holds nothing to do for \"seed\""},
        {".+ladybug", cleared("ladybug", "true"), "Task 1: The level of a ladybug is its state"},
        {"1", "<Task type='fillGameFieldWithWater'/>", "Task 1: The board holds no water"},
        {"1", "<Task type='completeFrogTrail'/>", "Task 1: The board holds no frog"},
        {".+snail", snails, "Task 1: The board holds no exit"},
        {".+snail\n1+exit", snails + snails, "Task 2: Another goal takes every snail"},
        {".+rabbit_in_bushes1", "<Task type='collectAllRabbitInBushes'><count>2</count></Task>",
         "Task 1: match3::CollectAllRabbitInBushesTask:: Количество зайцев в задаче (2) больше, "
         "чем кустов на поле (1)."},
        {"1\n2+portal_appear:1\n3+portal_disappear:2", pears,
         "Cell 1,0, portal: match3::linkPortals:: Проверьте связи"},
        {"1\n2+portal_appear\n3+portal_disappear", pears,
         "Cell 1,0, portal: What comes out of it falls into it again"},
        {"1+ant_road_part_line_h+ant_left", pears,
         "Cell 0,0, ant_road_part: match3::AntTrailManager:: Муравьиная "
         "дорожка не циклична."},
        {"1 .+frog_road_part_start_l+frog_right", pears,
         "Cell 0,1, frog_road_part: match3::FrogTrailManager:: Лягушачья "
         "дорожка не имеет финишной части."},
        {".+frog_left", pears, "Cell 0,0, frog: It stands beside its road"},
        {".+radish .+radish", pears, "Cell 0,0, radish: The radish on cell 0,0 is incomplete"},
        {"1+ground1", pears, "Cell 0,0, ground: It takes the place of the cell's item"},
    };
    for (const Case& each : cases) {
        const std::string expected = std::string("broken.xml: ") + each.refusal;
        const std::string text = documentOf(*levelOf(each.drawing), each.tasks)->toString();
        EXPECT_EQ(refusalOf(text).substr(0, expected.size()), expected);
    }
}

TEST(BrokenLevels, TellOfAllTheirFaults) {
    const Ref<LevelAsset> level = levelOf(".+frog_left .+radish");
    EXPECT_EQ(refusalOf(documentOf(*level, cleared("ice"))->toString()),
              "broken.xml: Cell 0,1, radish: The radish on cell 0,1 is incomplete\n"
              "Cell 0,0, frog: It stands beside its road\n"
              "Task 1: The board holds no ice");
}

TEST(UnusualLevels, AreRemarkedOn) {
    std::vector<std::string> remarks;
    const LevelFiles files(shippedFolder,
                           [&](const std::string& remark) { remarks.push_back(remark); });
    // The first cell lies above an inlet, and nothing slides into it.
    files.read("gap.xml", documentOf(*levelOf("1 ^2\n^3 4"), pears)->toString());
    EXPECT_EQ(remarks, std::vector<std::string>{"gap: New items never get to 0,0"});
}

TEST(UnusualLevels, AreAcceptedWhenTheyCanBeWon) {
    const std::pair<const char*, std::string> cases[] = {
        {".+bottle1_ice1", cleared("ice")},
        {".+spider1_chain1", cleared("chain")},
        {".+ground1 .+thorn", cleared("ground") + cleared("thorn")},
        {wholeChest, cleared("chest", "true")},
        {".+stone1", counted("collectComponentsByCount", "stone1", 1200)},
        {".+caterpillar:8", pears},
        {"1", pears + std::string("<Generator name='probabilities'/>")},
    };
    for (const auto& [drawing, tasks] : cases) {
        EXPECT_EQ(refusalOf(documentOf(*levelOf(drawing), tasks)->toString()), "accepted")
            << drawing;
    }

    const Ref<LevelAsset> box = levelOf(".+radish .+radish\n.+radish .+radish");
    for (GameCellAsset& each : box->cells) each.gameComponents[0].destroyStagesCount = 4;
    EXPECT_EQ(refusalOf(documentOf(*box, pears)->toString()), "accepted");
}

TEST(UnusualLevels, MayHoldWhatPlayLeavesAtNegativeLevels) {
    const Ref<LevelAsset> level = levelOf(".+ladybug .+rainbow_flower_item1 .+chameleon_item3");
    for (GameCellAsset& each : level->cells) each.gameComponents[0].level = -1;
    level->cells[2].gameComponents[0].level = -3;
    EXPECT_EQ(refusalOf(documentOf(*level, pears)->toString()), "accepted");
    EXPECT_EQ(refusalOf(documentOf(*level, "<Task type='collectAllLadybugs'/>")->toString()),
              "broken.xml: Task 1: Ladybugs leave when the last one wakes, and all are awake");
}

TEST(BrokenLevels, AskForAColourThatIsNeverDrawn) {
    const auto berries = [](const char* drawing) {
        const Ref<LevelAsset> level = levelOf(drawing);
        level->tasks = {{GameTaskType::COLLECT_ITEMS, "item5", 2}};
        level->generator->probabilities[0].itemProbabilities[4].prob = 0;
        checkGenerator(*level, "Generator");
    };
    EXPECT_THROW(berries("5 1"), DataError);
    EXPECT_NO_THROW(berries("5 5"));
    EXPECT_NO_THROW(berries(".+barbaris"));
}

TEST(BrokenLevels, NeedMovesAndAPatternThatExists) {
    const auto level = [](std::string attributes, std::string children) {
        return "<Level " + attributes + "><Row><Cell/></Row>" + pears + children + "</Level>";
    };
    EXPECT_EQ(refusalOf(level("", "<GeneratorPattern id='1'/>")), "accepted");
    EXPECT_EQ(refusalOf(level("movesLimit='0'", "<GeneratorPattern id='1'/>")),
              "broken.xml: Level: Its movesLimit must be between 1 and 999");
    EXPECT_EQ(refusalOf(level("", "")),
              "broken.xml: Level: It has neither a GeneratorPattern nor a Generator");
    EXPECT_EQ(refusalOf(level("", "<GeneratorPattern id='1'/><GeneratorPattern id='777'/>")),
              "broken.xml: Generator template id='777' not exists");
    const Ref<XmlElement> own = ownGenerator();
    EXPECT_EQ(refusalOf(level("", own->toString())), "accepted");
    own->remove(own->first("Probs"));
    EXPECT_NE(refusalOf(level("", own->toString())).find("(для шага 0)"), std::string::npos);
    own->first("Probs")->children.resize(2);
    EXPECT_EQ(refusalOf(level("", own->toString())),
              "broken.xml: Generator: Fewer than three colours match without end");
    EXPECT_EQ(refusalOf(""), "broken.xml: The file is empty");
}

/// Removes, doubles, renames and moves elements, and fills them with noise.
class Vandal {
public:
    explicit Vandal(Random& random) : random_(random) {}

    void spoil(XmlElement& document) {
        std::vector<std::pair<XmlElement*, Ref<XmlElement>>> all;
        std::vector<std::string> words = {"",    "0",          "-1",          "2",     "3",
                                          "33",  "2147483647", "-2147483648", "1e99",  "NaN",
                                          "0.5", "%s{0}",      "none",        "empty", "ü<&"};
        std::vector<std::string> tags;
        const std::function<void(XmlElement&)> gather = [&](XmlElement& parent) {
            for (const Ref<XmlElement>& each : parent.children) {
                // Plain cells are many, and little can go wrong with them.
                const bool plain = each->name == "Cell" && parent.name == "Row";
                if (!plain || random_.below(8) == 0) all.emplace_back(&parent, each);
                tags.push_back(each->name);
                gather(*each);
            }
        };
        gather(document);
        if (all.empty()) return;
        const auto [parent, element] = any(all);
        const Ref<XmlElement> other = any(all).second;
        if (random_.below(2) == 0) words = {other->text};
        if (random_.below(4) == 0) words = {std::string(any(Names<GameComponentType>::all).name)};

        switch (random_.below(7)) {
            case 0:
                return parent->remove(element.get());
            case 1:
                parent->append(element->copy());
                return;
            case 2:
                element->name = any(tags);
                return;
            case 3:
                element->text = any(words);
                return;
            case 4:
                if (!element->attributes.empty()) any(element->attributes).second = any(words);
                return;
            case 5:
                element->attributes = other->attributes;
                return;
            default:
                element->append(other->copy());
        }
    }

private:
    template <class List>
    decltype(*std::begin(std::declval<List&>())) any(List& list) {
        return *(std::begin(list) + random_.below(static_cast<int>(std::size(list))));
    }

    Random& random_;
};

class SpoiledLevels : public testing::TestWithParam<int> {
public:
    static constexpr int shares = 4;
};

TEST_P(SpoiledLevels, ArePlayedOrRefused) {
    const LevelFiles files = shippedFiles();
    const uncaught::Handler before = uncaught::setHandler(
        [](const std::exception_ptr& error) { ADD_FAILURE() << messageOf(error); });
    int played = 0;
    int refused = 0;
    for (int number = GetParam(); number < (optimized ? 6'000 : 240); number += shares) {
        SCOPED_TRACE("variant " + std::to_string(number));
        Random random(static_cast<uint64_t>(number));
        // Boards with all kinds stand in for the levels that are still to come.
        const int index = 1 + random.below(firstLevelsCount + 10);
        const Ref<XmlElement> document =
            index > firstLevelsCount ? documentOf(*mixedLevel(random), pears)
                                     : XmlElement::parse(LevelFiles::textOf(files.fileOf(index)));
        if (number % 10 == 0) {
            document->removeAll("GeneratorPattern");
            document->append(ownGenerator());
            Vandal(random).spoil(*document->children.back());
        }
        for (int blows = 1 + random.below(4); blows > 0; --blows) Vandal(random).spoil(*document);

        Ref<LevelAsset> level;
        try {
            level = files.read("spoiled.xml", document->toString());
        } catch (const DataError& error) {
            ASSERT_TRUE(error.message().starts_with("spoiled.xml")) << error.what();
            ++refused;
            continue;
        }
        const BaseBotParameters game{.movesCountFromLevel = false,
                                     .movesCount = optimized ? 10 : 3};
        EXPECT_NO_THROW(GameBot().start(*level, game));
        ++played;
    }
    uncaught::setHandler(before);
    EXPECT_GT(played * 5, refused);
    EXPECT_GT(refused * 5, played);
}

INSTANTIATE_TEST_SUITE_P(Share, SpoiledLevels, testing::Range(0, SpoiledLevels::shares));

}  // namespace
}  // namespace match3::test
