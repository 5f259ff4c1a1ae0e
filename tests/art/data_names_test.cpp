// Whatever a data file names, the data files have: items, goals, quests, places, texts.

#include <gtest/gtest.h>

#include <pugixml.hpp>
#include <regex>

#include "content.h"

namespace {

using Names = art::Content::Names;

/// Where names stand, and the records that they may mean.
const struct {
    // An XPath union that may select elements, whose text is then the name, or attributes such as
    // //price/@currency, whose value is.
    const char* uses;
    // Selects the elements whose name attribute is a valid answer to the uses above.
    const char* records;
} references[]{
    {"//location | //locationClass | //navigateBeforeComplete", "//Location"},
    {"//completeGoal | //requestGoal | //goal | //RequestedGoal", "//QuestGoal"},
    {"//Rule/quest | //questTask/quest | //Event[@name='QuestClosed']//value", "//quest"},
    {"//Event[@name='QuestTaskCompleted']//value", "//questTask"},
    {"//quest/chapter | //Page/chapter", "//Chapter"},
    {"//SetVariable/variable | //StateMapping/variable", "//Variable"},
    {"//character", "//Character"},
    {"//Rule/scale | //UnlockRule/scale | //questTask/scale", "//propertyScale"},
    {"//Rule/flag", "//flag"},
    {"//State//jump | //State//from", "//State"},
    {"//questTask/bush | //questTask/targetName", "//Bush"},
    {"//interiorItem", "//Interior"},
    {"//rewardItem | //inventoryItem[not(@name)] | //displayItem | //purchaseItem | //fruitItem"
     " | //resetTimerItem | //resetTimeoutItem | //LinkedRecipe | //questTask/recipe"
     " | //Reward[@type='item']/item | //Command[@call='giveItem']/Arg[1]"
     " | //questTask[@type!='collectItem']/item[not(contains(., '*'))]",
     "//inventoryItem"},
    {"//Reward[@type='coins']/item | //Command[@call='giveCoins']/Arg[2] | //price/@currency"
     " | //unlockPrice/@currency",
     "//coins"},
    {"//Command[@call='giveBuff']/Arg[3]", "//Buff"},
    {"//LevelsEvent/sequence", "//Sequence"},
    {"//discountId", "//Discount"},
    {"//lastPurchase | //baseBankItemProductId | //discountBankItemProductId", "//Product"},
};

/// Records that the player reads of, and the keys of their texts; `*` is the record's name.
const struct {
    const char* records;
    const char* key;
} titles[]{
    {"//inventoryItem", "inventory_title:*"},
    {"//Discount", "title:discount:*"},
    {"//OfflineFriend | //Neighbour", "full_name:offlineFriends:*"},
    {"//Chapter", "quest_chapter_title:*"},
};

/// All data files but the levels, as one document.
class GameData {
public:
    GameData() {
        for (const auto& file : art::filesIn("asseets/data", ".xml")) {
            const std::string path = file;
            const bool isLevel =
                path.find("/levels_") != path.npos || path.find("/trip_") != path.npos;
            // Of the files under /text/ the English ones stay, because the title keys are looked
            // up in them.
            const bool isTranslation =
                path.find("/text/") != path.npos && path.find("/en/") == path.npos;
            if (!isLevel && !isTranslation) add(art::readFile(file));
        }
    }
    // Joins one more file to the document, which also lets a test put broken records beside the
    // real ones.
    void add(const std::string& xml) {
        pugi::xml_document file;
        if (!file.load_string(xml.c_str())) throw std::runtime_error("no XML: " + xml);
        // The copy is deep, so the local document may go when the function returns. The roots
        // become siblings under one node, and a query that begins with // then reaches across
        // files.
        all_.append_copy(file.document_element());
    }

    /// All values of an attribute.
    Names valuesOf(const char* attributes) const {
        Names values;
        for (const auto& each : all_.select_nodes(attributes)) {
            // An element has no attribute() here and would give an empty string, so the query has
            // to select attributes, as //questTask/@type does.
            values.insert(each.attribute().value());
        }
        return values;
    }

    /// The names that stand for nothing, each after the element that uses it.
    Names missing() const {
        Names missing;
        for (const auto& [uses, records] : references) {
            const Names known = namesOf(records);
            const auto found = all_.select_nodes(uses);
            // A query that finds nothing would pass without checking anything, so a renamed
            // element has to fail here. EXPECT lets the remaining rows be checked all the same.
            EXPECT_FALSE(found.empty() || known.empty()) << uses;
            for (const auto& use : found) {
                // An XPath result holds either a node or an attribute, and node() is null for the
                // latter.
                std::string name = use.node() ? use.node().child_value() : use.attribute().value();
                // A leading ! is not part of the name: !owl is looked up as owl.
                if (name.starts_with('!')) name.erase(0, 1);
                // An attribute is reported under its element: the currency feathers of a price
                // gives "price feathers". An empty use is reported too, since namesOf() takes in
                // no empty names.
                if (!known.contains(name))
                    missing.insert((use.node() ? use.node() : use.parent()).name() + (" " + name));
            }
        }
        const Names texts = namesOf("//texts/key");
        for (const auto& [records, key] : titles) {
            for (const std::string& name : namesOf(records)) {
                std::string text = key;
                // For nest, inventory_title:* becomes inventory_title:nest. A key in the table
                // needs its star, or replace() throws for a position out of range.
                text.replace(text.find('*'), 1, name);
                if (!texts.contains(text)) missing.insert("key " + text);
            }
        }
        return missing;
    }

private:
    /// A task's name is that of its quest and its own.
    Names namesOf(const char* records) const {
        Names names;
        for (const auto& record : all_.select_nodes(records)) {
            const auto node = record.node();
            const std::string name = node.attribute("name").value();
            // Task t of quest q becomes q/t, so two quests may each have a task t. References to
            // tasks are written in the same way.
            const bool isTask = std::string_view(node.name()) == "questTask";
            if (!name.empty())
                names.insert(isTask ? node.parent().attribute("name").value() + ("/" + name)
                                    : name);
        }
        return names;
    }

    // Has to be declared before all_, whose initialiser appends to it: members are made in the
    // order of declaration.
    pugi::xml_document document_;
    pugi::xml_node all_ = document_.append_child("all");
};

TEST(DataNames, AllStandForSomething) {
    // Comparing with an empty set, instead of asking whether it is empty, prints the stray names
    // when the test fails.
    EXPECT_EQ(GameData().missing(), Names{});
}

TEST(DataNames, QuestsAskForEveryKindOfTask) {
    const auto code = art::readFile("src/story/model/questTasks/quest_tasks_config.cpp");
    // Captures the quoted word of calls such as kind<Feed>("feed"). The test reads source text, so
    // registrations have to keep this form to be counted.
    const std::regex kind(R"rx(kind<\w+>\("(\w+)"\))rx");
    Names kinds;
    // The iterators point into code, which therefore has to be a variable that outlives the loop.
    for (std::sregex_iterator i(code.begin(), code.end(), kind), end; i != end; ++i) {
        kinds.insert((*i)[1]);
    }
    // So far, no quest asks for several items of a family in use at one time.
    kinds.erase("makeInventoryItemUsed");
    // What hides in a certain bush is a "drop" in our quests: its button leads there.
    kinds.erase("getDrop");
    // Equality works in both directions: a type in the data without a registered kind fails, and
    // so does a kind that no quest asks for.
    EXPECT_EQ(GameData().valuesOf("//questTask/@type"), kinds);
}

TEST(DataNames, ABrokenOneIsNoticed) {
    GameData data;
    // This comes on top of the real data, so chapter_1 is known and goes unreported. The value q/u
    // is reported because quest q has only the task t.
    data.add(R"(<a><quest name="q"><completeGoal>owls</completeGoal><rewardItem>owl</rewardItem>
        <questTask type="feed" name="t"><item>mouse</item></questTask><chapter>chapter_1</chapter></quest>
        <Event name="QuestTaskCompleted"><arg><value>q/u</value></arg></Event>
        <inventoryItem name="nest"><price currency="feathers">1</price></inventoryItem></a>)");
    EXPECT_EQ(data.missing(), (Names{"completeGoal owls", "rewardItem owl", "item mouse",
                                     "value q/u", "price feathers", "key inventory_title:nest"}));
}

}  // namespace
