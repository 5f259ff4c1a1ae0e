#include "home/model/foodBoard/food_board.h"

#include "home/view/home/food_board_item_view.h"
#include "player/model/flags/flags.h"
#include "player/model/inventory/inventory.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/profile/profile_test.h"
#include "screens/view/application/back_button_service.h"
#include "social/model/friends/friends.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "utils/collections/sorted_array_list.h"

namespace model::foodBoard {
namespace {

class FoodBoardTest : public profile::ProfileTest {
protected:
    inventory::IInventoryItem& food(const std::string& name) const {
        return *injector()
                    .get<inventory::InventoryItemAssetsList>()
                    ->getAsset("food_" + name)
                    ->itemInstance();
    }
    void give(const std::string& name) { food(name).give(1, why_); }
    std::string buy(const std::string& name) {
        std::string told;
        food(name)
            .buyRequest(*injector().get<inventoryExchange::IInventoryExchange>(), 1)
            ->handle(nullptr,
                     [&](inventoryExchange::IPurchaseResult& result) { told = result.toString(); });
        return told;
    }
    /// "porridge . jam" with a dot for each free place.
    std::string table() const {
        std::string all;
        for (const Ref<IFoodSlot>& each : board().slots()) {
            all += each->isEmpty() ? ". " : each->item()->name().substr(5) + " ";
        }
        return all;
    }
    IFoodBoard& board() const { return *injector().get<IFoodBoard>(); }
    /// Whether a step begins when its turn has come.
    bool lessonsBegin() {
        using Step = Ref<tutorial::ITutorialHandle>;
        using tutorial::TutorialWithCallback;
        const auto steps = injector().get<tutorial::ITutorial>();
        const auto begun = make<Trigger>();
        Step running;
        steps->run<TutorialWithCallback>(
            TutorialWithCallback::Guide([&running](const Step& step) { running = step; }));
        steps->runInQueue<TutorialWithCallback>(
            TutorialWithCallback::Guide([begun](const Step& step) {
                begun->setTriggerValue(true);
                step->complete();
            }));
        running->complete();
        wait(0.1);
        return begun->triggerValue();
    }
};

TEST_F(FoodBoardTest, FoodTakesTheFirstFreePlaceAndNoneIsLostWhenThereIsNone) {
    EXPECT_TRUE(board().isEmpty());
    std::vector<std::string> told;
    board().propertyChangedSignal().add(
        &board(), [&](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            told.push_back(std::string(name) + " " + value.toText());
        });

    nuts().give(1000, why_);
    EXPECT_EQ(buy("porridge"), "ok");
    give("jam");
    EXPECT_EQ(table(), "porridge jam . . . . . ");
    EXPECT_EQ(told, (std::vector<std::string>{"isEmpty false", "slotsCount 1", "slotsCount 2"}));
    for (int i = 0; i < 5; ++i) give("porridge");

    const int before = nuts().amount();
    EXPECT_EQ(buy("porridge"), "food_board_is_full");
    EXPECT_EQ(nuts().amount(), before);
    give("salad");
    board().slots()[1]->spend();
    EXPECT_EQ(table(), "porridge salad porridge porridge porridge porridge porridge ");
    board().slots()[3]->spend();
    EXPECT_EQ(table(), "porridge salad porridge . porridge porridge porridge ");
    EXPECT_THROW(board().slots()[3]->spend(), Error);
}

TEST_F(FoodBoardTest, APurchaseThatFailsLeavesNoTrace) {
    arriveHome();  // where he is shown the way to nuts
    nuts().setAmount(0, why_);
    EXPECT_NE(buy("porridge"), "ok");
    EXPECT_TRUE(board().isEmpty());
    give("porridge");
    EXPECT_EQ(board().slotsCount(), 1);
}

TEST_F(FoodBoardTest, ATableWithFoodStaysAtHomeAndKeepsLessonsWaiting) {
    arriveHome();
    const auto laid = injector().get<flags::IFlag>("food_board_active");
    const auto back = injector().get<view::IBackButtonService>();
    const auto friends = injector().get<friends::IFriends>();
    give("jam");
    EXPECT_TRUE(laid->triggerValue());
    EXPECT_FALSE(lessonsBegin());

    friends->setCurrentFriend(friends->getFriend("offline", "friend_baker"));
    wait(3);
    EXPECT_FALSE(laid->triggerValue());
    EXPECT_TRUE(lessonsBegin());
    give("salad");
    EXPECT_TRUE(back->backButtonClicked()) << "it is the way home";
    EXPECT_EQ(friends->currentFriend(), nullptr);
    EXPECT_TRUE(laid->triggerValue());
    EXPECT_EQ(table(), "jam salad . . . . . ");
}

TEST_F(FoodBoardTest, APlaceIsHeldByWhoeverDragsItsFood) {
    give("porridge");
    IFoodSlot& slot = *board().slots()[0];
    const auto one = slot.suspendItem(), other = slot.suspendItem();
    one->release();
    one->release();
    EXPECT_TRUE(slot.isSuspended());
    other->release();
    EXPECT_FALSE(slot.isSuspended());
}

TEST_F(FoodBoardTest, APlaceThatIsFilledAgainAtOnceShowsItsNewFood) {
    for (int i = 0; i < 7; ++i) give("porridge");
    give("salad");
    const auto row = make<List>();
    row->setWidth(200);
    row->setHeight(2000);
    row->setRowMaker([] { return make<view::FoodBoardItemView>(); });
    row->setItems(make<BindingListCollection>(board().slots(),
                                              [](IFoodSlot& slot) { return !slot.isEmpty(); }));
    row->validate();

    const Ref<IFoodSlot>& place = board().slots()[0];
    dynamic_cast<view::FoodBoardItemView&>(*row->rowOf(place)).picture().setVisible(false);
    place->spend();
    row->validate();
    const auto& picture = dynamic_cast<view::FoodBoardItemView&>(*row->rowOf(place)).picture();
    EXPECT_EQ(picture.source(), place->item()->imageSource());
    EXPECT_TRUE(picture.visible());
}

}  // namespace
}  // namespace model::foodBoard
