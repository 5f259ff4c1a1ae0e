/*
 * Checks quest tasks by making one from XML and letting a test player do things in a running game.
 * begin() pastes the task's type and fields into a small quest file, and createTask() builds the
 * task on the player's stored variables. The deeds then either play a board or send the signals
 * and set the values that the task follows. A table drives the main test: a deed that must not
 * count, one that must, then a restart after which the progress has to be the same. The later
 * tests follow a task's helper to the button, store or home it leads to.
 */
#include "board/level_test.h"
#include "board/model/gameStatus/game_status.h"
#include "cauldron/model/inventoryRecipes/recipe.h"
#include "home/model/hidddenObject/hidden_objects.h"
#include "home/model/location/current_location.h"
#include "home/model/locationExoFruits/exo_fruits.h"
#include "pet/model/character/food_eaten.h"
#include "player/model/flags/flags.h"
#include "player/model/inventory/inventory.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/profile_data.h"
#include "player/model/profile/property_scale.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/dropBush/bush.h"
#include "services/model/questsGoals/quest_goal.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/variables/variables.h"
#include "shop/view/store/store_view.h"
#include "social/model/gifts/gifts.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

namespace model::questTasks {
namespace {

/// A player with one task, which keeps its count with his data.
class PlayerWithTask : public view::games::LevelTest {
public:
    // Has to come before the other steps, since restart() builds the task again from the xml_ kept
    // here. The tested task is the first one of event_1; event_2 is there so that a task can name
    // another quest of the same file.
    void begin(const std::string& type, const std::string& inside) {
        scenario.setSize(400, 300);
        xml_ =
            "<quests><questBunch name='events' category='chain'><quest "
            "name='event_1'><category>event</category>"
            "<questTask name='tested' type='" +
            type + "'>" + inside +
            "</questTask></quest><quest "
            "name='event_2'><category>event</category></quest></questBunch></quests>";
        createTask();
    }
    // The old task and its file go before the game starts again under the same device name. Since
    // xml_ is unchanged, progress seen afterwards can only come from what the player's data kept.
    void restart() {
        task->destroy();
        task = nullptr;
        file_ = nullptr;
        startOnDevice(scenario, "first");
        createTask();
    }

    // ---- On the board.

    /// Matches three apples. One is under ice, which takes its hit. The level goes on.
    void matchApples() { move("1 2 1+ice1 1 5\n 3 4 5 6 3\n 4 4 6 4 5", {0, 0}, {0, 1}); }
    // The board of matchApples() with 1 and 2 exchanged in the top row, so the swap lines up three
    // 2s, again with one under ice.
    void matchPears() { move("2 1 2+ice1 2 5\n 3 4 5 6 3\n 4 4 6 4 5", {0, 0}, {0, 1}); }
    // Cells are row and column. Swapping the first two turns the top row 1 2 1 1 5 into 2 1 1 1 5,
    // and all three 1s are collected.
    void matchWithoutIce() { move("1 2 1 1 5\n 3 4 5 6 3\n 4 4 6 4 5", {0, 0}, {0, 1}); }
    // The 1 in the second row moves up into the gap, which makes the top row 1 1 1 1 5. A line of
    // four is what creates the thunderbolt.
    void matchFour() { move("1 1 2 1 5\n 3 4 1 6 3\n 4 4 6 4 5", {0, 2}, {1, 2}); }
    // The goal is just the three items that this one swap collects, so the level is won by it.
    void win() {
        open("1 2 1 1 5\n 3 4 5 6 3\n 4 4 6 4 5", {{.id = "item1", .count = 3}}, 1);
        player.swap({0, 0}, {0, 1});
        player.waitForBoard();
    }
    // No move is made before leaving. The table relies on this being no defeat: it neither counts
    // for faultGame nor breaks a row of wins.
    void leaveAtOnce() {
        open("1 2 1 1 5\n 3 4 5 6 3", {{.id = "item1", .count = 30}});
        leave();
    }
    // One move comes first, which makes leaving a defeat, unlike leaveAtOnce().
    void giveUp() {
        matchWithoutIce();
        leave();
    }
    // Sends only the signal of a finished booster; no level is opened for it.
    void useBooster(const std::string& name) {
        get<match3::NtfPowerupActivateComplete>().dispatch(
            cast<match3::IGameBonus>(item(name)).get());
    }

    // ---- At home.

    void reach(int level) {
        // Writes the level straight into its scale, so levels in between are skipped: reach(3)
        // from level 1 gives levelUp a progress of 2 at one stroke.
        player.injector().get<profile::IProfilePropertyScale>("level")->setValue(level);
    }
    void give(const std::string& name, int count) {
        item(name)->give(count, make<journal::IEventContext>("test"));
    }
    void use(const std::string& name) { get<inventory::NtfInventoryItemUsed>().call(*item(name)); }
    // Hands over exactly the required amounts first, because produce() is expected to succeed.
    void brew(const std::string& name) {
        const auto recipe = get<inventoryRecipes::IRecipes>().getRecipe(name);
        for (const auto& each : recipe->ingredients())
            give(each->item()->asset()->name(), each->requiredAmount());
        EXPECT_TRUE(recipe->produce(*make<drop::SilenceDrop>()));
    }
    void pickFruit(int place) {
        get<locationExoFruits::IExoFruitsFacade>().onFruitTaked.dispatch(location(place));
    }
    void find(const std::string& object, int place) {
        get<hidddenObject::NtfHiddenObjectClicked>().call(location(place), object);
    }
    void shakeBush() {
        get<dropBush::IBushesFeature>().request(nullptr);
        player.injector().get<dropBush::IBush>("bush_1")->getDrop();
    }
    // This drop has no source, so tasks that wait for drops from a bush must pass it over.
    void dropSomething() { get<drop::IDrop>().createDrop(nullptr); }
    // For the openLocation task this alone is not enough. Its row opens place 2 as the idle deed
    // and still expects 0, and the progress comes when the level reaches 18.
    void openPlace(int place) {
        get<location::ICurrentLocation>().getStatus(location(place))->unlock();
        get<location::ICurrentLocation>().getStatus(location(place))->open();
    }
    // A goal counts as reached while it is held suspended. The handle is not released here, so the
    // goal stays reached.
    void reachGoal(const std::string& goal) {
        player.injector().get<questsGoals::IQuestGoal>(goal)->suspend(nullptr);
    }
    // Takes whichever quest is first in the running list. The completeQuest row calls this twice:
    // the first close must leave the task at 0 and the second, that of event_2, must count. The
    // wait gives the next quest time to move to the front.
    void closeRunningQuest() {
        get<quests::IQuestsList>().quests().front()->close(true);
        wait(0.1);
    }

    // ---- With friends.

    void visitBaker() { get<friends::NtfFriendVisited>().call(*baker()); }
    // Really takes the player to the friend's home and waits for the scene, whereas visitBaker()
    // only sends the signal of a visit.
    void beAtBakers() {
        get<friends::IFriends>().setCurrentFriend(baker());
        wait(3);
    }
    void giftToBaker() {
        get<gifts::NtfGiftSended>().call(
            *make<gifts::ISendedGift>(baker(), gifts::GiftType::HEALTH));
    }

    // ---- With the pet.

    void need(const std::string& scale, double value) {
        player.injector().get<profile::IProfilePropertyScale>(scale)->setValue(value);
    }
    // The cast is to a reference, so a name that is not food throws and fails the test instead of
    // feeding nothing.
    void feed(const std::string& food) {
        get<character::NtfFoodEaten>().call(
            dynamic_cast<inventory::FoodInventoryItemAsset&>(*item(food)->asset()));
    }
    // Both changes are needed for a whole sleep: the flag goes up and comes down again.
    void takeNap() {
        const auto sleeping = player.injector().get<flags::IStorageFlag>("character_sleeping");
        sleeping->update(nullptr, true);
        sleeping->update(nullptr, false);
    }

    // Null until begin() is called. Some tests destroy the task themselves and leave this set, so
    // TearDown() calls destroy() a second time, which the task has to bear.
    Ref<IQuestTask> task;

protected:
    // The task must go first, while the game whose signals it follows is still there.
    void TearDown() override {
        if (task) task->destroy();
        LevelTest::TearDown();
    }

private:
    Ref<location::LocationAsset> location(int number) {
        return get<location::LocationAssetsList>().getAsset("world_1_location_" +
                                                            std::to_string(number));
    }
    // The profile has to be ready before the task is made, because the task takes up its kept
    // count from the player's data.
    void createTask() {
        const Ref<ITrigger> ready = get<profile::IProfileData>().readyStatus();
        while (!ready->triggerValue()) wait(0.02);
        // Held in a member so that the quest assets live as long as the task made from them.
        file_ = get<assets::AssetEnvironmentRoot>().read<quests::QuestBunchAssetsList>(
            "test", *XmlElement::parse(xml_));
        // The prefix decides where the count is stored. It has to be the same before and after
        // restart(), or the new task would start from 0.
        task = file_->questsList().front()->tasks->getTaskAt(0)->createTask(
            make<settings::SettingsWithPrefix>(
                player.injector().get<variables::IVariables>("quest"), "tested."));
    }
    // The goal of 30 is far more than one move can collect, so the level is still going on when
    // this returns.
    void move(const std::string& drawing, LevelPlayer::Cell from, LevelPlayer::Cell to) {
        open(drawing, {{.id = "item6", .count = 30}});
        player.swap(from, to);
        player.waitForBoard();
    }
    void leave() {
        player.status().leaveGame();
        wait(10);
    }
    Ref<friends::IFriend> baker() {
        return get<friends::IFriends>().getFriend("offline", "friend_baker");
    }
    Ref<inventory::IInventoryItem> item(const std::string& name) {
        return get<inventory::InventoryItemAssetsList>().getAsset(name)->itemInstance();
    }

    std::string xml_;
    Ref<quests::QuestBunchAssetsList> file_;
};

using P = PlayerWithTask;

// One row of the table. Both deeds are plain function pointers, so their lambdas cannot capture
// and must do everything through the player they are given.
struct KindOfTask {
    std::string type;
    std::string fields;
    void (*idle)(P&);
    void (*counts)(P&);
    // The whole progress expected after both deeds, not a percentage of the total.
    int progress;
};

// More than any progress expected in the table, so rows that use it do not finish their task. It
// must stay above the table, which copies it while globals are being initialised in order.
const std::string ten = "<progressTotal>10</progressTotal>";

// The numbers follow from the deeds. For collectItem without an item, a match without ice gives 3
// and the pears give 2, as the frozen one loses only its ice: 5 together. For winInARow the idle
// win is wiped out by the defeat, then two wins with a harmless exit between them make 2. For
// propertyScale, mood 79 is below the bound, 80 meets it, and the fall to 30 does not take the 1
// back.
const KindOfTask kindsOfTask[] = {
    {"winMatch3", ten, [](P& p) { p.giveUp(); }, [](P& p) { p.win(); }, 1},
    {"winInARow", ten, [](P& p) { p.win(), p.giveUp(); },
     [](P& p) { p.win(), p.leaveAtOnce(), p.win(); }, 2},
    {"faultGame", ten, [](P& p) { p.leaveAtOnce(), p.win(); }, [](P& p) { p.giveUp(); }, 1},
    {"collectItem", ten + "<item>item1</item>", [](P& p) { p.matchPears(); },
     [](P& p) { p.matchWithoutIce(); }, 3},
    {"collectItem", ten, [](P& p) { p.leaveAtOnce(); },
     [](P& p) { p.matchWithoutIce(), p.matchPears(); }, 5},
    {"collectComponent", ten + "<component>ice</component>", [](P& p) { p.matchWithoutIce(); },
     [](P& p) { p.matchApples(); }, 1},
    {"createMatch3Item", ten + "<component>thunderbolt</component><item>item1</item>",
     [](P& p) { p.matchApples(); }, [](P& p) { p.matchFour(); }, 1},
    {"usePowerup", ten + "<item>powerup_hammer</item>", [](P& p) { p.useBooster("powerup_bomb"); },
     [](P& p) { p.useBooster("powerup_hammer"); }, 1},
    {"reachLevel", "<level>5</level>", [](P& p) { p.reach(4); }, [](P& p) { p.reach(5); }, 1},
    {"levelUp", ten, [](P& p) { p.giveUp(); }, [](P& p) { p.reach(3); }, 2},
    {"completeQuest", "<quest>event_2</quest>", [](P& p) { p.closeRunningQuest(); },
     [](P& p) { p.closeRunningQuest(); }, 1},
    {"haveInventoryItem", ten + "<item>items_stardust</item>",
     [](P& p) { p.give("items_magic_beans", 2); }, [](P& p) { p.give("items_stardust", 3); }, 3},
    {"placeDecor", ten + "<item>plant_1_1</item>", [](P& p) { p.give("decor_1_2", 1); },
     [](P& p) { p.give("plant_1_1", 2); }, 2},
    {"produceRecipe", ten + "<recipe>formula_health</recipe>",
     [](P& p) { p.brew("formula_health_unlimit"); }, [](P& p) { p.brew("formula_health"); }, 1},
    {"useInventoryItem", ten + "<item>item_health_potion</item>",
     [](P& p) { p.give("item_health_potion", 1), p.use("items_stardust"); },
     [](P& p) { p.use("item_health_potion"); }, 1},
    {"takeFruit", ten + "<location>world_1_location_1</location>", [](P& p) { p.pickFruit(2); },
     [](P& p) { p.pickFruit(1); }, 1},
    {"hiddenObject", "<location>world_1_location_1</location><object>#rune</object>",
     [](P& p) { p.find("#rune", 2), p.find("#collection_prints_4", 1); },
     [](P& p) { p.find("#rune", 1); }, 1},
    {"getDrop", ten + "<bush>bush_1</bush><chance>1</chance>", [](P& p) { p.dropSomething(); },
     [](P& p) { p.shakeBush(); }, 1},
    {"drop",
     ten + "<target>bush_own</target><chance>1</chance><itemImage>ach_winMatch3</itemImage>",
     [](P& p) { p.dropSomething(); }, [](P& p) { p.shakeBush(); }, 1},
    {"visitFriend", ten, [](P& p) { p.giftToBaker(); }, [](P& p) { p.visitBaker(); }, 1},
    {"makeGift", ten, [](P& p) { p.visitBaker(); }, [](P& p) { p.giftToBaker(); }, 1},
    {"chooseInterior", "<location>world_1_location_1</location><place>kit</place>",
     [](P& p) { p.reachGoal("loc1_lights"); }, [](P& p) { p.reachGoal("loc1_kit"); }, 1},
    {"openLocation", "<location>world_1_location_2</location>", [](P& p) { p.openPlace(2); },
     [](P& p) { p.reach(18); }, 1},
    {"feed", ten + "<item>food_jam</item>", [](P& p) { p.feed("food_porridge"); },
     [](P& p) { p.feed("food_jam"); }, 1},
    {"feed", ten + "<effect>sweet</effect>", [](P& p) { p.feed("food_porridge"); },
     [](P& p) { p.feed("food_jam"), p.feed("food_cake"); }, 2},
    {"fulfillWish", ten, [](P& p) { p.need("fed", 0); }, [](P& p) { p.feed("food_salad"); }, 1},
    {"putToSleep", "", [](P& p) { p.feed("food_salad"); }, [](P& p) { p.takeNap(); }, 1},
    {"propertyScale", ten + "<scale>mood</scale><cmp>ge</cmp><value>80</value>",
     [](P& p) { p.need("mood", 79); }, [](P& p) { p.need("mood", 80), p.need("mood", 30); }, 1},
};

class TaskKindsTest : public PlayerWithTask, public testing::WithParamInterface<KindOfTask> {};

TEST_P(TaskKindsTest, CountsItsOwnDeedsAndKeepsTheCount) {
    const KindOfTask& kind = GetParam();
    begin(kind.type, kind.fields);
    // The idle deed runs first on the same task, so a task that counts too much shows up here and
    // not as a wrong sum later.
    kind.idle(*this);
    EXPECT_EQ(task->progress(), 0);
    kind.counts(*this);
    EXPECT_EQ(task->progress(), kind.progress);
    restart();
    EXPECT_EQ(task->progress(), kind.progress);
}

// The index keeps the names unique, as gtest demands, because collectItem and feed stand in the
// table twice: rows 3 and 4 become collectItem3 and collectItem4.
INSTANTIATE_TEST_SUITE_P(Kinds, TaskKindsTest, testing::ValuesIn(kindsOfTask), [](const auto& row) {
    return row.param.type + std::to_string(row.index);
});

TEST_F(PlayerWithTask, EndingTheGameInTheMiddleOfALevelBreaksAStreak) {
    begin("winInARow", ten);
    win();
    // This leaves a level open with a move made. The streak is still 1 at that moment; only the
    // restart turns the unfinished level into a defeat.
    matchApples();
    ASSERT_EQ(task->progress(), 1);
    restart();
    EXPECT_EQ(task->progress(), 0);
}

TEST_F(PlayerWithTask, ADoneTaskIsOverBeforeItBegins) {
    begin("done", "");
    EXPECT_TRUE(task->completed() && task->closedStatus()->triggerValue() && task->invisible());
}

TEST_F(PlayerWithTask, TheWayToAnotherQuestIsItsButton) {
    begin("completeQuest", "<quest>event_1</quest>");
    wait(8);
    ASSERT_TRUE(task->questTaskHelper()->available());
    task->questTaskHelper()->execute();
    wait(1);
    const auto targets = get<tutorialArrow::ITutorialArrow>().targets();
    ASSERT_EQ(targets.size(), 1u);
    EXPECT_EQ(targets.front()->name(), "event_1");
}

TEST_F(PlayerWithTask, TheWayToAnItemInUseIsItsCardInTheStore) {
    // The second kind names its item by a pattern, so the helper must find a store card for a
    // group of items too.
    const std::pair<const char*, const char*> kinds[] = {{"useInventoryItem", "golden_chest"},
                                                         {"makeInventoryItemUsed", "golden_*"}};
    for (const auto& [kind, item] : kinds) {
        begin(kind, std::string("<item>") + item + "</item>");
        wait(8);
        ASSERT_TRUE(task->questTaskHelper()->available()) << kind;
        task->questTaskHelper()->execute();
        wait(2);
        view::IWindowsQueue& windows = get<view::IApplicationView>().windowsQueue();
        EXPECT_FALSE(windows.selectWindows<view::store::StoreView>().empty()) << kind;
        // Without the clean-up the store opened for the first kind would still be found and the
        // second would pass for nothing.
        task->destroy();
        windows.clear();
    }
}

TEST_F(PlayerWithTask, TheWayToATaskAtHomeLeadsBackFromFriends) {
    // Makes a task, visits the friend, runs the task's helper and tells whether the visit has
    // ended. The task and its windows are removed so that the next call starts without them.
    const auto leadsHome = [this](const std::string& kind, const std::string& fields) {
        begin(kind, fields);
        beAtBakers();
        task->questTaskHelper()->execute();
        wait(3);
        const bool home = !get<friends::IFriends>().currentFriend();
        task->destroy();
        get<view::IApplicationView>().windowsQueue().clear();
        wait(1);
        return home;
    };
    const std::string here = "<location>world_1_location_1</location>";
    EXPECT_TRUE(leadsHome("placeDecor", ten + "<item>plant_1_1</item>"));
    // The total of 1000, like level 50 below, is set high so that the task still has something to
    // lead to.
    EXPECT_TRUE(leadsHome("reachLocationPower", here + "<progressTotal>1000</progressTotal>"));
    EXPECT_TRUE(leadsHome("chooseInterior", here + "<place>lights</place>"));
    EXPECT_TRUE(leadsHome("hiddenObject", here + "<object>#rune</object>"));
    EXPECT_TRUE(leadsHome("reachLevel", "<level>50</level>"));
    // These two can be done at a friend's, so their helpers must leave the player there.
    EXPECT_FALSE(leadsHome("hiddenObject", here + "<object>#rune</object><owner>friend</owner>"));
    EXPECT_FALSE(leadsHome("makeGift", ten));
}

TEST_F(PlayerWithTask, OwningAnItemIsNotHavingItInUse) {
    // The pattern covers items_stardust, so the 0 below comes from the item being merely owned and
    // not from a name that fails to match.
    begin("makeInventoryItemUsed", "<item>items_*</item>");
    give("items_stardust", 1);
    EXPECT_EQ(task->progress(), 0);
}

}  // namespace
}  // namespace model::questTasks
