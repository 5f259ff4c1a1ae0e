/*
 * Runs the helpers that lead a player to where a task can be done and checks what they point at. A
 * test first reaches the goals that open a feature, then executes a helper, waits for the scene
 * and reads the tutorial arrow. led() tells whether a tutorial still holds the player, and each
 * test ends by checking that he has been let go.
 */
#include "cauldron/model/inventoryRecipes/recipe.h"
#include "cauldron/view/inventoryRecipes/recipe_ingredient_view.h"
#include "cauldron/view/inventoryRecipes/recipes_window.h"
#include "data/ui.h"
#include "home/model/interior/interior.h"
#include "home/view/home/location/location_view.h"
#include "rewards/model/dropBush/bush.h"
#include "rewards/rewards_test.h"
#include "screens/model/displayImage/no_image.h"
#include "services/model/questsGoals/quest_goal.h"
#include "shop/view/store/special_buy_window.h"
#include "story/model/questTasks/drop_target.h"
#include "story/model/questTasksHelper/inventory_helpers.h"
#include "story/model/questTasksHelper/pet_helpers.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

namespace model::questTasksHelper {
namespace {

using questTasks::Target;

/// A player at home who is led to where his tasks can be done.
class HelpersTest : public RewardsTest {
protected:
    void SetUp() override {
        RewardsTest::SetUp();
        arriveHome();
    }

    // Every target gets the same bush and an empty picture, so only the target decides which way
    // the helper takes.
    Ref<IQuestTaskHelper> wayTo(const Target* target) const {
        return target->createHelper(displayImage::NoImage::INSTANCE, "bush_1", injector());
    }
    // Gives an empty string when the arrow has no target, and otherwise the first target's name.
    std::string pointedAt() const {
        const auto targets = injector().get<tutorialArrow::ITutorialArrow>()->targets();
        return targets.empty() ? "" : targets.front()->name();
    }
    // While a tutorial is active the player is being led; it must be over once he has done what
    // was shown.
    bool led() const { return injector().get<tutorial::ITutorial>()->active(); }
    void tapInScene(const std::string& name) {
        tap(*injector().get<view::home::ICurrentLocationView>()->worldClip().getElement(name));
    }
    void reach(const std::string& goal) {
        injector().get<questsGoals::IQuestGoal>(goal)->suspend(nullptr);
    }
};

TEST_F(HelpersTest, WhoIsLedToARestingBushIsFreeToBuyItsRest) {
    // Before the goal game_bushes is reached there are no bushes to go to, so no way is offered.
    EXPECT_FALSE(wayTo(Target::BUSH_OWN)->available());
    reach("game_bushes");
    // Taking the drop puts the bush to rest. The windows that follow are tapped away, or they
    // would stay on top of the scene.
    injector().get<dropBush::IBush>("bush_1")->getDrop();
    wait(10);
    while (windows().topWindow()) tapAt({300, 300});

    // From the far end of the meadow, too.
    const auto scroll = injector().get<view::home::ICurrentLocationView>()->worldScroll();
    // Moves the scene to its edge and releases it, so that the helper has to scroll back to the
    // bush by itself.
    scroll->capture(
        nullptr,
        [](const Ref<IScrollHandle>& scene) {
            scene->moveTo(0, 0);
            scene->release();
        },
        [] {});
    const auto way = wayTo(Target::BUSH_OWN);
    way->execute();
    wait(2.5);
    EXPECT_EQ(pointedAt(), "#bush_1");
    tapInScene("#bush_1");
    // A tap on a resting bush offers to buy the wait off. That window must not be blocked by the
    // tutorial that led here.
    EXPECT_TRUE(dynamic_cast<view::store::BuyWaitWindowView*>(windows().topWindow()));
    EXPECT_FALSE(led());
}

TEST_F(HelpersTest, ToAFriendsBushThereIsAWayFromHomeToo) {
    reach("friends_enabled");
    reach("offline_friends_enabled");
    reach("game_bushes");
    const auto way = wayTo(Target::BUSH_FRIEND);
    ASSERT_TRUE(way->available());
    way->execute();
    wait(2);
    EXPECT_NE(windows().topWindow(), nullptr) << "he chooses whom to visit";
    press(Key::Back);

    const auto friends = injector().get<friends::IFriends>();
    friends->setCurrentFriend(friends->getFriend("offline", "friend_baker"));
    wait(8);
    // The same helper is executed again: at home it opened a window to choose a friend, and here,
    // already at one, it points to his bush.
    way->execute();
    wait(1);
    EXPECT_EQ(pointedAt(), "#bush_1");
    tapInScene("#bush_1");
    wait(4);
    EXPECT_FALSE(led());
}

TEST_F(HelpersTest, TheSofaOnWhichThePetSleepsIsMarkedForAMoment) {
    reach("loc1_sofa");
    const auto place = injector().get<interior::ILocationInterior>()->interiorList(
        injector().get<location::LocationAssetsList>()->list().front(),
        interior::InteriorPlace::SOFA);
    place->selectInterior(place->interiorList().front());
    wait(2);
    injector().create<SofaHelper>()->execute();
    wait(0.5);
    EXPECT_EQ(pointedAt(), "#sofa");
    // The mark goes by itself: it is there after 0.5 seconds and gone by 2.5, with no tap needed.
    wait(2);
    EXPECT_EQ(pointedAt(), "");
    EXPECT_FALSE(led());
}

TEST_F(HelpersTest, AHandShowsHowToBrewWhatCanBeBrewed) {
    reach("item_cauldron_found");
    reach("recipe_health");
    const auto recipe = injector().get<inventoryRecipes::IRecipes>()->getRecipe("formula_health");
    // Exactly enough for one brew, since the hand is shown for a recipe that can be made.
    for (const auto& each : recipe->ingredients()) {
        each->item()->give(each->requiredAmount(), why_);
    }
    wait(8);
    const auto helper = injector().create<CauldronHelper>(recipe);
    helper->execute();
    wait(1);
    auto* window = dynamic_cast<view::inventoryRecipes::RecipesWindowView*>(windows().topWindow());
    ASSERT_TRUE(window);
    // One ingredient after the other is free to be carried.
    const auto cards = window->ingredientViews();
    EXPECT_TRUE(cards[0]->canStartDrag());
    // The second card stays locked while the first is still to be carried, which keeps the player
    // to the order shown.
    EXPECT_FALSE(cards[1]->canStartDrag());
    EXPECT_TRUE(led());
    // Closing the window halfway must end the tutorial as well, or the player would stay bound to
    // cards that are gone.
    window->close();
    wait(1);
    EXPECT_FALSE(led());
}

}  // namespace
}  // namespace model::questTasksHelper
