/*
 * Checks the reward for a player who comes back after a long absence: 13 days are too few and 14
 * are enough. The greeting has to return after a restart until it is confirmed, and never after
 * that.
 */
#include "rewards/model/returnRewards/return_rewards.h"

#include "rewards/rewards_test.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::returnRewards {
namespace {

class ReturnRewardsTest : public RewardsTest {
protected:
    /// Whether he is greeted as somebody who was away for long.
    bool greeted() {
        const auto offers = injector()
                                .get<questsGoals::IQuestGoal>("game_welcome_screen_offers")
                                ->suspend(&profile());
        wait(10);
        // The banner is the only sign looked at, so the wait above must be long enough for it to
        // appear.
        return stage().findByName("#bannerPlace") != nullptr;
    }
    int crystals() const { return profile().coins(profile::Currency::SPECIAL)->amount(); }
};

TEST_F(ReturnRewardsTest, AfterTwoWeeksTheRewardComesOnceWheneverTheGameEnds) {
    constexpr double day = 24 * 60 * MINUTE;
    EXPECT_FALSE(greeted());
    comeBackAfter(13 * day);
    EXPECT_FALSE(greeted());
    comeBackAfter(14 * day);
    EXPECT_TRUE(greeted());
    crashAndStart();
    EXPECT_TRUE(greeted()) << "he had not taken it";

    const int before = crystals();
    tap("#button_confirm");
    // The game is killed right after the tap, so the 15 crystals and the mark that they were taken
    // must both be saved by then.
    crashAndStart();
    EXPECT_FALSE(greeted());
    EXPECT_EQ(crystals(), before + 15);
}

}  // namespace
}  // namespace model::returnRewards
