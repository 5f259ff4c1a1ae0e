/*
 * Checks what it takes to enter a level and how won levels are rewarded. attempt() starts an entry
 * and leaves its answer in outcome, which the tests read at once or after a wait, when the player
 * has to decide something first. The reward test puts a prize of its own in place of the reader of
 * rewards, so it can hold back each giving and finish it when it likes.
 */
#include "board/level_test.h"
#include "level/model/gameLevels/game_levels_rewards_task.h"
#include "level/model/gameLevels/level_enter_attempt.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameStatistic/player_rank.h"
#include "player/model/buffs/buffs.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "rewards/model/rewards/display_rewards.h"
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
        // This stays until the callback comes, so "open" means that the attempt is still waiting
        // for something.
        outcome = "open";
        make<LevelEnterAttempt>(sequence, sequence->levelFromIndex(index), true)
            ->handle(nullptr, [this](const Value& error, const Value& result) {
                // An error is told in place of the result, so a refusal reads as its reason and a
                // success as "true".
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

TEST_F(LevelCostTest, APlayerWithoutLivesIsOfferedSomeFirst) {
    // A part of a life does not pay for a level, so the attempt stays open until the player goes
    // home and then fails for want of health.
    setLives(0.9);
    attempt(main(), 1);
    wait(2);
    EXPECT_EQ(outcome, "open");
    player.waitForHome();
    EXPECT_EQ(outcome, "health");

    attempt(main(), 1);
    wait(2);
    // A life that arrives while the attempt waits lets it go on without a new one.
    setLives(1);
    wait(2);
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
    // Of ten seconds 6.5 are left, which are shown rounded up as 0:07.
    wait(3.5);
    EXPECT_EQ(text->shownText(), "0:07");
    EXPECT_FALSE(button->touchable());
    attempt(main(), 1);
    EXPECT_EQ(outcome, "true");
    EXPECT_EQ(main()->takeResourceCredit()->amount(), 0);

    // In all 11.5 seconds have passed, so the ten of the buff are over and the panel shows the
    // lives again, half a life as 0.
    wait(8);
    EXPECT_EQ(text->shownText(), "0");
    EXPECT_TRUE(button->touchable());
    panel->release();
    EXPECT_EQ(place->numChildren(), 0);
}

TEST_F(LevelCostTest, EachWonLevelIsRewardedOnce) {
    // One object plays both parts: as the reader it returns itself for every level, and as the
    // reward it answers with a promise that stays open until the test settles it.
    struct Prize final : rewards::IDisplayRewards, ILevelRewardsReader {
        Ref<IDisplayRewards> read(assets::IAssetsContainer&, XmlElement&) override { return this; }
        Ref<ISuspended> display(rewards::IDisplayRewardsContainer&) override { return nullptr; }
        Ref<IAsyncResult> give(const Ref<journal::IEventContext>&, drop::IDrop&) override {
            return givings.emplace_back(make<PromiseResult>());
        }
        int getCoinsReward(profile::Currency*) const override { return 0; }
        std::vector<Ref<PromiseResult>> givings;
    };
    const auto prize = make<Prize>();
    // The binding that exists is removed first, so the sequence made below reads its rewards
    // through the prize.
    player.injector().unmap<ILevelRewardsReader>();
    player.injector().map<ILevelRewardsReader>().toValue(prize);
    std::string levels;
    for (int i = 1; i <= 6; ++i) levels += format("<Level name=\"%d\"><Reward/></Level>", i);
    const auto trip = makeSideSequence(player.injector(), 5, 3, levels);
    const auto row = [&](int index) {
        return get<gameStatistic::IGameLevelStatisticsStorage>().of(*trip->levelFromIndex(index));
    };
    // Level 2 already has its reward and 4 is not won, yet the search goes on past both to 3 and
    // past 4; it never comes to 6.
    for (const int won : {1, 2, 3, 6}) row(won)->completed = 1;
    row(2)->rewarded = 1;

    int finished = 0;
    for (int twice = 0; twice < 2; ++twice) {
        get<IGameLevelsRewardsTaskFactory>().of(*trip)->start(
            make<SuspendedWithCallback>([&] { ++finished; }));
    }
    ASSERT_EQ(prize->givings.size(), 2u) << "1 and 3; the search ends at 5";
    // The row is marked while the prize is still being given, and this is what keeps the second
    // task from giving it again.
    EXPECT_EQ(row(3)->rewarded, 1);
    prize->givings[0]->complete();
    EXPECT_EQ(finished, 1) << "the second task had nothing to do";
    // A giving that fails ends the wait too, so the first task finishes once both promises are
    // settled, however they end.
    prize->givings[1]->error();
    EXPECT_EQ(finished, 2);
}

}  // namespace
}  // namespace model::gameLevels
