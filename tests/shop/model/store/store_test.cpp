/*
 * Runs the store inside a whole game and checks what its tabs list, what a sale pays and what its
 * window shows. The fixture turns a tab's list into one line of names, so contents and order are
 * compared together. Chest slots are filled directly, while a sale goes through the click signal
 * and a window that the test closes with a result. Windows open and take effect in game time, so
 * waits stand between an action and the look at its outcome.
 */
#include "shop/model/store/store.h"

#include "home/model/decor/decor_list.h"
#include "rewards/model/chest/chest.h"
#include "rewards/rewards_test.h"
#include "services/model/questsGoals/quest_goal.h"
#include "shop/view/store/store_view.h"

namespace model::store {
namespace {

class StoreTest : public RewardsTest {
protected:
    void SetUp() override {
        RewardsTest::SetUp();
        arriveHome();
    }

    // A chest slot appears in brackets, "()" when empty and "(plant_1_1)" when filled. Whatever is
    // no slot has to be an inventory item, whose asset gives the name.
    std::string shelf(const StoreTab* tab) const {
        std::string names;
        for (const Value& each : injector().get<IStore>()->getTabList(*tab)->toArray()) {
            const auto* slot = each.object<chest::IChestSlot>();
            names += (names.empty() ? "" : " ") +
                     (slot ? slot->itemClass() ? "(" + slot->itemClass()->name() + ")" : "()"
                           : each.object<IInventoryItem>()->asset()->name());
        }
        return names;
    }
    // Bypasses any purchase. The slot counts from 0 and has to exist already.
    chest::IChestSlot& fill(int slot, const std::string& item) const {
        chest::IChestSlot& filled = *injector().get<chest::IChest>()->slots()[size_t(slot)];
        filled.put(injector().get<inventory::InventoryItemAssetsList>()->getAsset(item));
        return filled;
    }
    // The first wait lets the window open, the second lets its result take effect. A failed
    // ASSERT_TRUE leaves just this helper, and the calling test goes on.
    void answer(view::WindowResult* result) {
        wait(0.5);
        ASSERT_TRUE(windows().topWindow());
        windows().topWindow()->close(result);
        wait(0.5);
    }
};

TEST_F(StoreTest, EachShelfHasItsThingsInOrder) {
    EXPECT_EQ(shelf(StoreTab::FOOD),
              "food_porridge food_jam food_salad food_soup food_cookie food_carrot food_pie "
              "food_cake food_melon");
    EXPECT_TRUE(shelf(StoreTab::PLANT).starts_with("plant_1_1 plant_1_3 plant_1_5 plant_2_1"));
    EXPECT_TRUE(shelf(StoreTab::PREMIUM).ends_with("premium_6"));

    const std::string chest = "golden_chest chess_key_golden chess_key_silver";
    EXPECT_EQ(shelf(StoreTab::OFFERS), chest);
    injector()
        .get<inventory::InventoryItemAssetsList>()
        ->getAsset("items_stardust")
        ->itemInstance()
        ->give(1, why_);
    injector().get<questsGoals::IQuestGoal>("item_cauldron_found")->suspend(nullptr);
    // One stardust given and one goal suspended add an entry at each end; the three in between
    // keep their order.
    EXPECT_EQ(shelf(StoreTab::OFFERS), "item_cauldron " + chest + " items_stardust");

    EXPECT_EQ(shelf(StoreTab::CHEST), "() () () other_append_chest_slot");
    fill(0, "plant_1_1");
    fill(2, "plant_1_5");
    scale("chest_size").setValue(4);
    // The item of slot 2 stands before that of slot 0 and the empty slots follow. Size 4 adds a
    // fourth pair of brackets before the offer of one more.
    EXPECT_EQ(shelf(StoreTab::CHEST), "(plant_1_5) (plant_1_1) () () other_append_chest_slot");
    scale("chest_size").setValue(12);
    EXPECT_FALSE(shelf(StoreTab::CHEST).ends_with("other_append_chest_slot"));
    EXPECT_THROW(injector().get<IStore>()->getTabListByIndex(6), NoMatchError);
}

TEST_F(StoreTest, ASlotIsSoldOnce) {
    chest::IChestSlot& slot = fill(0, "decor_1_6");
    const int before = nuts().amount();
    const auto sell = [&] { injector().get<chest::NtfChestSlotSellClicked>()->call(slot); };
    sell();
    answer(view::WindowResult::CLOSE);
    EXPECT_TRUE(slot.itemClass());
    // Both clicks come before an answer, so one item gets two confirmations. It must be paid once:
    // 96 nuts, not 192.
    sell();
    sell();
    answer(view::WindowResult::SUCCESS);
    answer(view::WindowResult::SUCCESS);
    EXPECT_FALSE(slot.itemClass());
    EXPECT_EQ(nuts().amount(), before + 96);
}

TEST_F(StoreTest, ItOpensWhereThePlayerIsWantedAndClosesForNewDecor) {
    const auto store = injector().get<IStore>();
    const auto item = injector().get<inventory::InventoryItemAssetsList>()->getAsset("decor_1_2");
    // The tab asked for and the wanted item disagree on purpose. The item wins, and the window
    // shows the very list object of DECOR.
    store->show(StoreTab::FOOD, item->itemInstance());
    wait(1);
    const auto opened = windows().selectWindows<view::store::StoreView>();
    ASSERT_EQ(opened.size(), 1u);
    EXPECT_EQ(opened[0]->scrollContainer().items().get(),
              store->getTabList(*StoreTab::DECOR).get());
    EXPECT_TRUE(opened[0]->scrollToItem(*item->itemInstance()));
    item->itemInstance()->give(1, why_);
    wait(1);
    EXPECT_TRUE(windows().selectWindows<view::store::StoreView>().empty());
}

TEST_F(StoreTest, TheWantedCardComesIntoSight) {
    const auto last = injector().get<inventory::InventoryItemAssetsList>()->getAsset("decor_6_6");
    injector().get<IStore>()->show(nullptr, last->itemInstance());
    wait(2);
    const auto opened = windows().selectWindows<view::store::StoreView>();
    ASSERT_EQ(opened.size(), 1u);
    // Scrolled by more than one width, the window has left its first view behind, so the card was
    // really brought in.
    EXPECT_GT(opened[0]->scrollContainer().scrollX(), opened[0]->scrollContainer().width());
}

}  // namespace
}  // namespace model::store
