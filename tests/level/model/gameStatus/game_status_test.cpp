#include "board/model/gameStatus/game_status.h"

#include "board/level_test.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameStatistic/player_rank.h"
#include "player/model/profile/level_guards.h"
#include "screens/view/application/notify.h"

namespace model::gameStatus {
namespace {

using namespace match3;

class GameStatusTest : public view::games::LevelTest {
protected:
    /// Counts the screens of levels that go, by how these ended.
    template <int Won, int Lost>
    struct Count final : Command {
        void execute() override { left = {left.first + Won, left.second + Lost}; }
    };
    static inline std::pair<int, int> left;

    void SetUp() override {
        using namespace model::profile;
        left = {};
        get<Context>()
            .commands()
            .map<view::NtfActiveScreenRemoved, Count<1, 0>, IsMath3Screen, IsGameWinned>();
        get<Context>()
            .commands()
            .map<view::NtfActiveScreenRemoved, Count<0, 1>, IsMath3Screen, IsGameFault>();
    }
    void hearResult() {
        player.status().result()->handle(nullptr, [this](const Value& error, const Value& told) {
            results +=
                (error.isNone() ? told : error).toText() + " at " + std::to_string(current()) + ";";
        });
    }
    int current() { return sequence().currentIndex().value(); }
    gameLevels::ILevelsSequence& sequence() {
        return *get<gameLevels::IGameLevels>().mainSequence();
    }
    Ref<dataStorage::UserGameLevelsRecord> rowOf(int index) {
        return get<gameStatistic::IGameLevelStatisticsStorage>().of(
            *sequence().levelFromIndex(index));
    }
    std::string line() { return dynamic_cast<TextField&>(scenario.find("#description")).text(); }

    /// Swapping 0,0 and 0,1 brings three of item1.
    const std::string board = "^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4";
    std::string results;
};

TEST_F(GameStatusTest, TheLastMoveMayWinAndTheNextLevelOpens) {
    open(board, {{.id = "item1", .count = 3}}, 1);
    hearResult();
    player.swap({0, 0}, {0, 1});
    wait(0.25);
    EXPECT_EQ(results, "Success at 1;");
    EXPECT_EQ(current(), 2) << "before the player has seen any of it";
    EXPECT_FALSE(scenario.find("#leave_button").visible());
    player.status().leaveGame();

    player.waitForBoard();
    EXPECT_TRUE(player.board().userInteractionSuspended());
    wait(1);
    EXPECT_EQ(line(), "You did it!");
    player.waitForLevel();
    EXPECT_EQ(player.status().levelId()->index(), 2);
    EXPECT_EQ(rowOf(1)->completed, 1);
    EXPECT_EQ(left, std::pair(1, 0));
    EXPECT_EQ(results, "Success at 1;");
}

TEST_F(GameStatusTest, ALostLevelBeginsAgain) {
    open(board, {{.id = "item1", .count = 50}}, 1);
    hearResult();
    player.swap({0, 0}, {0, 1});
    wait(0.25);
    EXPECT_EQ(results, "") << "not before the move has played";
    player.waitForLevel();
    EXPECT_EQ(results, "No more steps at 1;");
    EXPECT_EQ(cell(0, 1).itemType(), GameItemType::ITEM2);
    EXPECT_EQ(rowOf(1)->enter_attempts1, 1);

    hearResult();
    player.status().replayGame();
    player.waitForLevel();
    EXPECT_EQ(rowOf(1)->enter_attempts1 + rowOf(1)->enter_attempts2, 1) << "no move, no attempt";

    hearResult();
    player.status().leaveGame();
    wait(4);
    hearResult();
    EXPECT_EQ(get<view::IActiveScreen>().screenName(), "home");
    EXPECT_TRUE(results.starts_with("No more steps at 1;Leave game at 1;Leave game at 1;"))
        << results;
    EXPECT_NE(results.find("Game not started"), std::string::npos);
    EXPECT_EQ(left, std::pair(0, 3));
    EXPECT_FALSE(player.status().inGame()->triggerValue());
    EXPECT_FALSE(player.injector().has<IMatch3GameField>());
}

TEST_F(GameStatusTest, ABoardWithoutAMoveIsLost) {
    open("1 2 3 4");
    hearResult();
    EXPECT_EQ(results, "No more variants at 1;");
    player.waitForBoard();
    wait(1);
    EXPECT_EQ(line(), "No moves left!");
}

TEST_F(GameStatusTest, ALevelOutOfTurnLeavesTheProgressAloneAndTheLastOneLeadsHome) {
    wait(4);
    sequence().updateIndex(7);
    const int last = sequence().maxLevelIndex();
    player.open(last);
    get<NtfGameAllTasksCompleted>().call();
    wait(10);
    EXPECT_EQ(current(), 7);
    EXPECT_EQ(get<view::IActiveScreen>().screenName(), "home");

    sequence().updateIndex(last + 1);
    scenario.tap(scenario.placeOf("#play"));
    player.waitForLevel();
    EXPECT_EQ(player.status().levelId()->index(), last);
}

}  // namespace
}  // namespace model::gameStatus
