/*
 * Checks the player's coins from several sides: the amounts and their saved rows, the messages
 * about changes, the sum on display, and the pictures and prices built on them. Changes go through
 * give() and take() with a cause, or straight into the tables as a merge would do it. A restart
 * then shows what was really kept.
 */
#include <climits>

#include "player/model/price/prices.h"
#include "player/model/profile/profile_assets.h"
#include "player/model/profile/profile_test.h"
#include "screens/model/displayImage/no_image.h"
#include "screens/view/windows/merge/data_merge_window.h"
#include "utils/text/format.h"

namespace model::profile {
namespace {

using CoinsTest = ProfileTest;
using dataStorage::UserCoinsRecord;

TEST_F(CoinsTest, ChangesAreToldWithTheirCauseAndKept) {
    std::string told;
    injector().get<NtfCoinsChanged>()->add(
        nullptr, [&](Currency* currency, const ValueChange& by, const Ref<IEventContext>& why) {
            told += format("%s %d>%d %s;", currency->name(), by.lastValue, by.currentValue,
                           why->name());
        });
    // Giving nothing is no change and must not be told. The command with "many" and the custom
    // coins below leave no message either, so just two are expected.
    nuts().give(0, why_);
    nuts().take(100, why_);
    run("giveCoins", {"7", "special"});
    run("giveCoins", {"many", "special"});
    profile().customCoins("tries", 5)->take(1, why_);
    EXPECT_EQ(told, "common 100>0 test;special 20>27 test;");

    comeBackAfter(0);
    EXPECT_EQ(nuts().amount(), 0);
    EXPECT_EQ(profile().coins(Currency::SPECIAL)->amount(), 27);
    // The second argument is only the amount to begin with. The saved 5 - 1 = 4 wins over the 9.
    EXPECT_EQ(profile().customCoins("tries", 9)->amount(), 4);
}

TEST_F(CoinsTest, WhatIsRefusedChangesNothing) {
    EXPECT_THROW(nuts().take(101, why_), Error);
    EXPECT_THROW(nuts().take(-1, why_), Error);
    EXPECT_THROW(nuts().give(-1, why_), Error);
    EXPECT_THROW(nuts().give(1, nullptr), Error);
    EXPECT_EQ(nuts().amount(), 100);
    // 100 + INT_MAX doesn't fit into an int, so the amount stops at INT_MAX.
    nuts().give(INT_MAX, why_);
    EXPECT_EQ(nuts().amount(), INT_MAX) << "it doesn't wrap around";
}

TEST_F(CoinsTest, WhatStillFliesIsNotShown) {
    // Together 120 of the 100 nuts are held back, and the display stops at 0 instead of showing
    // -20. Releasing the large sum twice counts once: 100 - 30 = 70. The real amount stays at 100
    // throughout.
    const auto small = nuts().suspendSum(30), large = nuts().suspendSum(90);
    EXPECT_EQ(nuts().displayAmount(), 0);
    large->release();
    large->release();
    EXPECT_EQ(nuts().displayAmount(), 70);
    EXPECT_EQ(nuts().amount(), 100);
}

TEST_F(CoinsTest, ARowThatAMergeReplacesOrRemovesIsFoundAgain) {
    // Asks the tables anew at each call, so a test never holds on to a row that was removed.
    const auto rows = [this] {
        return tables().select<UserCoinsRecord>(
            [](const UserCoinsRecord& row) { return row.currency == "common"; });
    };
    // The coins must let go of the old row and count on from the new one: 640 + 1 = 641.
    tables().remove(rows().at(0));
    tables().insert<UserCoinsRecord>("common", 640);
    wait(0.1);
    nuts().give(1, why_);
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_EQ(rows()[0]->amount.get(), 641);

    // With no row at all, the last known amount goes on: 641 + 1 = 642, and it must be saved again
    // to survive the restart.
    tables().remove(rows()[0]);
    nuts().give(1, why_);
    comeBackAfter(0);
    EXPECT_EQ(nuts().amount(), 642);
}

TEST_F(CoinsTest, ASavedGameWithoutARowShowsWhatItWouldGoOnWith) {
    wait(4);
    const auto server = make<dataStorage::DataProxy>();
    // The row says 0 special coins, and that is shown as it is. The common coins have no row, so
    // the window shows the 100 that a player starts with.
    server->insert<UserCoinsRecord>("special", 0);
    injector().create<view::DataMergeWindow>()->display(make<dataStorage::DataProxy>(), server);
    wait(1);
    EXPECT_EQ(textOf("#commonCoins"), "100");
    EXPECT_EQ(textOf("#specialCoins"), "0");
}

TEST_F(CoinsTest, AnAmountShowsTheLastHeapThatItReaches) {
    // 80 is the first amount of the next heap. Amounts past the last limit keep the biggest
    // picture, and -1 reaches none.
    EXPECT_EQ(nuts().inventoryImageOf(79)->serializeToString(), "common_coins_pack_min.png");
    EXPECT_EQ(nuts().inventoryImageOf(80)->serializeToString(), "common_coins_pack_1x.png");
    EXPECT_EQ(nuts().inventoryImageOf(1'000'000)->serializeToString(), "common_coins_pack_4x.png");
    EXPECT_EQ(nuts().bankSetImageOf(-1), displayImage::NoImage::INSTANCE);
}

TEST_F(CoinsTest, MultipliedPricesAreRoundedUp) {
    const auto times = [this](const std::string& amount, double factor) {
        const auto base =
            read<price::PriceAsset>("<price currency='special'>" + amount + "</price>");
        return make<price::MultiplePrice>(base, factor)->amount();
    };
    EXPECT_EQ(times("7", 2.5), 18);
    EXPECT_EQ(times("3", 0.8), 3);
    // In doubles 50 * 1.1 is slightly more than 55, so plain rounding up would give 56. By
    // contrast 7 * 2.5 = 17.5 must become 18, and 3 * 0.8 = 2.4 must become 3.
    EXPECT_EQ(times("50", 1.1), 55);
    EXPECT_EQ(times("abc", 2), 0);
    EXPECT_FALSE(make<price::MultiplePrice>(price::NoSell::INSTANCE, 2)->sellable());
}

TEST_F(CoinsTest, CustomPropertiesFollowThePlayer) {
    profile().getCustomProperty("trip", 1)->setValue(4);
    // This name is taken by a scale, so it can't serve as a custom property.
    EXPECT_THROW(profile().getCustomProperty("health", 1), Error);
    comeBackAfter(0);
    EXPECT_EQ(profile().getCustomProperty("trip", 1)->value(), 4);
}

}  // namespace
}  // namespace model::profile
