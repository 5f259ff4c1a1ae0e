/*
 * Checks how decor moves between the home and the slots of the chest. Both are read as short
 * texts, one for the slots in order and one for what stands in the home, so that a piece that is
 * lost or doubled shows at once. Requests go in as notifications, just as dropping a piece or
 * tapping a slot would send them. Changing the size of the chest shows what happens when it
 * shrinks, fills up or can't grow any more.
 */
#include "rewards/model/chest/chest.h"

#include "home/model/decor/decor_list.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "rewards/rewards_test.h"

namespace model::chest {
namespace {

class ChestTest : public RewardsTest {
protected:
    void SetUp() override {
        RewardsTest::SetUp();
        arriveHome();
    }

    IChest& chest() const { return *injector().get<IChest>(); }
    /// "plant_1_1 - -"
    std::string slots() const {
        // An empty slot is written as "-", so gaps and the order of the slots can be compared too.
        std::string names;
        for (const auto& each : chest().slots()) {
            names +=
                (names.empty() ? "" : " ") + (each->itemClass() ? each->itemClass()->name() : "-");
        }
        return names;
    }
    std::string standing() const {
        std::string names;
        for (const auto& each : injector().get<decor::IDecorList>()->decorList()) {
            // Each name is followed by a space, so expected texts end with one, unlike those of
            // slots().
            names += each->name() + " ";
        }
        return names;
    }
    /// New decor, dropped onto the chest at once.
    void store(const std::string& name) {
        const auto item = injector().get<inventory::InventoryItemAssetsList>()->getAsset(name);
        // The piece first joins the home's decor. If the chest has no room for it, it stays there
        // and appears in standing().
        const auto made = injector().get<decor::IDecorList>()->createDecor(
            cast<inventory::DecorInventoryItemAsset>(item));
        injector().get<NtfDecorPlacedIntoChest>()->call(*made);
    }
};

TEST_F(ChestTest, DecorGoesIntoASlotAndComesBack) {
    int told = 0;
    injector().get<NtfDecorPlacedIntoChestSuccessfully>()->add(nullptr,
                                                               [&](decor::IDecor&) { ++told; });
    store("plant_1_1");
    store("premium_1");
    EXPECT_EQ(slots(), "plant_1_1 premium_1 -");
    EXPECT_EQ(standing(), "");
    // Both pieces fill a slot, but the success is told for just one of them.
    EXPECT_EQ(told, 1);
    EXPECT_EQ(amountOf("premium_1"), 1);
    EXPECT_EQ(chest().filledChestSlots()->value(), 2);

    int counted = 0;
    injector().get<decor::NtfDecorAdded>()->add(
        nullptr, [&](decor::IDecor&) { counted = amountOf("plant_1_1"); });
    injector().get<NtfChestSlotExtractClicked>()->call(*chest().slots()[0]);
    EXPECT_EQ(counted, 1) << "it isn't in both places";
    // Both moves must be on the disk already, since the game gets no orderly end.
    crashAndStart();
    EXPECT_EQ(slots(), "- premium_1 -");
    EXPECT_EQ(standing(), "plant_1_1 ");
}

TEST_F(ChestTest, AChestThatShrinksKeepsWhatLiesInIt) {
    scale("chest_size").setValue(5);
    for (const char* each : {"plant_1_1", "decor_1_2", "plant_1_3", "decor_1_4"}) store(each);
    // Leaves a gap in the second slot, so that shrinking has something to close.
    injector().get<NtfChestSlotExtractClicked>()->call(*chest().slots()[1]);
    EXPECT_EQ(slots(), "plant_1_1 - plant_1_3 decor_1_4 -");
    scale("chest_size").setValue(3);
    // From 5 slots to 3: the three pieces move together and none is dropped. The next one finds no
    // room and stays in the home.
    EXPECT_EQ(slots(), "plant_1_1 plant_1_3 decor_1_4");
    store("decor_1_6");
    EXPECT_EQ(slots(), "plant_1_1 plant_1_3 decor_1_4");
    EXPECT_EQ(standing(), "decor_1_2 decor_1_6 ");
}

TEST_F(ChestTest, AFullChestOffersOneMoreSlotWhileItCanGrow) {
    profile().coins(profile::Currency::SPECIAL)->setAmount(100, why_);
    const auto fill = [this] {
        while (chest().hasEmptySlot()) store("plant_1_1");
    };
    fill();
    // The chest is full, so this piece waits in the home while a window offers another slot.
    store("decor_1_2");
    EXPECT_EQ(standing(), "decor_1_2 ");
    wait(1);
    ASSERT_TRUE(windows().topWindow());
    // Agreeing buys the slot and puts the waiting piece into it without another drop.
    windows().topWindow()->close(view::WindowResult::SUCCESS);
    wait(1);
    EXPECT_EQ(slots(), "plant_1_1 plant_1_1 plant_1_1 decor_1_2");
    EXPECT_EQ(standing(), "");

    // At 12 the chest can't grow, so a full one has no slot to offer.
    scale("chest_size").setValue(12);
    fill();
    store("decor_1_4");
    wait(1);
    // A line says why, and goes by itself.
    EXPECT_TRUE(windows().topWindow());
    wait(5);
    EXPECT_EQ(windows().topWindow(), nullptr);
    EXPECT_EQ(standing(), "decor_1_4 ");
    const auto slot =
        injector().get<inventory::InventoryItemAssetsList>()->getAsset("other_append_chest_slot");
    // Starts as true, so the test also fails if no answer comes.
    bool bought = true;
    slot->itemInstance()
        ->buyRequest(*injector().get<inventoryExchange::IInventoryExchange>(), 1)
        ->handle(nullptr,
                 [&](inventoryExchange::IPurchaseResult& result) { bought = result.success(); });
    EXPECT_FALSE(bought);
    // Just the one slot was paid for, 100 - 10 = 90; the refused purchase took nothing.
    EXPECT_EQ(profile().coins(profile::Currency::SPECIAL)->amount(), 90);
}

}  // namespace
}  // namespace model::chest
