/*
 * Checks the life potion from brewing to drinking in a started game, along with the windows the
 * cauldron opens. The tests arrive home first, then set up items and lives and act through the
 * recipe, the offers or the windows. Amounts are read from the inventory, once even after a
 * restart from the saved disk.
 */
#include "cauldron/model/inventoryRecipes/cauldron_window.h"
#include "cauldron/view/inventoryRecipes/recipes_window.h"
#include "player/model/inventory/items_test.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/offers/offers.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::inventoryRecipes {
namespace {

class CauldronTest : public inventory::ItemsTest {
protected:
    // Leaves the recipe one ingredient short: beans and stardust are there, but the kernel of
    // truth is not.
    IRecipe& learnLifePotion() {
        injector().get<questsGoals::IQuestGoal>("recipe_health")->suspend(nullptr);
        item("items_magic_beans").give(2, why_);
        item("items_stardust").give(1, why_);
        return dynamic_cast<IRecipe&>(item("formula_health"));
    }
};

TEST_F(CauldronTest, ABrewTakesAllOrNothingAndOutlastsAKill) {
    arriveHome();
    IRecipe& recipe = learnLifePotion();
    EXPECT_FALSE(recipe.produce(*injector().get<drop::IDrop>()));
    // The refused brew must not have used up the beans it did find.
    EXPECT_EQ(item("items_magic_beans").amount(), 2);

    item("items_kernel_of_truth").give(1, why_);
    EXPECT_TRUE(recipe.produce(*injector().get<drop::IDrop>()));
    wait(0.1);
    // The disk is captured while the game runs, and the new start sees nothing else. Items are
    // looked up by id afterwards.
    rememberDisk();
    startFromRememberedDisk();
    arriveHome();
    EXPECT_EQ(item("items_magic_beans").amount(), 0);
    EXPECT_EQ(item("item_health_potion").amount(), 1);
}

TEST_F(CauldronTest, ThePotionIsNeverWastedAndDrunkAtOnceWithoutLives) {
    arriveHome();
    learnLifePotion();
    item("item_health_potion").give(1, why_);
    Ref<offers::IOfferItem> potion, cauldron;
    for (const auto& each :
         injector().get<offers::IOffers>()->getOffer("health")->itemsView().items()) {
        // Both offers are formula items, and the one that is also a recipe item is the cauldron's.
        if (!cast<offers::IHealthFormulaOfferItem>(each)) continue;
        (cast<offers::IHealthRecipeOfferItem>(each) ? cauldron : potion) = each;
    }
    potion->apply();
    // No life has been spent, so applying the offer must leave the potion in the inventory.
    EXPECT_EQ(item("item_health_potion").amount(), 1);

    scale("health").setValue(0);
    cauldron->apply();
    wait(1);
    tap("#button_confirm");
    EXPECT_EQ(scale("health").value(), 5);
    EXPECT_FALSE(potion->enabled());
}

TEST_F(CauldronTest, UntilThePlayerCanBrewTheCauldronShowsHisQuest) {
    arriveHome();
    item("item_cauldron").useItem();
    wait(1);
    EXPECT_EQ(textOf("#description"), "Reach level 2");
}

TEST_F(CauldronTest, TheCauldronClosesForAPlayerWhoKnowsNoRecipe) {
    arriveHome();
    injector().get<ICauldronWindow>()->display();
    wait(1);
    EXPECT_TRUE(windows().selectWindows<view::inventoryRecipes::RecipesWindowView>().empty());
    // The window reports one error as it closes. Exchanging the list also empties it, so the
    // expected error isn't left there.
    EXPECT_EQ(std::exchange(uncaught_, {}).size(), 1u);
}

}  // namespace
}  // namespace model::inventoryRecipes
