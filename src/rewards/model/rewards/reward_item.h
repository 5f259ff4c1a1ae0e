#pragma once

#include <string>
#include <utility>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "player/model/rewards/rewards.h"
#include "rewards/model/drop/drop.h"
#include "utils/workflow/async_queue.h"

namespace model::rewards {

/// What a quest, a task or a chapter gives.
class IRewardItem : public virtual Object {
public:
    virtual drop::DropInfos getRewards(const EventContext& context) const = 0;
    /// How many coins of the currency that would add.
    virtual int getCoinsChange(Currency* currency, const EventContext& context) const = 0;
};

class NoRewardItem final : public IRewardItem {
public:
    static const Ref<NoRewardItem> INSTANCE;

    drop::DropInfos getRewards(const EventContext&) const override { return {}; }
    int getCoinsChange(Currency*, const EventContext&) const override { return 0; }
};
inline const Ref<NoRewardItem> NoRewardItem::INSTANCE = make<NoRewardItem>();

/// The children `rewardItem` and `rewardImage` of a record, read over the record's own element. The
/// second kind is a picture that flies to the events and gives nothing.
class RewardItemsAsset final : public assets::AssetItem, public IRewardItem {
public:
    RewardItemsAsset(assets::IAssetsContainer& container, XmlElement& element);

    drop::DropInfos getRewards(const EventContext& context) const override;
    int getCoinsChange(Currency* currency, const EventContext& context) const override;
    /// The picture of the first item, or the empty one.
    Ref<displayImage::IImage> rewardImage() const;

private:
    const std::vector<Ref<inventory::InventoryItemAsset>> items_;
    const std::vector<std::string> images_;
};

/// Shows rewards in the drop window when its turn in a queue has come, and lasts until the player
/// has seen them. They are promised from the moment it is made, so make it in the transaction that
/// earns them, once.
class GiveItemsReward final : public IAsyncQueueTask {
public:
    GiveItemsReward(Ref<drop::IDrop> drop, EventContext context, Ref<IRewardItem> rewardItem,
                    int priority)
        : drop_(std::move(drop)),
          context_(std::move(context)),
          item_(std::move(rewardItem)),
          priority_(priority) {}
    void init() override { rewards_ = drop_->promise(context_, item_->getRewards(context_)); }

    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return priority_; }
    std::string toString() const override;

private:
    const Ref<drop::IDrop> drop_;
    const EventContext context_;
    const Ref<IRewardItem> item_;
    const int priority_;
    drop::DropInfos rewards_;
};

}  // namespace model::rewards
