/*
 * Checks rewards outside the drop window: what a record is worth, how a queued reward is paid, how
 * shown rewards are written as text, and how coins count up as they fly. The tests use the
 * player's real inventory and purse, so they can tell a reward that is merely shown from one that
 * is owned.
 */
#include "rewards/rewards_test.h"

#include "platform/display/images.h"
#include "rewards/model/rewards/coins_in_basket.h"
#include "rewards/model/rewards/display_rewards.h"
#include "rewards/model/rewards/reward_item.h"

namespace model::rewards {
namespace {

TEST_F(RewardsTest, ARecordKnowsWhatItsItemsAreWorth) {
    const auto reward = read<RewardItemsAsset>(
        "<Quest><rewardImage>map</rewardImage><rewardItem>common_coins_pack_1x</rewardItem>"
        "<rewardItem>common_coins_pack_2x</rewardItem></Quest>");
    EXPECT_EQ(reward->getCoinsChange(Currency::COMMON, why_), 330);
    EXPECT_EQ(reward->getCoinsChange(Currency::SPECIAL, why_), 0);
    // Asking for the worth pays nothing: the purse still holds what it began with.
    EXPECT_EQ(nuts().amount(), 100);
    Lines targets;
    for (const Info& each : reward->getRewards(why_)) targets.push_back(each->dropTarget());
    // The two items give an entry each, and a third one follows them with a target of its own.
    EXPECT_EQ(targets, (Lines{"common_coins", "common_coins", "event"}));
}

TEST_F(RewardsTest, AQueuedRewardIsThePlayersFromTheMomentItIsQueued) {
    const auto queued = [&] {
        const auto reward =
            read<RewardItemsAsset>("<Quest><rewardItem>powerup_bomb</rewardItem></Quest>");
        return make<GiveItemsReward>(&drops(), why_, reward, 20);
    };
    // The reward is made and let go without ever being started. Making it is enough for the player
    // to own the item, even after a crash.
    queued();
    crashAndStart();
    EXPECT_EQ(amountOf("powerup_bomb"), 1);

    wait(3);
    const auto queue = make<AsyncQueue>(0);
    queue->register_(queued());
    // A reward with no items has nothing to tap away, so it must finish by itself or the queue
    // would never complete.
    queue->register_(make<GiveItemsReward>(&drops(), why_, NoRewardItem::INSTANCE, 30));
    queue->start(nullptr);
    wait(1);
    EXPECT_FALSE(queue->completed()->triggerValue());
    tap("#image");
    EXPECT_TRUE(queue->completed()->triggerValue());
    wait(2);
    crashAndStart();
    // Showing the reward doesn't pay it again: one bomb from each of the two that were made.
    EXPECT_EQ(amountOf("powerup_bomb"), 2);
}

TEST_F(RewardsTest, AnAreaFollowsReplacedRewardsAndWritesThemDownAsTheyWereRead) {
    const std::string text =
        R"([["basic","model.displayImage.impl::JustImageFactory","powerup_bomb.png","x3"],)"
        R"(["common","model.displayImage.impl::NoImageFactory","","110"]])";
    const auto area = make<SerializableDisplayRewards>();
    const auto proxy = make<DisplayRewardsProxy>();
    const auto shown = proxy->display(*area);
    // The area was attached while the proxy was still empty, so it has to follow the change. Its
    // text must match the source to the letter.
    proxy->setRewards(make<DisplayRewardsFromString>(injector(), text));
    EXPECT_EQ(area->toString(), text);
    // After the release the area is emptied, and rewards set later no longer reach it.
    shown->release();
    proxy->setRewards(make<DisplayRewardsFromString>(injector(), text));
    EXPECT_EQ(area->toString(), "[]");
    EXPECT_THROW((void)make<DisplayRewardsFromString>(injector(), "[[1]]"), Error);
}

TEST_F(RewardsTest, AHeapOfCoinsCountsUpPortionByPortionFromTheTop) {
    wait(3);
    const auto heap = make<Container>();
    stage().addChild(heap);
    for (const double y : {0, 40, 80, 120}) {
        const auto coin = make<Quad>(20, 20);
        coin->setPosition(300, 300 + y);
        heap->addChild(coin);
    }
    const auto flight = injector().get<flyaway::IFlyAway>();
    CoinsInBasket(*heap, nuts(), 10, *flight, true);
    flight->apply();
    std::vector<int> shown;
    for (int tick = 0; tick < 240; ++tick, wait(1.0 / 60)) shown.push_back(nuts().displayAmount());
    // Only neighbours that are equal are removed, so the order in which the amounts were shown
    // stays visible.
    shown.erase(std::unique(shown.begin(), shown.end()), shown.end());
    // The 10 nuts are first taken off the shown amount of 100. Four coins bring 2.5 each, and the
    // sums are cut to whole numbers: 92.5 shows as 92, then 95, 97 and 100.
    EXPECT_EQ(shown, (std::vector{90, 92, 95, 97, 100}));
}

}  // namespace
}  // namespace model::rewards
