#include "board/level_test.h"
#include "board/model/gameStatus/game_status.h"
#include "home/model/location/current_location.h"
#include "level/model/profile/coins_reward.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"

namespace model::profile {
namespace {

class LevelRewardTest : public view::games::LevelTest {
protected:
    void SetUp() override { open("1 2 1 1\n 3 4 5 6", {{.id = "item1", .count = 90}}); }
    Ref<IGameCompleteCoinsReward> reward() {
        return player.injector().get<IGameCompleteCoinsReward>();
    }
    void reachLevel(int level) {
        player.injector().get<IProfilePropertyScale>("level")->setValue(level);
    }
};

TEST_F(LevelRewardTest, OpenPlacesPayForTheLevelAndForWhatIsLeft) {
    get<match3::IGameStepsCounter>().spendSteps(20);
    get<match3::IFinalGameBonusCounter>().amount = 1;
    EXPECT_EQ(reward()->count(), 40 + 2 * (5 + 1));

    reachLevel(18);
    const auto pond = get<location::ICurrentLocation>().getStatus(
        get<location::LocationAssetsList>().getAsset("world_1_location_2"));
    EXPECT_TRUE(pond->unlock());
    EXPECT_FALSE(pond->unlock());
    EXPECT_EQ(reward()->bonusForOpenedLocations(), 40) << "it has a minute to wait";
    EXPECT_TRUE(pond->open());
    EXPECT_FALSE(pond->openTimeout()->isRunning());
    EXPECT_EQ(reward()->bonusForOpenedLocations(), 50);
    reachLevel(17);
    EXPECT_EQ(reward()->bonusForOpenedLocations(), 40) << "its rule doesn't hold";

    get<match3::IGameStepsCounter>().addSteps(10, true);
    get<match3::IGameStepsCounter>().spendSteps(8);
    EXPECT_EQ(reward()->additionalBonus(), 2) << "bought moves cost nothing of it";

    EXPECT_EQ(reward()->specialCount(), 0);
    get<match3::LevelAsset>().tasks.assign(
        2, {.type = match3::GameTaskType::OPEN_ALL_CHESTS, .id = "chest"});
    EXPECT_EQ(reward()->specialCount(), 5);
}

TEST_F(LevelRewardTest, TheStorysBonusesCountAsTheyWereWhenTheRewardWasAskedFor) {
    struct Variable final : questsGoals::IQuestVariable, ObservableObject {
        const std::string& name() const override { return text; }
        const std::string& value() const override { return text; }
        std::string valueSeen() const override { return text; }
        void set(const std::string& value) { notify("value", text = value); }
        std::string text;
    };
    Injector& game = player.injector();
    const auto replace = [&](const std::string& name) {
        const auto variable = make<Variable>();
        game.unmap<questsGoals::IQuestVariable>(name);
        game.map<questsGoals::IQuestVariable>(name).toValue(variable);
        return variable;
    };
    const auto home = replace("commonCoinsBonus"), pet = replace("commonCoinsLumBonus");
    game.unmap<ILumCoinsReward>();
    game.ensure<ILumCoinsReward>();
    std::vector<int> sums;
    get<ILumCoinsReward>().valueChanged.add(
        nullptr, [&](const ValueChange& change) { sums.push_back(change.currentValue); });

    const auto before = reward();
    home->set(" 12 nuts");
    pet->set("none");
    pet->set("10");
    EXPECT_EQ(sums, (std::vector{12, 22}));
    EXPECT_EQ(reward()->count(), before->count() + 22);
}

TEST_F(LevelRewardTest, TheResultIsToldWhenTheScreenLeaves) {
    std::vector<Ref<IGameCompleteResult>> faults;
    int wins = 0;
    get<NtfGameWinned>().add(nullptr, [&] { ++wins; });
    get<NtfGameFaulted>().add(nullptr, [&](IGameCompleteResult& told) { faults.push_back(&told); });
    player.swap({0, 0}, {0, 1});
    player.waitForBoard();
    EXPECT_TRUE(faults.empty());

    player.status().leaveGame();
    player.waitForHome();
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_EQ(wins, 0);
    EXPECT_EQ(faults[0]->steps, 25);
    EXPECT_EQ(faults[0]->stepsSpended, 1);
    EXPECT_GT(faults[0]->progress, 0);
}

}  // namespace
}  // namespace model::profile
