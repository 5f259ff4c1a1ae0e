#include <algorithm>

#include "board/level_test.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameStatistic/player_rank.h"
#include "level/model/gameWindows/game_enter_window_state.h"
#include "level/model/gameWindows/game_windows.h"
#include "match3/steps/game_steps_counter.h"
#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/profile.h"
#include "screens/view/application/application_view.h"

namespace model::gameWindows {
namespace {

using profile::Currency;

class LevelWindowsTest : public view::games::LevelTest {
protected:
    void SetUp() override { player.waitForHome(); }

    const Ref<gameLevels::ILevelsSequence>& sequence() {
        return get<gameLevels::IGameLevels>().mainSequence();
    }
    Ref<inventory::InventoryItemAsset> asset(const std::string& name) {
        return get<inventory::InventoryItemAssetsList>().getInventoryAsset(name);
    }
    int amountOf(const std::string& name) { return asset(name)->itemInstance()->amount(); }
    void give(const std::string& name) { asset(name)->itemInstance()->give(1, cause); }
    bool marked(const std::string& name) {
        return get<IGameEnterWindowState>().isActive(*asset(name));
    }
    profile::ICoins& purse(Currency* currency) { return *get<profile::IProfile>().coins(currency); }

    bool shows(const std::string& name) {
        return scenario.display().stage().findByName(name) != nullptr;
    }
    void tap(const std::string& name, double thenWait = 0.6) {
        scenario.tap(scenario.placeOf(name));
        wait(thenWait);
    }
    void openStartWindow(int level) {
        sequence()->updateIndex(level);
        // Somebody may have something to say about the new level.
        wait(1);
        player.waitForHome();
        wait(1);
        tap("#game_button", 1.5);
    }

    const Ref<journal::IEventContext> cause = make<journal::IEventContext>("test");
};

TEST_F(LevelWindowsTest, MarksOutliveTheWindowAndTheGameButNotTheStartOfALevel) {
    give("powerup_bomb");
    give("powerup_blender");
    openStartWindow(25);
    tap("#slot_powerup_bomb");
    tap("#slot_powerup_blender");
    tap("#button_close");
    startOnDevice(scenario, "first");
    player.waitForHome();
    asset("powerup_blender")->itemInstance()->take(1, cause);

    openStartWindow(25);
    tap("#button_confirm", 0);
    player.waitForLevel();
    const auto& taken = get<notify::IGameScreenRequest>().activePowerups;
    ASSERT_EQ(taken.size(), 1u) << "a marked one that he no longer has stays behind";
    EXPECT_EQ(taken[0]->type(), match3::BonusType::BOMB);
    EXPECT_EQ(amountOf("powerup_bomb"), 0);
    EXPECT_FALSE(marked("powerup_bomb") || marked("powerup_blender"));
}

TEST_F(LevelWindowsTest, WhoHasWonAllLevelsIsToldSoInsteadOfSeeingAWindowForNone) {
    openStartWindow(sequence()->maxLevelIndex() + 1);
    EXPECT_TRUE(shows("#bubble"));
    EXPECT_FALSE(get<IGameEnterWindow>().display(sequence()));
    EXPECT_FALSE(get<view::IApplicationView>().windowsQueue().topWindow());
}

TEST_F(LevelWindowsTest, AnAlertComesToThoseWhoStruggleAndLetsThoseAloneWhoIgnoreIt) {
    const struct {
        int level, entries;
        bool alert;
        const char* why;
    } visits[] = {
        {29, 9, false, "too early"}, {30, 3, false, "not tried often enough"},
        {30, 4, true, ""},           {31, 9, false, "he has passed the last one over"},
        {32, 4, true, ""},
    };
    for (const auto& [level, entries, alert, why] : visits) {
        get<gameStatistic::IGameLevelStatisticsStorage>()
            .of(*sequence()->levelFromIndex(level))
            ->enter_attempts = entries;
        openStartWindow(level);
        EXPECT_EQ(shows("#popupMessage"), alert) << level << ": " << why;
        tap("#button_close");
    }
}

TEST_F(LevelWindowsTest, WhoHasAllBoostersFindsOneMarkedUntilHeCloses) {
    // The third is still locked.
    const std::vector<std::string> all = {"powerup_bomb", "powerup_blender"};
    const auto marks = [&] {
        return std::ranges::count_if(all, [this](const std::string& each) { return marked(each); });
    };
    for (const std::string& each : all) {
        give(each);
        get<IGameEnterWindowState>().setAsActive(*asset(each));
    }
    get<gameStatistic::IGameLevelStatisticsStorage>()
        .of(*sequence()->levelFromIndex(30))
        ->enter_attempts = 4;
    openStartWindow(30);
    EXPECT_EQ(marks(), 1);
    tap("#button_close");
    EXPECT_EQ(marks(), 0);
}

TEST_F(LevelWindowsTest, AFilmBeginsTheLevelWithItsBoosterBesideTheMarkedOnes) {
    struct Film final : offers::IOfferItem, ObservableObject {
        bool enabled() const override { return true; }
        Ref<text::ITextItem> title() const override { return nullptr; }
        Ref<text::ITextItem> description() const override { return nullptr; }
        Ref<displayImage::IImage> image() const override { return nullptr; }
        offers::OfferState* state() const override { return offers::OfferState::SIMPLE; }
        Ref<price::IPrice> price() const override { return nullptr; }
        Ref<IAsyncResult> apply() override { return over; }
        bool waitForApply() const override { return false; }
        const Ref<PromiseResult> over = make<PromiseResult>();
    };
    const auto film = make<Film>();
    const Ref<IListView> films =
        get<offers::IOffers>().getOffer(data::Offers::powerup_ad)->itemsView();
    cast<ViewedArrayList>(films)->addItem(film);
    give("powerup_bomb");
    openStartWindow(25);
    tap("#slot_powerup_bomb");
    tap("#adButton", 2);
    EXPECT_FALSE(shows("#powerups_container"));
    EXPECT_FALSE(player.status().inGame()->triggerValue());

    give("powerup_blender");
    film->over->complete(asset("powerup_blender"));
    player.waitForLevel();
    EXPECT_EQ(get<notify::IGameScreenRequest>().activePowerups.size(), 2u);
    EXPECT_EQ(amountOf("powerup_bomb") + amountOf("powerup_blender"), 0);
}

TEST_F(LevelWindowsTest, MovesCostMoreEachTimeUnlessTheGreaterOfferIsLocked) {
    const struct {
        int playerLevel;
        std::vector<int> prices;
    } cases[] = {{5, {10, 10}}, {10, {10, 15, 15}}, {30, {10, 15, 20, 25, 25}}};
    purse(Currency::SPECIAL).give(500, cause);
    for (const auto& [playerLevel, prices] : cases) {
        sequence()->updateIndex(playerLevel);
        open("^? ^? ^? ^? ^?\n ? ? ? ? ?\n ? ? ? ? ?\n ? ? ? ? ?", {{.id = "item1", .count = 999}});
        match3::GameStepsCounter& steps = player.level().stepsCounter();
        for (const int price : prices) {
            const int before = purse(Currency::SPECIAL).amount();
            steps.spendSteps(steps.stepsLeft());
            wait(0.6);
            tap("#button_confirm_steps");
            player.waitForBoard();
            EXPECT_EQ(before - purse(Currency::SPECIAL).amount(), price) << playerLevel;
            EXPECT_EQ(steps.stepsLeft(), 5);
            player.expectBoard();
        }
    }
    for (const char* each : {"powerup_bomb", "powerup_blender", "powerup_bombblender"}) {
        EXPECT_EQ(amountOf(each), 0) << each << " was for the board, not for the pocket";
    }
}

TEST_F(LevelWindowsTest, TheQuestionForABoosterIsLeftAloneAndClosesWithItsLevel) {
    sequence()->updateIndex(28);
    open("^? ^? ^? ^? ^?\n ? ? ? ? ?\n ? ? ? ? ?\n ? ? ? ? ?", {{.id = "item1", .count = 999}});
    tap("#button_add");
    match3::GameStepsCounter& steps = player.level().stepsCounter();
    steps.spendSteps(steps.stepsLeft());
    wait(2);
    EXPECT_FALSE(shows("#button_confirm_steps"));
    tap("#button_close");
    EXPECT_TRUE(shows("#button_confirm_steps"));

    open("^? ^? ^? ^? ^?\n ? ? ? ? ?\n ? ? ? ? ?\n ? ? ? ? ?", {{.id = "item1", .count = 999}});
    tap("#button_add");
    EXPECT_TRUE(shows("#button_confirm_special"));
    player.status().leaveGame();
    wait(1);
    EXPECT_FALSE(shows("#button_confirm_special"));
}

TEST_F(LevelWindowsTest, TheBoosterThatComesWithMovesLiesOnTheBoard) {
    purse(Currency::SPECIAL).give(500, cause);
    sequence()->updateIndex(10);
    give("powerup_bomb");
    open("^? ^? ^? ^? ^?\n ? ? ? ? ?\n ? ? ? ? ?\n ? ? ? ? ?", {{.id = "item1", .count = 999}});
    match3::GameStepsCounter& steps = player.level().stepsCounter();
    for (const int powerups : {0, 2}) {
        steps.spendSteps(steps.stepsLeft());
        wait(0.6);
        tap("#button_confirm_steps");
        player.waitForBoard();
        EXPECT_EQ(std::ranges::count_if(
                      player.level().field().gameCells(),
                      [](auto& each) { return each.getDestroyer() || each.getDestroyer(false); }),
                  powerups);
    }
    EXPECT_EQ(amountOf("powerup_bomb"), 1) << "his own stays in his pocket";
}

TEST_F(LevelWindowsTest, TheRewardCountsWhenItLandsAndNothingClosesItEarlier) {
    open("^1 ^2 ^1 ^1\n 3 4 5 6");
    profile::ICoins &nuts = purse(Currency::COMMON), &crystals = purse(Currency::SPECIAL);
    const auto window = get<IRewardWindow>().display(45, 7, 5);
    bool closed = false;
    window->result()->handle(nullptr, [&](const Value&, const Value&) { closed = true; });
    wait(1);
    window->release();
    wait(1);
    EXPECT_FALSE(closed);
    EXPECT_EQ(nuts.displayAmount(), nuts.amount() - 52);
    EXPECT_EQ(crystals.displayAmount(), crystals.amount() - 5);

    scenario.tap({300, 700});
    scenario.tap({300, 700});
    player.waitUntil("the window", [&] { return closed; });
    EXPECT_EQ(nuts.displayAmount(), nuts.amount());
    EXPECT_EQ(crystals.displayAmount(), crystals.amount());
}

}  // namespace
}  // namespace model::gameWindows
