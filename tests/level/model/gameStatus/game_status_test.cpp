#include "board/model/gameStatus/game_status.h"

#include "board/level_test.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameStatistic/current_game_statistic.h"
#include "level/model/gameStatistic/journal_statistics.h"
#include "level/model/gameWindows/game_windows.h"
#include "match3/steps/game_steps_counter.h"
#include "optimized.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/profile.h"
#include "road.h"
#include "screens/model/diary/dialog.h"
#include "screens/view/application/application_view.h"

namespace model::gameStatus {
namespace {

using namespace match3;
using namespace gameWindows;

class RoadTest : public view::games::LevelTest {
protected:
    gameLevels::ILevelsSequence& sequence() {
        return *get<gameLevels::IGameLevels>().mainSequence();
    }
    int current() { return sequence().currentIndex().value(); }
    int lives() { return sequence().resource()->amount().value(); }
    profile::ICoins& coins() { return *get<profile::IProfile>().coins(profile::Currency::COMMON); }
    Ref<dataStorage::UserGameLevelsRecord> rowOf(int index) {
        return get<gameStatistic::IGameLevelStatisticsStorage>().of(
            *sequence().levelFromIndex(index));
    }

    /// The move brings three of item1.
    void openWithGoal(int count, int moves, const std::string& lastRow = "4 4 6 4") {
        open("^1 ^2 ^1 ^1\n 3 4 5 6\n " + lastRow, {{.id = "item1", .count = count}}, moves);
    }
    void move() { player.swap({0, 0}, {0, 1}); }
};

/// With windows that only write down what they are asked.
class GameStatusTest : public RoadTest {
protected:
    struct Windows final : INoMoreStepsWindow, IGameFaultWindow, IRewardWindow, IGameEnterWindow {
        struct Closed final : view::IOfferHandle {
            Ref<IAsyncResult> result() const override {
                const auto over = make<PromiseResult>();
                over->complete();
                return over;
            }
            void release() override {}
        };

        Ref<IAsyncResult> requestMoreSteps(GameTasksList&, GameStepsCounter&,
                                           GamePowerupsManager&) override {
            told += "moves?;";
            return answer = make<PromiseResult>();
        }
        Ref<view::IOfferHandle> display(bool lifeLost) override {
            return tell(lifeLost ? "life lost" : "nothing lost");
        }
        Ref<view::IOfferHandle> display(int left, int right, int) override {
            shownCoins = left + right;
            return tell("reward");
        }
        Ref<view::IOfferHandle> display(const Ref<gameLevels::ILevelsSequence>&, bool autoEnter,
                                        bool gotoHome) override {
            return tell(autoEnter && gotoHome ? "again?" : "start");
        }
        Ref<view::IOfferHandle> tell(const std::string& what) {
            if (fails) throw Error("no window");
            told += what + ";";
            return make<Closed>();
        }

        std::string told;
        int shownCoins = 0;
        bool fails = false;
        Ref<PromiseResult> answer;
    };

    void SetUp() override {
        player.waitForProfile();
        replace<INoMoreStepsWindow, IGameFaultWindow, IRewardWindow, IGameEnterWindow>();
    }
    template <class... Services>
    void replace() {
        Injector& injector = player.injector();
        ((injector.unmap<Services>(), injector.map<Services>().toValue(windows)), ...);
    }
    void hearResult() {
        player.status().result()->handle(nullptr, [this](const Value& error, const Value& result) {
            windows->told +=
                format("%s at %s;", (error.isNone() ? result : error).toText(), current());
        });
    }
    /// Starts afresh from a level that waits for its start window.
    void goHome() {
        sequence().navigateToRootScreen();
        player.waitForHome();
    }
    std::string told() { return std::exchange(windows->told, {}); }

    const Ref<Windows> windows = make<Windows>();
};

TEST_F(GameStatusTest, TheLastMoveMayWinAndIsPaidAtOnce) {
    auto& journal = get<gameStatistic::IJournalStatistics>();
    openWithGoal(3, 1);
    const int before = coins().amount();
    int announced = 0;
    get<profile::NtfGameWinned>().add(nullptr, [&] { ++announced; });
    hearResult();
    move();
    wait(0.3);
    EXPECT_EQ(told(), "Success at 1;");
    EXPECT_EQ(current(), 2) << "before the player has seen any of it";
    const int won = coins().amount() - before;
    EXPECT_GT(won, 0);
    EXPECT_FALSE(scenario.find("#leave_button").visible());
    player.status().leaveGame();

    player.waitForBoard();
    EXPECT_TRUE(player.board().userInteractionSuspended());
    EXPECT_EQ(coins().displayAmount(), before);
    player.waitForHome();
    EXPECT_EQ(told(), "reward;");
    EXPECT_EQ(windows->shownCoins, won);
    EXPECT_EQ(coins().displayAmount(), before + won);
    EXPECT_EQ(lives(), 5);
    EXPECT_EQ(rowOf(1)->completed, 1);
    EXPECT_EQ(announced, 1);
    EXPECT_EQ(std::pair(journal.totalTimesWin(), journal.totalTimesLose()), std::pair(1, 0));
}

TEST_F(GameStatusTest, PowerupsThatWereLeftArePaidBeforeTheyAreShown) {
    openWithGoal(3, 3, "4 .+bomb1 6 .+blender");
    const int before = coins().amount();
    move();
    wait(0.3);
    const int paidAtOnce = coins().amount() - before;
    player.waitForHome();
    EXPECT_GT(windows->shownCoins, paidAtOnce);
    EXPECT_EQ(coins().amount() - before, windows->shownCoins);
}

TEST_F(GameStatusTest, MovesAreOfferedEachTimeTheyRunOut) {
    open("^1 ^2 ^1 ^1 ^?\n ? ? ? ? ?\n ? ? ? ? ?\n ? ? ? ? ?", {{.id = "item1", .count = 500}}, 1);
    hearResult();
    player.playMove();
    wait(0.3);
    EXPECT_EQ(told(), "") << "not before the move has played";
    const auto waitForQuestion = [this] {
        player.waitUntil("the question", [this] { return told() == "moves?;"; });
    };
    waitForQuestion();
    EXPECT_TRUE(player.board().userInteractionSuspended());
    player.level().stepsCounter().addSteps(1, true);
    windows->answer->complete(true);
    player.waitForBoard();
    EXPECT_EQ(lives(), 5);

    player.playMove();
    waitForQuestion();
    windows->answer->error("close");
    wait(2);
    EXPECT_EQ(told(), "No more steps at 1;life lost;again?;");
    EXPECT_EQ(lives(), 4);
    EXPECT_EQ(rowOf(1)->enter_attempts1, 1);
}

TEST_F(GameStatusTest, GivingUpCostsALifeOnlyAfterTheFirstMove) {
    openWithGoal(50, 9);
    player.status().replayGame();
    wait(1);
    EXPECT_EQ(told(), "nothing lost;again?;");
    EXPECT_EQ(lives(), 5);
    EXPECT_EQ(rowOf(1)->enter_attempts1, 0);
    goHome();

    openWithGoal(50, 9);
    hearResult();
    move();
    wait(0.3);
    EXPECT_EQ(lives(), 5) << "only reserved";
    player.status().leaveGame();
    player.waitForHome();
    EXPECT_EQ(told(), "Leave game at 1;life lost;");
    EXPECT_EQ(lives(), 4);
    hearResult();
    EXPECT_NE(told().find("Game not started"), std::string::npos);
}

TEST_F(GameStatusTest, ABoardWithoutAMoveIsLost) {
    open("1 2 3 4");
    hearResult();
    player.waitUntil("the end", [this] { return windows->told.ends_with("again?;"); });
    EXPECT_EQ(told(), "No more variants at 1;nothing lost;again?;");
}

TEST_F(GameStatusTest, AWindowThatFailsKeepsNobodyInTheLevel) {
    windows->fails = true;
    for (const bool wins : {false, true}) {
        openWithGoal(3, 1);
        if (!wins) {
            // The dialog that apologises for the error would end the game.
            player.injector().unmap<model::diary::IDialogs>();
        }
        wins ? move() : player.status().replayGame();
        wait(15);
        EXPECT_ANY_THROW(scenario.rethrowUncaught());
        EXPECT_EQ(get<view::IActiveScreen>().screenName(), "home");
    }
    EXPECT_EQ(current(), 2);
}

TEST_F(GameStatusTest, ALevelOutOfTurnLeavesTheProgressAlone) {
    sequence().updateIndex(7);
    openWithGoal(3, 1);
    move();
    player.waitForHome();
    EXPECT_EQ(current(), 7);
}

TEST_F(GameStatusTest, ATripBeginsAgainWhenItsLastTryIsLost) {
    const auto trip = makeSideSequence(player.injector(), 3, 1);
    player.open(trip, 3);
    EXPECT_NE(get<gameStatistic::ICurrentGameStatistic>().pattern(), 0);
    player.playMove();
    player.waitForBoard();
    player.status().replayGame();
    player.waitForHome();
    EXPECT_EQ(told(), "life lost;");
    EXPECT_EQ(trip->currentIndex().value(), 1);
    EXPECT_EQ(lives(), 5);
}

// ---- Killed on the way, through the real windows.

TEST_F(RoadTest, AWinOutlivesAKillAndIsPaidOnce) {
    // As the move lands, under the winner line, in the fireworks, at the reward, at home.
    const std::vector<double> moments = {0.3, 2, 6.5, 15, -1};
    int wins = 0;
    for (const double after : optimized ? moments : std::vector{moments[0]}) {
        SCOPED_TRACE(after);
        openWithGoal(3, 5, "4 .+bomb1 6 4");
        sequence().updateIndex(1);
        const int before = coins().amount();
        move();
        after < 0 ? player.waitForHome() : wait(after);
        const int paid = coins().amount();
        ASSERT_GT(paid, before);

        killGame(scenario);
        player.waitForProfile();
        EXPECT_EQ(coins().amount(), paid);
        EXPECT_EQ(current(), 2);
        EXPECT_EQ(lives(), 5);
        EXPECT_EQ(rowOf(1)->completed, ++wins);
    }
}

TEST_F(RoadTest, AKilledLevelCostsOneLifeOnceItIsBegun) {
    const auto livesAfterKill = [this] {
        killGame(scenario);
        player.waitForProfile();
        return lives();
    };
    openWithGoal(50, 1);
    EXPECT_EQ(livesAfterKill(), 5) << "untouched";

    openWithGoal(50, 9);
    move();
    wait(0.3);
    EXPECT_EQ(livesAfterKill(), 4) << "begun";
    EXPECT_EQ(livesAfterKill(), 4) << "and killed again at once";

    openWithGoal(50, 1);
    move();
    player.waitForBoard();
    EXPECT_EQ(livesAfterKill(), 3) << "out of moves";

    openWithGoal(50, 9);
    move();
    wait(0.3);
    player.status().leaveGame();
    EXPECT_EQ(livesAfterKill(), 2) << "in the very turn of the loss";
    EXPECT_EQ(current(), 1);
}

}  // namespace
}  // namespace model::gameStatus
