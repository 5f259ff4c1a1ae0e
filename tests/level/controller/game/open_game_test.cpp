#include "board/level_test.h"
#include "board/model/gameStatus/game_status.h"
#include "board/notify/game/game_signals.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameStatistic/player_rank.h"
#include "living.h"
#include "optimized.h"
#include "player/model/profile/property_scale.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/notify.h"
#include "screens/view/screen/preloader_screen_view.h"
#include "silence.h"

namespace controller {
namespace {

using namespace match3;

class OpenGameTest : Silence, public view::games::LevelTest {
protected:
    const Ref<model::gameLevels::ILevelsSequence>& sequence() {
        return get<model::gameLevels::IGameLevels>().mainSequence();
    }
    bool atHome() { return get<view::IActiveScreen>().screenName() == "home"; }
    void goHome() {
        player.status().leaveGame();
        wait(15);
        ASSERT_TRUE(atHome());
    }

    static std::string leftSince(const std::map<std::string, int>& before) {
        // The pool of figures grows to what the fullest level needs, each layout is read once, when
        // something first needs it, and rows in the player's tables are his progress.
        return livingSince(before, {"CachedSkeleton::Figure", "LayoutDescription", "Record"});
    }
};

TEST_F(OpenGameTest, ThePlayersRankChoosesHowItemsAreDrawn) {
    const Ref<LevelAsset> level = test::levelOf("1 2 1 1");
    player.open(level);
    auto& rank = get<model::gameStatistic::IPlayerRank>();
    const auto id = player.status().levelId();
    EXPECT_EQ(rank.getEnterAttempts(*id), 0) << "a level with a generator of its own";

    level->generatorPatterns = {{41}, {42}, {43}};
    for (const auto& [playerRank, pattern] : {std::pair(1, 42), {3, 43}}) {
        rank.setRank(*id, playerRank);
        player.open(level);
        EXPECT_EQ(player.level().asset().generator->id, pattern);
    }
    EXPECT_EQ(rank.getEnterAttempts(*id), 2);
}

TEST_F(OpenGameTest, ALevelThatCannotBeOpenedLeavesThePlayerAtHome) {
    const auto spoiled = [](const std::function<void(LevelAsset&)>& spoil) {
        const Ref<LevelAsset> level = test::levelOf("1 2 1 1");
        spoil(*level);
        return level;
    };
    const std::tuple<const char*, int, Ref<LevelAsset>> cases[] = {
        {"no such index", 0, nullptr},
        {"no file", 999, nullptr},
        {"no generator", 1, spoiled([](LevelAsset& level) { level.generator.reset(); })},
        {"an unknown pattern", 1,
         spoiled([](LevelAsset& level) { level.generatorPatterns = {{-5}}; })},
        {"a pattern without the goal's colour", 1, spoiled([](LevelAsset& level) {
             level.generatorPatterns = {{41}};
             level.tasks = {{GameTaskType::COLLECT_ITEMS, "item6", 9}};
         })},
        {"a board that fails to start", 1, test::levelOf("1 2 1 1 .+barbaris")},
    };
    wait(4);
    for (const auto& [what, index, level] : cases) {
        SCOPED_TRACE(what);
        get<notify::NtfRequestGameScreen>().call(make<notify::GameScreenRequest>(
            sequence(), index, notify::GameScreenRequest::Bonuses(), level));
        wait(3);
        EXPECT_ANY_THROW(scenario.rethrowUncaught());
        EXPECT_FALSE(player.injector().has<LevelScope>());
        scenario.tap(scenario.placeOf("#description"));
        wait(5);
        EXPECT_TRUE(atHome());
    }
    player.open(1);
    player.expectBoard();
}

TEST_F(OpenGameTest, ALevelThatIsClosedInTheMiddleOfAMoveLeavesNothingBehind) {
    const auto interrupt = [this](double after) {
        open("^1 ^2 ^1 ^1\n 3 4 5 6\n 4 4 6 4", {{.id = "item1", .count = 3}});
        player.swap({0, 0}, {0, 1});
        wait(after);
        get<view::IApplicationView>().setScreen(make<view::PreloaderScreenView>());
        get<view::NtfRequestHomeScreen>().call();
        wait(15);
    };
    interrupt(20);
    const auto before = Object::living();
    // In the swap, the burst, the fall, the flight, under the line that tells of the win, in the
    // fireworks, and at the reward.
    for (const double after : {0.1, 0.3, 0.55, 0.9, 2.0, 6.5, 20.0}) interrupt(after);
    EXPECT_EQ(leftSince(before), "");
}

/// Level after level, as they come and through all their windows: won ones lead on, lost ones
/// begin again.
TEST_F(OpenGameTest, AHundredGamesLeaveNothingBehind) {
    constexpr int gamesInARow = optimized ? 20 : 1;
    const std::vector<int> firstLevels =
        optimized ? std::vector{1, 11, 21, 6, 16} : std::vector{1, 2};
    wait(4);
    // An hour later all fruit hangs in the trees, so none is added between the games.
    dynamic_cast<VirtualTime&>(TimeSource::current()).advance(3600e3);
    // The rows of the player's tables are made now, too, also for what he unlocks later.
    for (int index = 2; index <= 41; ++index) sequence()->updateIndex(index);
    get<model::gameStatistic::IPlayerRank>().getRank(*sequence()->levelFromIndex(40));
    get<model::gameStatistic::IGameLevelStatisticsStorage>().of(*sequence()->levelFromIndex(41));

    std::map<std::string, int> living;
    double memory = 0;
    for (const int first : firstLevels) {
        sequence()->updateIndex(first);
        player.open(first);
        for (int game = 0; game < gamesInARow; ++game) {
            player.injector().get<model::profile::IProfilePropertyScale>("health")->setValue(5);
            if (game > 0) player.waitForLevel();
            player.playToEnd();
        }
        player.open(1);
        goHome();
        const double now = bytesInUse();
        if (living.empty()) {
            living = Object::living();
            memory = now;
        }
        std::cout << Object::livingCount() << " objects, " << now / 1e6 << " MB\n";
        EXPECT_EQ(leftSince(living), "");
        EXPECT_LE(now, memory + 1e6);
    }
}

}  // namespace
}  // namespace controller
