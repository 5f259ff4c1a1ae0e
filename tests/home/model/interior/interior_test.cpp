#include "home/model/interior/interior.h"

#include "home/view/travel/notify.h"
#include "player/model/profile/profile_test.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::interior {
namespace {

class InteriorTest : public profile::ProfileTest {
protected:
    /// "sofa_a sofa_b*": what is to be had, and what is chosen.
    std::string offer(InteriorPlace* place) const {
        std::string all;
        for (const Ref<IInterior>& each : choice(place).interiorList()) {
            all += each->name().substr(5);
            all += each == choice(place).selectedInterior() ? "* " : " ";
        }
        return all;
    }
    bool choose(InteriorPlace* place, int index) const {
        return choice(place).selectInterior(
            choice(place).interiorList()[static_cast<size_t>(index)]);
    }
    ILocationInteriorPlace& choice(InteriorPlace* place) const {
        const auto meadow = injector().get<location::LocationAssetsList>()->list().front();
        return *injector().get<ILocationInterior>()->interiorList(meadow, place);
    }
    Ref<ISuspended> reach(const std::string& goal) {
        return injector().get<questsGoals::IQuestGoal>(goal)->suspend(nullptr);
    }
};

TEST_F(InteriorTest, TheStoryBringsThingsAndThePlayerChoosesForGood) {
    EXPECT_EQ(offer(InteriorPlace::SOFA), "");
    const auto sofas = reach("loc1_sofa");
    EXPECT_EQ(offer(InteriorPlace::SOFA), "sofa_a sofa_b ") << "nobody chooses for the player";
    EXPECT_TRUE(choose(InteriorPlace::SOFA, 1));
    EXPECT_FALSE(choose(InteriorPlace::SOFA, 1)) << "it is there already";
    EXPECT_EQ(offer(InteriorPlace::SOFA), "sofa_a sofa_b* ");

    comeBackAfter(MINUTE);
    EXPECT_EQ(offer(InteriorPlace::SOFA), "");
    const auto again = reach("loc1_sofa");
    EXPECT_EQ(offer(InteriorPlace::SOFA), "sofa_a sofa_b* ") << "however early somebody asks";
}

TEST_F(InteriorTest, AStickyThingIsThereByItselfAndGoesWithItsGoal) {
    const auto kitchen = reach("loc1_kit");
    EXPECT_EQ(offer(InteriorPlace::KIT), "kit* ");
    kitchen->release();
    EXPECT_EQ(offer(InteriorPlace::KIT), "");
    EXPECT_FALSE(choice(InteriorPlace::KIT).selectedInterior());
    const auto lights = reach("loc1_lights");
    EXPECT_EQ(offer(InteriorPlace::LIGHT), "lights ") << "a quest asks the player to hang them up";
}

TEST_F(InteriorTest, AClearingThatThePlayerLeavesHoldsUpNothing) {
    arriveHome();
    const auto kitchen = reach("loc1_kit");
    wait(3);
    const auto busy = injector().get<display::IAsyncScreenTasksQueue>()->isWorking();
    kitchen->release();
    wait(0.5);
    EXPECT_TRUE(busy->triggerValue());
    injector().get<view::NtfRequestTravelWindow>()->call();
    wait(4);
    EXPECT_FALSE(busy->triggerValue());
}

}  // namespace
}  // namespace model::interior
