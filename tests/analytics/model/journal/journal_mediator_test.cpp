/*
 * Checks which changes of the player's state and of a game a journal mediator reports, and with
 * which figures. `Listener` overrides the hooks and turns each call into a short piece of text,
 * "name number; ". The tests change coins, items, level or lives, or play a small board, and
 * compare the text gathered since they last asked.
 */
#include "analytics/model/journal/journal_mediator.h"

#include "board/level_test.h"
#include "player/model/inventory/inventory.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/profile.h"
#include "utils/text/format.h"

namespace model::journal {
namespace {

/// Writes down what it hears.
class Listener final : public JournalMediator {
public:
    explicit Listener(Inject in) : JournalMediator(in) {}

    // Asking also empties the text, so each expectation covers only what came after the previous
    // one. A bare call throws away what isn't of interest.
    std::string heard() { return std::exchange(heard_, {}); }

protected:
    void onCoinsChanged(const CoinsChange& coins) override { tell("coins", coins.last); }
    void onCoinsIncrease(const CoinsChange& coins) override { tell("+", coins.change); }
    void onCoinsSpend(const CoinsChange& coins) override { tell("-", coins.change); }
    void onItemChanged(const inventory::IInventoryItemChangedResult& change) override {
        tell(change.inventoryItem()->asset()->name(), change.changed());
    }
    // Packs both values into one number: from level 1 to 2 gives 1 * 100 + 2 = 102.
    void onLevelup(int last, int current) override { tell("level", last * 100 + current); }
    void onHealthChanged(int last, int current) override { tell("lives", last * 100 + current); }
    void onUnlimitedHealthChanged(bool unlimited) override { tell("unlimited", unlimited); }
    void onGameEntered(const EnteredGame& game) override {
        tell("entered", game.timesPlayedBefore);
    }
    void onGameCompleted(const CompletedGame& game) override {
        tell(game.result->name(), game.movesLeft);
        tell("gained", game.coinsGained > 0);
        tell("progress", int(100 * game.progress));
    }

private:
    void tell(const std::string& what, int number) { heard_ += format("%s %d; ", what, number); }
    std::string heard_;
};

class JournalMediatorTest : public view::games::LevelTest {
protected:
    void SetUp() override {
        player.waitForProfile();
        listener = player.injector().create<Listener>();
    }
    Ref<Listener> listener;
};

TEST_F(JournalMediatorTest, TellsChangesWithTheirFigures) {
    EXPECT_EQ(listener->heard(), "unlimited 0; ") << "once in the life of the device";
    const auto why = make<IEventContext>("test");
    auto& nuts = *get<profile::IProfile>().coins(profile::Currency::COMMON);
    nuts.setAmount(100, why);
    // Drops what the first `setAmount` caused, as it depends on the amount the player started
    // with.
    listener->heard();
    nuts.give(50, why);
    nuts.take(30, why);
    // The amount is already 100 + 50 - 30 = 120, so this changes nothing and must not be reported.
    // "coins" shows the amount before each change, hence 100 and 150, and a spending comes with
    // its sign, hence "- -30".
    nuts.setAmount(120, why);
    EXPECT_EQ(listener->heard(), "coins 100; + 50; coins 150; - -30; ");

    const auto hammer = get<inventory::IInventory>().getItem(
        *get<inventory::InventoryItemAssetsList>().getAsset("powerup_hammer"));
    hammer->give(5, why);
    hammer->take(3, why);
    EXPECT_EQ(listener->heard(), "powerup_hammer 5; powerup_hammer -3; ");

    auto& level = *player.injector().get<profile::IProfilePropertyScale>("level");
    const int before = int(level.value());
    // Half a level is progress, not a level-up. Only reaching the next whole number is told.
    level.setValue(before + 0.5);
    EXPECT_EQ(listener->heard(), "");
    level.setValue(before + 1);
    EXPECT_EQ(listener->heard(), format("level %d; ", before * 100 + before + 1));

    const Ref<ISuspended> free = get<profile::IStatGameEnterPrice>().addAbsolute(-1);
    EXPECT_EQ(listener->heard(), "unlimited 1; ");
    // A second listener stands for the next run: it must know that the unlimited state was already
    // told and keep silent until that ends.
    listener = player.injector().create<Listener>();
    EXPECT_EQ(listener->heard(), "") << "it is so since the last run";
    free->release();
    EXPECT_EQ(listener->heard(), "unlimited 0; ");
}

TEST_F(JournalMediatorTest, TellsHowALevelWent) {
    listener->heard();
    // The same swap on the same board, with a single move, collects 3 pieces. A goal of 3 is met,
    // while a goal of 6 stands at 3 / 6, so 50 percent, and the game is left by hand.
    for (const int goal : {3, 6}) {
        open("^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4", {{.id = "item1", .count = goal}}, 1);
        EXPECT_TRUE(listener->heard().starts_with("entered ")) << goal;
        player.swap({0, 0}, {0, 1});
        if (goal == 6) {
            wait(0.5);
            player.status().leaveGame();
        }
        wait(0.5);
        const std::string heard = listener->heard();
        const char* expected = goal == 3 ? "Success 0; gained 1; progress 100; "
                                         : "Leave game 0; gained 0; progress 50; ";
        EXPECT_NE(heard.find(expected), heard.npos) << heard;
        player.waitForHome();
    }
}

}  // namespace
}  // namespace model::journal
