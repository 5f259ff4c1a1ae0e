/*
 * Runs a real game and checks how the player's items are counted, bought, saved and marked with
 * badges. A purchase goes through the exchange as a request, and its answer is gathered as text in
 * told_, perhaps only after a window was answered or a listener let go. Tests read that text, then
 * the nuts and the item amounts, to see that both sides of the trade agree. Several then restart
 * the game, so anything checked after that must have come from the disk.
 */
#include "player/model/inventory/inventory.h"

#include "datafiles/model/rules/rule_assets.h"
#include "datafiles/model/text/text_item.h"
#include "platform/system/file.h"
#include "player/model/inventory/items_test.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/inventoryNotify/inventory_notify.h"
#include "utils/text/format.h"

namespace model::inventory {
namespace {

using namespace inventoryExchange;

// Turns the answer of a purchase, which may come late, into text that a test can compare at any
// time.
class InventoryTest : public ItemsTest {
protected:
    /// What the buyer is told, once he is: "ok", "lacks common".
    const std::string& buy(const std::string& name, int count = 1) {
        // Returns the same told_ as await(), so compare the text before the next purchase clears
        // it.
        return await(*item(name).buyRequest(*injector().get<IInventoryExchange>(), count));
    }
    const std::string& await(IBuyRequest& request) {
        // Cleared before the request is handled, so an empty text means that no answer has come
        // yet. The callback keeps writing into told_ after this method has returned, which lets a
        // test read a late answer from there.
        told_.clear();
        request.handle(nullptr, [this](IPurchaseResult& result) {
            const auto* money = dynamic_cast<NotEnoughMoney*>(&result);
            // Appends instead of assigning, so a second answer to one request would show, as in
            // "okok".
            told_ += money ? "lacks " + money->currency->name() : result.toString();
        });
        return told_;
    }
    bool showsWayToNuts() const { return stage().findByName("#group4") != nullptr; }

    std::string told_;
};

// The rule asks for at least 2. The first pass gives one item, so 1 >= 2 is false; the second
// gives another, so 2 >= 2 is true. The direct check and the followed trigger must agree both
// times.
TEST_F(InventoryTest, ARuleCountsWhatThePlayerHas) {
    const auto list = read<rules::RuleAssetsList>(
        "<a><Rule type='inventory'><inventoryItem>items_stardust</inventoryItem><cmp>ge</cmp>"
        "<amount>2</amount></Rule></a>");
    const auto followed = list->createInstance();
    for (const bool enough : {false, true}) {
        item("items_stardust").give(1, why_);
        EXPECT_EQ(list->check(), enough);
        EXPECT_EQ(followed->active()->triggerValue(), enough);
    }
    followed->release();
}

TEST_F(InventoryTest, EveryItemHasItsPictureAndItsTextsInAllLanguages) {
    for (text::Language* language : text::Language::getList()) {
        speak(language);
        wait(0.5);
        for (const auto& each : injector().get<InventoryItemAssetsList>()->list()) {
            // A text that still contains "inventory_" is taken for a key that found no
            // translation.
            EXPECT_EQ(each->title()->render().find("inventory_"), std::string::npos)
                << each->name();
            // All decor is described alike.
            EXPECT_TRUE(cast<DecorInventoryItemAsset>(each) ||
                        each->description()->render().find("inventory_") == std::string::npos)
                << each->name();
            EXPECT_TRUE(File::installation().at(each->imageSource()).exists()) << each->name();
        }
    }
}

TEST_F(InventoryTest, AFileThatLacksSomethingIsRefused) {
    // Each fragment ends the opening tag itself, so it can vary attributes and children alike. The
    // first becomes <inventoryItem name='a' category='toy'></inventoryItem>.
    for (const std::string each : {"category='toy'>", "category='food'>", "category='decor'>",
                                   "category='gameBonus'><type>powerup_bomb</type>",
                                   "category='other'><provider>recipe</provider><goal>no</goal>"}) {
        EXPECT_THROW(read<InventoryItemAssetsList>("<data><inventoryItem name='a' " + each +
                                                   "</inventoryItem></data>"),
                     DataError)
            << each;
    }
}

TEST_F(InventoryTest, AnItemFollowsItsRowWhoeverChangesIt) {
    using Row = dataStorage::UserInventoryRecord;
    // This reference belongs to the game as it runs now. After comeBackAfter() the item is looked
    // up again instead.
    IInventoryItem& bombs = item("powerup_bomb");
    bombs.give(3, why_);
    EXPECT_THROW(bombs.take(4, why_), Error);
    EXPECT_THROW(bombs.give(-1, why_), Error);
    // Takes the row away behind the item's back. The item must then report 0 and not the 3 it was
    // given, and must also pick up the row with 7 that comes next: 7 - 2 = 5.
    tables().remove(tables().list<Row>().items().at(0));
    EXPECT_EQ(bombs.amount(), 0);
    tables().insert<Row>("powerup_bomb", 7);
    bombs.take(2, why_);
    comeBackAfter(0);
    EXPECT_EQ(item("powerup_bomb").amount(), 5);
    item("powerup_bomb").take(5, why_);
    // Taking the last 5 removes the row, so an item the player has none of leaves no row with a
    // zero.
    EXPECT_TRUE(tables().list<Row>().items().empty());
}

// Two packs of 3 bombs are bought with 100 + 900 nuts. Each message reads the nuts at the moment
// of the gift, and the very first already finds 0, so payment comes before unpacking. The bombs
// name the pack as their cause, and the packs themselves are told last.
TEST_F(InventoryTest, APackIsPaidThenUnpackedUnderOneCause) {
    std::string heard;
    injector().get<NtfInventoryItemGived>()->add(nullptr, [&](IInventoryItemChangedResult& gift) {
        heard += format("%d %s for %s, %d left;", gift.changed(), gift.inventoryItem()->toString(),
                        gift.context()->args()->getProperty("item").toText(), nuts().amount());
    });
    scale("level").setValue(10);
    nuts().give(900, why_);
    EXPECT_EQ(buy("powerup_bomb_pack", 2), "ok");
    EXPECT_EQ(heard,
              "3 powerup_bomb for powerup_bomb_pack, 0 left;"
              "3 powerup_bomb for powerup_bomb_pack, 0 left;"
              "2 powerup_bomb_pack for powerup_bomb_pack, 0 left;");
}

TEST_F(InventoryTest, APurchaseThatFailsSaysWhyAndChangesNothing) {
    arriveHome();
    scale("level").setValue(16);
    EXPECT_EQ(buy("powerup_super_hammer"), "item_is_locked");
    EXPECT_EQ(buy("powerup_crown_bomb"), "not_for_sale");
    EXPECT_EQ(buy("powerup_bomb", -1), "not_for_sale");
    // No answer yet: the request stays open while the bank is shown. Its answer, "lacks special",
    // lands in told_ only after the player goes back.
    EXPECT_EQ(buy("powerup_hammer", 3), "") << "he is in the bank";
    wait(3);
    press(Key::Back);
    wait(2);
    EXPECT_EQ(told_, "lacks special");
    // Only a lack of common coins shows the way to nuts, so it must be absent here and appear
    // after the next purchase.
    EXPECT_FALSE(showsWayToNuts());
    EXPECT_EQ(buy("powerup_bomb"), "lacks common");
    wait(1);
    EXPECT_TRUE(showsWayToNuts());
    EXPECT_EQ(nuts().amount(), 100);
    EXPECT_EQ(item("powerup_bomb").amount() + item("powerup_hammer").amount(), 0);
}

TEST_F(InventoryTest, OnlyAYesToTheQuestionPays) {
    arriveHome();
    scale("health").setValue(0);
    // Leaves the request open and waits a second, so that the window with the question is there to
    // be tapped. The answer is read from told_ after the tap.
    const auto ask = [this] {
        await(*item("other_health_full").buy(*injector().get<IInventoryExchange>(), 1));
        wait(1);
    };
    const profile::ICoins& crystals = *profile().coins(profile::Currency::SPECIAL);

    ask();
    tap("#button_close");
    EXPECT_EQ(told_, "cancel");
    EXPECT_EQ(crystals.amount(), 20);

    ask();
    tap("#button_confirm");
    EXPECT_EQ(told_, "ok");
    // The yes costs 10 of the 20 crystals and fills the health from 0 to 5; the earlier cancel
    // cost nothing.
    EXPECT_EQ(crystals.amount(), 10);
    EXPECT_EQ(scale("health").value(), 5);
}

TEST_F(InventoryTest, APurchaseEndsWhateverItsListenersDo) {
    Ref<ISuspended> bank;
    // The listener holds the order up, so buy() comes back with an empty text. The purchase goes
    // on when the hold is released.
    Slot listener = injector().get<NtfInventoryItemBuyRequest>()->add(
        nullptr, [&](IInventoryItemBuyRequest& order) { bank = order.suspend(nullptr); });
    EXPECT_EQ(buy("food_porridge"), "");
    bank->release();
    EXPECT_EQ(told_, "ok");
    // Without this the next order would be held up too and give no answer.
    listener.remove();

    listener = injector().get<NtfInventoryItemGived>()->add(nullptr, [] { throw Error("spilt"); });
    EXPECT_EQ(buy("food_porridge"), "error");
    // The listener's error must not leave the buyer without an answer, but it must still be
    // reported exactly once. The exchange counts the reported errors and empties the list in one
    // go.
    EXPECT_EQ(std::exchange(uncaught_, {}).size(), 1u);
    listener.remove();

    // This listener answers the order itself, and the buyer gets that very answer.
    injector().get<NtfInventoryItemBuyRequest>()->add(nullptr, [](IInventoryItemBuyRequest& order) {
        order.dispatchResult(PurchaseResult::FOOD_BOARD_IS_FULL);
    });
    EXPECT_EQ(buy("food_porridge"), "food_board_is_full");
    comeBackAfter(0);
    // The three orders together took 10 of the 100 nuts the player starts with, and the restart
    // shows that this was saved.
    EXPECT_EQ(nuts().amount(), 90);
}

TEST_F(InventoryTest, AKilledPurchaseLeavesTheCoinsOrTheItem) {
    scale("level").setValue(10);
    nuts().give(100, why_);
    // Copies the disk at the worst moment, when the coins have just changed and the purchase is
    // not over. Even with a save forced here, the game started from that copy must have all 200
    // nuts and no bomb, never a payment without its item.
    injector().get<profile::NtfCoinsChanged>()->add(nullptr, [this] {
        application_->ending.dispatch();  // saves all that may be saved
        rememberDisk();
    });
    buy("powerup_bomb");
    startFromRememberedDisk();
    EXPECT_EQ(nuts().amount(), 200);
    EXPECT_EQ(item("powerup_bomb").amount(), 0);

    buy("powerup_bomb");
    // Now nothing forces a save. A tenth of a second after the purchase, the disk must already
    // hold both halves of it: 0 nuts and 1 bomb.
    wait(0.1);
    rememberDisk();
    startFromRememberedDisk();
    EXPECT_EQ(nuts().amount(), 0);
    EXPECT_EQ(item("powerup_bomb").amount(), 1);
}

TEST_F(InventoryTest, ALevelGivesBadgesToWhatItUnlocks) {
    scale("level").setValue(5);
    // The same level again must not add a second badge: food_jam is expected once in the list.
    scale("level").setValue(5);
    scale("level").setValue(18);  // past the salad, and onto a fruit that is hidden
    comeBackAfter(0);
    const auto badges = injector().get<inventoryNotify::IInventoryNotify>();
    EXPECT_EQ(badges->unlockedFood()->names(), std::vector<std::string>{"food_jam"});
    EXPECT_TRUE(badges->isMarkedTab(1) && !badges->isMarkedTab(0) && !badges->isMarkedTab(5));

    arriveHome();
    const DisplayObject* sign = stage().findByName("#store_notify");
    ASSERT_TRUE(sign);
    // Keeps the smallest width seen in 15 seconds, 150 looks of 0.1 s, because a single look could
    // miss the moment when the sign shrinks.
    double narrowest = 1;
    for (int i = 0; i < 150; ++i) {
        wait(0.1);
        narrowest = std::min(narrowest, sign->scaleX());
    }
    EXPECT_LT(narrowest, 0.9) << "it catches the eye";

    badges->inventoryItemViewed(*item("food_jam").asset());
    EXPECT_FALSE(badges->isMarker(*item("food_jam").asset()));
}

}  // namespace
}  // namespace model::inventory
