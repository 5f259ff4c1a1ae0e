/*
 * Describes rewards made of inventory items and additional pictures, and shows them in a drop
 * window as a queued task. The asset reads both lists from its element and turns them into drop
 * infos, while the task hands its infos to the window and waits for it to close.
 */
#include "rewards/model/rewards/reward_item.h"

#include "player/model/inventory/inventory_item_asset.h"
#include "screens/model/displayImage/just_image.h"

namespace model::rewards {

RewardItemsAsset::RewardItemsAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      items_(assetsFromStorage<inventory::InventoryItemAssetsList>("rewardItem")),
      images_(getPropertyList("rewardImage")) {}

// The infos of the items come first, then one for each picture name. The pictures exist just here
// and have no part in `getCoinsChange` or `rewardImage`.
drop::DropInfos RewardItemsAsset::getRewards(const EventContext& context) const {
    drop::DropInfos infos =
        drop::DropSourceInfoFromInventoryItem::MAP_WITH_CONTEXT(items_, context);
    for (const std::string& each : images_) {
        const auto picture =
            make<displayImage::JustImage>(env().injector().get<IGameAssets>(), each + ".png");
        infos.push_back(make<drop::DropSourceInfo>(picture, each, true, "event"));
    }
    return infos;
}

// Gives each item once to a fresh tally and reads the sum from it. An item listed twice counts
// twice.
int RewardItemsAsset::getCoinsChange(Currency* currency, const EventContext& context) const {
    const auto tally = env().injector().create<Rewards>();
    for (const auto& each : items_) tally->giveInventoryItem(each, 1, context);
    return tally->getCoinsChange(currency);
}

Ref<displayImage::IImage> RewardItemsAsset::rewardImage() const {
    if (items_.empty()) return displayImage::NoImage::INSTANCE;
    return items_.front()->image();
}

// Hands the rewards over and leaves the task's own list empty. Any result of the window releases
// `done`, so the queue goes on however it was closed.
void GiveItemsReward::start(const Ref<ISuspended>& done) {
    const auto window = drop_->displayDropWindow(context_, std::exchange(rewards_, {}));
    window->windowResult()->handle(this, [done](auto&&...) { done->release(); });
}

std::string GiveItemsReward::toString() const {
    return "GiveItemsReward(" + context_->toString() + "," + std::to_string(priority_) + ")";
}

}  // namespace model::rewards
