#include "rewards/model/offersDaily/daily.h"

#include "rewards/rewards_test.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::offersDaily {
namespace {

class DailyTest : public RewardsTest {
protected:
    IDaily& daily() const { return *injector().get<IDaily>(); }
    /// Which day of the run waits for the player.
    int today() const {
        for (const DailyBonus& each : daily().list()) {
            if (each.state == DailyBonusState::ACTIVE) return each.dayIndex;
        }
        return 0;
    }
    /// He has played long enough to be greeted.
    void comeHome() {
        const auto greeted = injector()
                                 .get<questsGoals::IQuestGoal>("game_welcome_screen_offers")
                                 ->suspend(&profile());
        wait(10);
    }
    void comeHomeAfter(int days) {
        comeBackAfter(days * 24 * 60 * MINUTE);
        comeHome();
    }
};

TEST_F(DailyTest, TheDayWaitsUntilItIsTakenAndIsGivenOnce) {
    comeHome();
    EXPECT_EQ(today(), 1);
    crashAndStart();
    comeHome();
    EXPECT_EQ(today(), 1) << "he had not taken it";
    const int before = nuts().amount();
    tap("#today");
    EXPECT_EQ(today(), 0);
    crashAndStart();
    comeHome();
    EXPECT_GT(nuts().amount(), before);
    const int after = nuts().amount();
    EXPECT_EQ(today(), 0);
    comeHomeAfter(1);
    EXPECT_EQ(today(), 2);
    EXPECT_EQ(nuts().amount(), after);
    tap("#today");
    // A missed day begins anew.
    comeHomeAfter(2);
    EXPECT_EQ(today(), 1);
}

TEST_F(DailyTest, ADayThatWasNotTakenWaitsBesideTheNext) {
    comeHome();
    comeHomeAfter(1);
    EXPECT_EQ(today(), 1);
    tap("#today");
    EXPECT_EQ(today(), 2);
    // He looks at what he has got, and sees the next.
    for (int i = 0; i < 5 && today() == 2; ++i) {
        wait(3);
        if (stage().findByName("#today"))
            tap("#today");
        else
            tapAt({200, 200});
    }
    EXPECT_EQ(today(), 0);
}

}  // namespace
}  // namespace model::offersDaily
