/*
 * Checks what a meal does to the pet, which food it asks for and when sleep is open to it. Meals
 * are announced by the signal for eaten food, and their effect is read from the scales and the
 * food preferences. Hunger is brought about by setting the scale for food to 0.
 */
#include "pet/model/profile/feeding.h"

#include "pet/model/character/food_eaten.h"
#include "player/model/profile/profile_test.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::profile {
namespace {

class FeedingTest : public ProfileTest {
protected:
    Ref<FoodInventoryItemAsset> food(const std::string& name) const {
        return injector()
            .get<inventory::InventoryItemAssetsList>()
            ->getAssetAs<FoodInventoryItemAsset>(name);
    }
    void eat(const std::string& name) {
        injector().get<character::NtfFoodEaten>()->call(*food(name));
    }
    IFoodPreferences& wishes() const { return *injector().get<IFoodPreferences>(); }
    // The scale goes up first so that hunger begins anew and a food is chosen afresh.
    std::string wantedWhenHungry() {
        scale("fed").setValue(100);
        scale("fed").setValue(0);
        return wishes().preferredFoodItem()->name();
    }
    // In the order normal, sweet, vegan, rounded so that they can be compared exactly.
    std::vector<double> likings() const {
        std::vector<double> all;
        for (const std::string taste : {"normal", "sweet", "vegan"}) {
            all.push_back(std::round(scale(taste + "_food_factor").value()));
        }
        return all;
    }
};

TEST_F(FeedingTest, AMealFillsThePetAndShiftsItsTaste) {
    scale("fed").setValue(0);
    EXPECT_EQ(wishes().preferredFood(), FoodEffect::NORMAL);
    eat("food_porridge");
    EXPECT_EQ(scale("fed").value(), 100);
    EXPECT_EQ(likings(), (std::vector<double>{20, 40, 40}));
    // Sweet and vegan stood level at 40, and the jam tips the balance to vegan.
    eat("food_jam");
    EXPECT_EQ(wishes().preferredFood(), FoodEffect::VEGAN);

    // With normal at 100 nothing is left to the others. The porridge takes 20 from it, and each of
    // them gets 10.
    scale("normal_food_factor").setValue(100);
    eat("food_porridge");
    EXPECT_EQ(likings(), (std::vector<double>{80, 10, 10})) << "two nothings share alike";
}

TEST_F(FeedingTest, ThePetWantsWhatIsOpenUnlessAQuestAsksForMore) {
    scale("level").setValue(5);
    std::set<std::string> wanted;
    // The choice varies, so sixty rounds are collected to see all that can come up.
    for (int meal = 0; meal < 60; ++meal) wanted.insert(wantedWhenHungry());
    // This one is left out of the comparison whether it came up or not.
    wanted.erase("food_exo1");
    EXPECT_EQ(wanted, (std::set<std::string>{"food_jam", "food_porridge"}));

    // The same food is asked for twice, and releasing one request must leave the other in force.
    const auto first = wishes().addToPreferences(*food("food_cake"));
    const auto second = wishes().addToPreferences(*food("food_cake"));
    first->release();
    EXPECT_EQ(wantedWhenHungry(), "food_cake");
    EXPECT_EQ(wishes().preferredFoodPower(*food("food_cake")), FoodPreferenceType::LOVE);
    EXPECT_EQ(wishes().preferredFoodPower(*food("food_jam")), FoodPreferenceType::NEUTRAL);
    // A full pet hates even the food it prefers.
    scale("fed").setValue(100);
    EXPECT_EQ(wishes().preferredFoodPower(*wishes().preferredFoodItem()), FoodPreferenceType::HATE);
    second->release();
    EXPECT_NE(wantedWhenHungry(), "food_cake");
}

TEST_F(FeedingTest, SleepOpensWhenThePetIsWearyAndTheStoryHasShownHow) {
    const Ref<ITrigger> open = injector().get<ISleepEnabledFeature>()->active();
    scale("energy").setValue(0);
    EXPECT_FALSE(open->triggerValue());
    // Weariness alone didn't open sleep; the goal of the story is the second condition, and both
    // must hold.
    injector().get<questsGoals::IQuestGoal>("character_sleeping_enabled")->suspend(nullptr);
    EXPECT_TRUE(open->triggerValue());
    scale("energy").setValue(100);
    EXPECT_FALSE(open->triggerValue());
}

}  // namespace
}  // namespace model::profile
