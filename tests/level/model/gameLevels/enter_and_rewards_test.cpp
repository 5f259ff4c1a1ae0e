#include "board/level_test.h"
#include "level/model/gameLevels/game_levels_rewards_task.h"
#include "level/model/gameLevels/level_enter_attempt.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameStatistic/player_rank.h"
#include "player/model/buffs/buffs.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "road.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/view/application/application_view.h"

namespace model::gameLevels {
namespace {

class LevelCostTest : public view::games::LevelTest {
protected:
    void SetUp() override { player.waitForHome(); }

    const Ref<ILevelsSequence>& main() { return get<IGameLevels>().mainSequence(); }
    void setLives(double lives) {
        player.injector().get<profile::IProfilePropertyScale>("health")->setValue(lives);
    }
    void attempt(const Ref<ILevelsSequence>& sequence, int index) {
        outcome = "open";
        make<LevelEnterAttempt>(sequence, sequence->levelFromIndex(index), true)
            ->handle(nullptr, [this](const Value& error, const Value& result) {
                outcome = (error.isNone() ? result : error).toText();
            });
    }

    std::string outcome;
};

TEST_F(LevelCostTest, AnAttemptNeedsALevelAndWhatItCosts) {
    attempt(main(), main()->maxLevelIndex());
    EXPECT_EQ(outcome, "true");
    attempt(main(), main()->maxLevelIndex() + 1);
    EXPECT_EQ(outcome, "no_more_levels");
    attempt(makeSideSequence(player.injector(), 1, 0), 1);
    EXPECT_EQ(outcome, "health");
    attempt(LevelsSequenceFromLevelsList::fromSingleLevel("bot", make<LevelId>(1)), 1);
    EXPECT_EQ(outcome, "true");
}

TEST_F(LevelCostTest, UnlimitedLivesCostNothingAndShowTheirTime) {
    const auto button = make<Button>();
    const auto place = make<Container>();
    const auto text = make<assets::LocalizableTextField>(200, 80, "");
    const Ref<ISuspended> panel = main()->resource()->displayToPanel(*button, *place, *text);
    setLives(0.5);
    EXPECT_EQ(text->shownText(), "0");

    get<buffs::IBuffsList>().giveLimitedBuff(
        get<buffs::BuffAssetsList>().getAsset("unlimit_health"), 10, IntervalUnits::SEC);
    wait(3.5);
    EXPECT_EQ(text->shownText(), "0:07");
    EXPECT_FALSE(button->touchable());
    attempt(main(), 1);
    EXPECT_EQ(outcome, "true");
    EXPECT_EQ(main()->takeResourceCredit()->amount(), 0);

    wait(8);
    EXPECT_EQ(text->shownText(), "0");
    EXPECT_TRUE(button->touchable());
    panel->release();
    EXPECT_EQ(place->numChildren(), 0);
}

}  // namespace
}  // namespace model::gameLevels
