#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "datafiles/model/rules/rule_assets.h"
#include "datafiles/model/text/text_storage.h"
#include "home/model/interior/interior.h"
#include "home/model/location/current_location.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/profile_test.h"
#include "player/model/rewards/rewards.h"
#include "story/model/questTasks/drop_tasks.h"
#include "story/model/questTasks/home_tasks.h"
#include "story/model/questTasks/inventory_tasks.h"
#include "story/model/questTasks/level_tasks.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsDecor/quests_decor_assets.h"
#include "ui/events_window.h"
#include "ui/events_window_item.h"

// What the game's own files say: that the story can be played, and that nothing is missing in it.

namespace model::quests {
namespace {

namespace fs = std::filesystem;
using questTasks::QuestTaskAsset;

std::string contentOf(const fs::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

class StoryTest : public profile::ProfileTest {
protected:
    template <class T>
    T& get() const {
        return *injector().get<T>();
    }
    std::vector<Ref<QuestAsset>> story() const {
        return get<QuestBunchAssetsList>().getAsset("events")->quests->list();
    }
    bool reached(const std::string& goal) const {
        return injector().get<questsGoals::IQuestGoal>(goal)->completed()->triggerValue();
    }
    bool opened(const Ref<location::LocationAsset>& place) const {
        return get<location::ICurrentLocation>().getStatus(place)->opened();
    }

    /// What the player lacks for a task of the quest that runs; empty when he can do it.
    std::string obstacle(const QuestTaskAsset& task, int level) {
        static const std::map<std::string, std::string> features = {
            {"feed", "character_feeding_enabled"},
            {"putToSleep", "character_sleeping_enabled"},
            {"getDrop", "game_bushes"},
            {"drop", "game_bushes"},
            {"haveInventoryItem", "game_bushes"},
            {"visitFriend", "offline_friends_enabled"},
        };
        const auto feature = features.find(task.type);
        if (feature != features.end() && !reached(feature->second)) return feature->second;

        if (const auto* interior = dynamic_cast<const questTasks::ChooseInteriorAsset*>(&task)) {
            const auto place =
                get<interior::ILocationInterior>().interiorList(interior->location, interior->place);
            if (!opened(interior->location)) return "the place";
            return place->interiorList().empty() ? "something to choose" : "";
        }
        if (const auto* hidden = dynamic_cast<const questTasks::HiddenObjectAsset*>(&task)) {
            if (!opened(hidden->location())) return "the place";
            const fs::path scene = "asseets/workspace/layout_home/" +
                                   hidden->location()->sourceClass + ".json";
            const bool there = contentOf(scene).find('"' + hidden->object + '"') != std::string::npos;
            return there ? "" : hidden->object;
        }
        if (const auto* brew = dynamic_cast<const questTasks::ProduceRecipeAsset*>(&task)) {
            const auto recipe = get<inventoryRecipes::IRecipes>().getRecipe(brew->recipe);
            if (!recipe->exists()) return "the recipe";
            for (const auto& each : recipe->ingredients()) {
                const std::string& name = each->item()->asset()->name();
                if (owned_[name] < each->requiredAmount()) return name;
                owned_[name] -= each->requiredAmount();
            }
            return "";
        }
        if (task.type == "openLocation") {
            const auto& place = dynamic_cast<const questTasks::LocationTaskAsset&>(task).location;
            const auto status = get<location::ICurrentLocation>().getStatus(place);
            if (!status->enabledStatus()->triggerValue()) return "what " + place->name() + " needs";
            status->unlock();
            status->open();
            return opened(place) ? "" : "the place";
        }
        const auto* item = dynamic_cast<const questTasks::InventoryItemTaskAsset*>(&task);
        if (!item) return "";
        if (task.type == "haveInventoryItem") owned_[item->item->name()] = task.progressTotal();
        return item->item->unlockLevel() <= level ? "" : "the level of " + item->item->name();
    }

    /// How many of each item the player owns when he has done what the earlier quests ask for.
    std::map<std::string, int> owned_;
};

TEST_F(StoryTest, CanBePlayedFromTheFirstQuestToTheLast) {
    const Ref<XmlElement> file = XmlElement::parse(contentOf("asseets/data/quests.xml"));
    const int crystals = profile().coins(profile::Currency::SPECIAL)->amount();
    int level = 1;
    for (const Ref<QuestAsset>& each : story()) {
        SCOPED_TRACE(each->name());
        const Ref<IQuest> quest = get<IQuestsList>().getQuest(each);
        ASSERT_TRUE(quest) << "the story goes in the order of the file";
        for (const auto& task : each->tasks->list()) {
            const auto* levels = dynamic_cast<const questTasks::ReachLevelAsset*>(task.get());
            if (!levels) continue;
            EXPECT_GT(levels->level, level) << "won levels can't be played again";
            level = levels->level;
            scale("level").setValue(level);
        }
        for (const auto& task : each->tasks->list()) {
            EXPECT_EQ(obstacle(*task, level), "") << task->name();
        }
        // The player is there already, so nothing has to scroll.
        if (const auto& place = each->navigateBeforeComplete) {
            get<location::ICurrentLocation>().setLocation(place);
        }
        quest->close(true);
        for (const auto& bunch : file->all("questBunch")) {
            for (const auto& record : bunch->all("quest")) {
                if (*record->attribute("name") != each->name()) continue;
                for (const auto& reward : record->all("rewardItem")) ++owned_[reward->text];
            }
        }
    }
    EXPECT_EQ(level, 491) << "all levels are won";
    EXPECT_EQ(profile().coins(profile::Currency::SPECIAL)->amount(), crystals + 7 * 20);
    for (const auto& goal : get<questsGoals::QuestsGoalsAssetsList>().list()) {
        EXPECT_TRUE(reached(goal->name())) << "nobody gives " << goal->name();
    }
    const std::pair<const char*, const char*> variables[] = {
        {"lumForm", "wing"}, {"commonCoinsBonus", "30"}, {"commonCoinsLumBonus", "20"}};
    for (const auto& [variable, value] : variables) {
        EXPECT_EQ(injector().get<questsGoals::IQuestVariable>(variable)->value(), value);
    }
}

/// Each of these comes later than the first quest, which gives what it needs.
TEST_F(StoryTest, ATaskThatComesTooEarlyIsNoticed) {
    const std::pair<const char*, const char*> cases[] = {
        {"event_2/feed", "character_feeding_enabled"},
        {"event_8/sofa", "something to choose"},
        {"event_9/drop", "game_bushes"},
        {"event_13/open", "what world_1_location_2 needs"},
        {"event_16/cauldron", "the place"},
        {"event_18/potion", "the recipe"},
        {"event_21/boat", "the level of decor_2_6"},
    };
    for (const auto& [path, lack] : cases) {
        const auto& task = get<QuestBunchAssetsList>().getQuestTaskAssetFromAssetLocationPath(
            std::string("events/") + path);
        EXPECT_EQ(obstacle(*task, 1), lack) << path;
    }
}

/// Loose pictures are looked up only when they are shown.
TEST_F(StoryTest, HasAllItsPictures) {
    const fs::path pictures =
        fs::canonical("/proc/self/exe").parent_path() / "asseets/images/1x";
    const auto expectThere = [&](const std::string& names, const std::string& where) {
        std::istringstream list(names);
        for (std::string each; std::getline(list, each, ',');) {
            EXPECT_TRUE(fs::exists(pictures / (each + ".png"))) << where << ": " << each;
        }
    };
    const std::set<std::string> children = {
        "icon",          "typeIcon",       "collectionIcon",   "complitedIcon",
        "itemImage",     "rewardIcon",     "informationIcon",  "notificationIcon",
        "characterIcon", "rewardSmallIcon", "notificationLockedIcon", "futureBanner",
        "unlockIcon",    "overlayImage",   "picture",          "smallIcon",
        "bgImage",       "leftUnlockImage", "rightUnlockImage"};
    for (const char* name : {"quests", "diary", "location"}) {
        const std::function<void(const XmlElement&)> look = [&](const XmlElement& element) {
            if (children.contains(element.name)) expectThere(element.text, name);
            for (const auto& child : element.children) look(*child);
        };
        look(*XmlElement::parse(contentOf(std::string("asseets/data/") + name + ".xml")));
    }
    for (const auto& each : get<questsDecor::QuestsDecorAssetsList>().list()) {
        expectThere(each->name(), "questsDecor");
    }
}

/// Above the window's button there is room for a title and a few tasks.
TEST_F(StoryTest, ItsTitlesAndTasksFitInEveryLanguage) {
    constexpr double room = 446, gapBelowTitle = 36, gap = 20;
    static const std::map<std::string, std::vector<std::string>> textsOfKinds = {
        {"reachLevel", {"quest_task_reachLevel", "description"}},
        {"levelUp", {"quest_task_levelUp", "description"}},
        {"winInARow", {"quest_task_winInARow", "description"}},
        {"fulfillWish", {"quest_task_fulfillWish", "description"}},
        {"takeFruit", {"quest_task_takeFruit", "title"}}};
    arriveHome();
    const auto window = ui::events_window::create(injector());
    const auto item = ui::events_window_item::create(injector());
    const Value counts = Value::makeRecord();
    for (const char* name : {"progress", "progressTotal", "level"}) counts.record()->set(name, 100);
    const auto heightOf = [&](assets::LocalizableTextField& field, const Ref<text::ITextItem>& text) {
        field.setTextEnv(counts.object());
        field.setLocalizableText(text);
        EXPECT_FALSE(field.shownText().starts_with("quest_")) << field.shownText();
        EXPECT_EQ(flawOf(field), "");
        return field.height();
    };
    for (text::Language* language : text::Language::getList()) {
        speak(language);
        for (const auto& quest : get<QuestBunchAssetsList>().questsList()) {
            SCOPED_TRACE(language->name() + " " + quest->name());
            double height = heightOf(*window->title(), quest->questTitle()) + gapBelowTitle;
            if (quest->category == QuestCategoryType::ACHIEVEMENT) continue;
            for (const auto& task : quest->tasks->list()) {
                if (task->invisible) continue;
                const auto own = textsOfKinds.find(task->type);
                height += gap + heightOf(*item->description(),
                                         own == textsOfKinds.end()
                                             ? task->taskText()
                                             : get<text::TextStorage>().getText("text", own->second));
            }
            EXPECT_LE(height - gap, room);
        }
        for (const auto& chapter : get<questsChapters::QuestChapterAssetsList>().list()) {
            heightOf(*window->chapterTitle(), get<text::TextStorage>().getText(
                                                  "quest_chapter_title", {chapter->name()}));
        }
    }
    window->dispose();
    item->dispose();
}

/// Names are constants for code ("data/events.h"); some stand there without a record.
TEST_F(StoryTest, CodeNamesOnlyWhatTheFilesHave) {
    const std::map<std::string, std::pair<const char*, const char*>> lists = {
        {"Events", {"quests", "quest"}},
        {"Dialogs", {"diary", "Dialog"}},
        {"Locations", {"location", "Location"}},
        {"Offers", {"offer", "Offer"}},
    };
    const std::regex use(R"((?:data::|\b(?=Dialogs))(Events|Dialogs|Locations|Offers)::(\w+))");
    int uses = 0;
    for (const auto& file : fs::recursive_directory_iterator("src")) {
        if (!file.is_regular_file()) continue;
        const std::string code = contentOf(file.path());
        for (std::sregex_iterator i(code.begin(), code.end(), use), end; i != end; ++i) {
            const auto& [data, tag] = lists.at((*i)[1]);
            static std::map<std::string, std::string> contents;
            std::string& content = contents[data];
            if (content.empty()) content = contentOf(std::string("asseets/data/") + data + ".xml");
            const std::string record = '<' + std::string(tag) + " name=\"" + (*i)[2].str() + '"';
            EXPECT_NE(content.find(record), std::string::npos) << file.path() << ' ' << i->str();
            ++uses;
        }
    }
    EXPECT_GT(uses, 40);
}

TEST_F(StoryTest, ScriptsAndRulesCanSayAllThatTheyShould) {
    const std::pair<const char*, const char*> calls[] = {
        {"giveItem", "<Arg>powerup_bomb</Arg><Arg>1</Arg>"},
        {"giveCoins", "<Arg>1</Arg><Arg>common</Arg>"},
        {"appendHealth", ""},
        {"giveBuff", ""},
        {"appendChestSlot", ""},
        {"giveDrop", ""},
        {"chestDrop", ""},
        {"normalDrop", ""},
        {"ShowDialog", ""},
        {"GotoLocation", ""},
        {"WaitMovieEvent", ""},
        {"SelectCharacterColor", ""},
        {"EnterCharacterName", ""},
        {"BuySofaTutorial", ""},
    };
    for (const auto& [call, arguments] : calls) {
        const auto scripts = read<script::ScriptAssetsList>(
            std::string("<a><Script on='use'><Command call='") + call + "'>" + arguments +
            "</Command></Script></a>");
        log_.clear();
        scripts->getReward("use", injector(), why_);
        for (const std::string& line : log_) {
            EXPECT_EQ(line.find("No command"), std::string::npos) << call;
        }
    }

    std::set<std::string> rules;
    for (const rules::Type* each : rules::Type::getList()) rules.insert(each->name());
    for (const char* each :
         {"propertyScale", "activeScreen", "activeLocation", "openedLocation", "totalLocationsPower",
          "hasPage", "readPage", "chance", "flagActive", "inventory", "questClosed",
          "questGoalCompleted"}) {
        EXPECT_TRUE(rules.contains(each)) << each;
    }
}

}  // namespace
}  // namespace model::quests
