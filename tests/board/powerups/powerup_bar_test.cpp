/*
 * Checks the hammer and super hammer tabs by touching them in a running level and comparing what
 * they show, what is armed, what sounds and what the inventory holds. A test opens a board at a
 * chosen player level with two of each bonus, arms a tab, taps a cell and then measures the
 * flight, blow and lock in ticks of virtual time. The game is shared by all steps of a test, so
 * amounts, sounds and the armed bonus carry over from one step to the next.
 */
#include "board/animations/motion_test.h"
#include "board/model/gameStatus/game_status.h"
#include "board/powerups/powerup_view.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/random_levels.h"
#include "match3/steps/game_steps_counter.h"
#include "player/model/inventory/inventory.h"
#include "player/model/profile/property_scale.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/journal/event_context.h"
#include "ui/game_powerup_item.h"

namespace view::games {
namespace {

using model::inventory::Inventory;
using model::inventory::InventoryCategory;

class PowerupBarTest : public MotionTest {
protected:
    /// For a player on that level who has two of each.
    void openAt(int level, const std::string& thing = "3", std::vector<GameTaskAsset> goals = {},
                int moves = 25) {
        // Without a field yet, a plain board is opened first, so that level and amounts are set in
        // a running game and the board opened below starts with them.
        if (!player.injector().has<GameFieldMediator>()) open(boardWith("3"));
        player.injector().get<model::profile::IProfilePropertyScale>("level")->setValue(level);
        for (const auto& each : get<Inventory>().listByCategory(InventoryCategory::GAME_BONUS)) {
            // Emptying before giving makes the amount exactly 2, whatever an earlier case has
            // spent or added.
            each->take(each->amount(), gift);
            each->give(2, gift);
        }
        // A limit other than 25 goes to LevelTest::open, which takes the moves as its third
        // argument.
        if (moves == 25) return open(boardWith(thing), std::move(goals));
        LevelTest::open(boardWith(thing), std::move(goals), moves);
    }

    const Ref<model::journal::IEventContext> gift = make<model::journal::IEventContext>("gift");

    PowerupView& hammer() { return dynamic_cast<PowerupView&>(scenario.find("powerup_hammer")); }
    PowerupView& superHammer() {
        return dynamic_cast<PowerupView&>(scenario.find("powerup_super_hammer"));
    }
    void tap(PowerupView& tab) { scenario.tap(tab.bounds(tab.stage()).centre()); }
    IGameBonus* armed() { return get<IActivePowerupSelector>().activeBonus(); }

    /// What can be seen of a tab: "icon 2".
    static std::string look(const PowerupView& tab) {
        // Each visible part is added with a blank before it, and the first blank is cut off at the
        // end: " icon 2" becomes "icon 2". The empty case is kept apart because substr(1) throws
        // on an empty string.
        const ui::game_powerup_item& clip = tab.clip();
        const Container& icon = *clip.powerup_icon_container();
        std::string seen;
        if (clip.lockIcon()->visible()) seen += " lock";
        if (icon.visible() && icon.childAt(0)->visible()) seen += " icon";
        if (clip.movie_clip_container()->numChildren() > 0) seen += " film";
        if (clip.amount_group()->visible()) seen += " " + clip.amount()->text();
        if (clip.using_icon()->visible()) seen += " used";
        if (clip.button_add()->visible()) seen += " plus";
        return seen.empty() ? seen : seen.substr(1);
    }
    // Counts stored records rather than amounts, which tells an item with a zero amount from one
    // whose record is gone.
    size_t rows() {
        return get<model::dataStorage::IDataStorage>()
            .proxy()
            .list<model::dataStorage::UserInventoryRecord>()
            .items()
            .size();
    }
};

TEST_F(PowerupBarTest, TabsAreChosenOneAtATimeAndNeverWhileLocked) {
    openAt(16);
    EXPECT_LT(hammer().y(), superHammer().y());
    EXPECT_EQ(look(hammer()), "icon 2");
    EXPECT_EQ(look(superHammer()), "lock");
    EXPECT_FALSE(armed());

    tap(hammer());
    EXPECT_EQ(heard(), "activate:hammer post_activate:hammer");
    tap(superHammer());
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(look(hammer()), "film used");
    EXPECT_EQ(armed(), &hammer().powerup());
    // For 120 ticks, two seconds, the figure may stray at most 12.1 from (110, 45) on either axis.
    for (int i = 0; i < 120; ++i, tick()) {
        const DisplayObject& figure = *film("ui_anim_hammer_");
        EXPECT_LT(std::max(std::abs(figure.x() - 110), std::abs(figure.y() - 45)), 12.1);
    }

    // The new level unlocks the tab on the open board, without opening it again.
    player.injector().get<model::profile::IProfilePropertyScale>("level")->setValue(20);
    EXPECT_EQ(look(superHammer()), "icon 2");
    // Arming one tab disarms the other, which stays locked and untouchable for about 12 ticks, 0.2
    // seconds, until its icon is back.
    superHammer().setSelected(true);
    EXPECT_EQ(armed(), &superHammer().powerup());
    EXPECT_TRUE(hammer().isLocked() && !hammer().touchable());
    EXPECT_NEAR(ticksUntil([&] { return look(hammer()) == "icon 2"; }), 12, 1);

    tap(superHammer());
    EXPECT_FALSE(armed());
    EXPECT_EQ(look(superHammer()), "icon 2");

    // The handle is kept and not released, so the tab is still locked when it is tapped.
    const Ref<ISuspended> lesson = hammer().lockByTutorial();
    tap(hammer());
    EXPECT_FALSE(armed());
}

TEST_F(PowerupBarTest, AHammerFliesBeforeItsCellBurstsAndCostsNoMove) {
    openAt(20, ".+snail");
    tap(hammer());
    // Drops the sounds of arming, so that the check after the blow starts hears the flight alone.
    heard();
    player.tap({1, 1});
    EXPECT_TRUE(armed() && player.free()) << "it can do nothing to a snail";
    EXPECT_FALSE(player.board().selectedCell());

    // Measured before the tap, while the figure still rests at its tab.
    const double way =
        (film("ui_anim_hammer_")->localToGlobal({110, 45}) - player.placeOf({0, 3})).length();
    player.tap({0, 3});
    EXPECT_EQ(heard(), "fly:hammer");
    EXPECT_FALSE(armed());
    // The amount falls when the hammer takes off, not when it lands.
    EXPECT_EQ(hammer().powerup().amount(), 1);
    std::string blow;
    // The flight takes 0.15 seconds for each 148 units, at 60 ticks a second: 740 units would take
    // 0.75 seconds, or 45 ticks. The sounds are stored inside the condition because heard() hands
    // them over just once.
    EXPECT_NEAR(ticksUntil([&] { return !(blow = heard()).empty(); }), way / 148 * 0.15 * 60, 1);
    EXPECT_EQ(blow, "destroy:hammer destroy:item4");
    EXPECT_NEAR(ticksUntil([&] { return !hammer().isLocked(); }), 1.8 * 60, 1);
    EXPECT_EQ(look(hammer()), "icon 1");
    EXPECT_FALSE(player.board().selectedCell());
    EXPECT_EQ(get<IGameStepsCounter>().stepsLeft(), 25);
    expectRest();
}

TEST_F(PowerupBarTest, TheLastSuperHammerIsGoneForGood) {
    openAt(20);
    // Counted before anything is spent. The take() below leaves one super hammer, so the blow uses
    // the last.
    const size_t rowsBefore = rows();
    superHammer().powerup().take();
    tap(superHammer());
    const Ref<DisplayObject> figure = film("ui_anim_super_hammer_");
    player.tap({2, 2});
    double largest = 0;
    // The condition also samples the scale on each tick, so the peak of the flight is known once
    // the thunderbolt appears.
    ticksUntil([&] {
        largest = std::max(largest, figure->scale());
        return film("game_m3anim_line_thunderbolt_");
    });
    EXPECT_NEAR(largest, 1.75, 0.03);
    expectRest();
    EXPECT_EQ(look(superHammer()), "icon plus");
    tap(superHammer());
    EXPECT_FALSE(armed());
    EXPECT_THROW(superHammer().powerup().take(), Error);
    // Spending the last one deletes its record instead of keeping it with a zero amount.
    EXPECT_EQ(rows(), rowsBefore - 1);
}

TEST_F(PowerupBarTest, TheHammerIsPointedOutWhenOneBlowWouldWin) {
    const GameTaskAsset stone{GameTaskType::CLEAR_CELLS, "stone"};
    const GameTaskAsset apple{GameTaskType::COLLECT_ITEMS, "item1", 1};
    // Each later case changes one thing in the first, so a failure points at one condition for the
    // hint. The armed case has to stay last: the tap after the loop strikes with the hammer it
    // leaves chosen.
    const struct {
        const char* what;
        int level, moves;
        std::vector<GameTaskAsset> goals;
        bool chosen, hint;
    } cases[] = {
        {"the last moves", 20, 3, {stone}, false, true},
        {"moves enough", 20, 4, {stone}, false, false},
        {"two goals", 20, 3, {stone, apple}, false, false},
        {"locked", 15, 3, {stone}, false, false},
        {"armed already", 20, 3, {stone}, true, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        openAt(each.level, ".+stone1", each.goals, each.moves);
        wait(1.1);
        if (each.chosen) tap(hammer());
        // Read after the tab may have been tapped, so the armed case is compared with its armed
        // look.
        const std::string before = look(hammer());
        // Suspending and releasing at once hands control back to the player, which is when the
        // hint is decided.
        player.board().suspendUserInteraction(nullptr)->release();
        // The hint plays the film in place of the icon but keeps the amount, since nothing is
        // armed. It is over 1.05 seconds later.
        EXPECT_EQ(look(hammer()), each.hint ? "film 2" : before);
        EXPECT_EQ(armed() != nullptr, each.chosen);
        wait(1.05);
        EXPECT_EQ(look(hammer()), before);
    }

    // The hammer wins the level, and the bar closes.
    player.tap({1, 1});
    ticksUntil([&] { return player.status().isGameCompleted()->triggerValue(); });
    EXPECT_FALSE(hammer().parent()->touchable());
    player.waitForHome();
}

TEST_F(PowerupBarTest, HammersStrikeBoardsOfAllKinds) {
    openAt(20);
    Random random(7);
    int blows = 0;
    for (int board = 0; board < 12; ++board) {
        SCOPED_TRACE(board);
        player.open(test::mixedLevel(random));
        for (int i = 0; i < 4 && player.free(); ++i) {
            PowerupView& tab = i % 2 == 0 ? hammer() : superHammer();
            // One is added before each try, so the tabs never run out during the 48 possible
            // blows.
            dynamic_cast<model::inventory::IInventoryItem&>(tab.powerup()).give(1, gift);
            tab.setSelected(true);
            const GameField& field = player.level().field();
            // Values in braces are evaluated from left to right, so the row is drawn before the
            // column and the fixed seed repeats the same taps.
            player.tap({random.below(field.rowCount()), random.below(field.columnCount())});
            // A blow disarms the tab at once, while a cell that refuses it leaves it armed and is
            // not counted.
            blows += !armed();
            tab.setSelected(false);
            expectRest();
        }
    }
    EXPECT_GT(blows, 24);
}

TEST_F(PowerupBarTest, ALevelCanBeLeftWhileAHammerIsOnItsWay) {
    openAt(20);
    for (const double seconds : {0.2, 1.0}) {
        // The weak pointer turns null when the view is destroyed, which proves that nothing in
        // flight keeps the old bar alive.
        const Weak<PowerupView> tab = &superHammer();
        tap(superHammer());
        player.tap({2, 2});
        wait(seconds);
        open(boardWith("3"));
        EXPECT_FALSE(tab);
        EXPECT_FALSE(armed());
        expectRest();
    }
    // Only openAt refills the amounts, so the two rounds have spent both super hammers.
    EXPECT_EQ(look(superHammer()), "icon plus");
}

}  // namespace
}  // namespace view::games
