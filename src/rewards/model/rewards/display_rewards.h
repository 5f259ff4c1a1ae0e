#pragma once

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "datafiles/model/text/text_item.h"
#include "player/model/rewards/display_reward_type.h"
#include "player/model/rewards/rewards.h"
#include "rewards/model/drop/drop.h"

// Rewards that are shown before they are given: on a bank card, a discount, a banner.

namespace model::rewards {

using displayImage::IImage;

class RewardImageSize final : public Enum<RewardImageSize> {
public:
    static Constant BANK_SET, INVENTORY_ITEM;
    using Enum::Enum;
};
inline RewardImageSize::Constant RewardImageSize::BANK_SET = define("bankSet");
inline RewardImageSize::Constant RewardImageSize::INVENTORY_ITEM = define("inventoryItem");

/// One reward as it is drawn: a picture with an amount.
class IDisplayReward : public virtual Object {
public:
    virtual DisplayRewardType* type() const = 0;
    virtual Ref<IImage> getImage(RewardImageSize* size) const = 0;
    virtual Ref<text::ITextItem> amount() const = 0;
    virtual Ref<drop::IDropSourceInfo> toDropSourceInfo() const = 0;
};

/// A reward area.
class IDisplayRewardsContainer : public virtual Object {
public:
    virtual void clearDisplayRewards() = 0;
    virtual void appendDisplayReward(const Ref<IDisplayReward>& reward, bool big = false) = 0;
};

/// What a product gives.
class IDisplayRewards : public virtual Object {
public:
    /// Draws them into the area, until the handle is released.
    virtual Ref<ISuspended> display(IDisplayRewardsContainer& container) = 0;
    /// Succeeds when they are paid.
    virtual Ref<IAsyncResult> give(const EventContext& context, drop::IDrop& drop) = 0;
    virtual int getCoinsReward(Currency* currency) const = 0;
};

/// A reward that can only be looked at.
class JustDisplayReward final : public IDisplayReward {
public:
    JustDisplayReward(DisplayRewardType* type, Ref<IImage> bankSetImage, Ref<IImage> inventoryImage,
                      Ref<text::ITextItem> amount)
        : type_(type),
          bankSetImage_(std::move(bankSetImage)),
          inventoryImage_(std::move(inventoryImage)),
          amount_(std::move(amount)) {}

    DisplayRewardType* type() const override { return type_; }
    Ref<IImage> getImage(RewardImageSize* size) const override;
    Ref<text::ITextItem> amount() const override { return amount_; }
    Ref<drop::IDropSourceInfo> toDropSourceInfo() const override;

private:
    DisplayRewardType* const type_;
    const Ref<IImage> bankSetImage_;
    const Ref<IImage> inventoryImage_;
    const Ref<text::ITextItem> amount_;
};

/// Shows and gives nothing.
class NoDisplayReward final : public IDisplayRewards {
public:
    static const Ref<NoDisplayReward> INSTANCE;

    Ref<ISuspended> display(IDisplayRewardsContainer& container) override;
    Ref<IAsyncResult> give(const EventContext&, drop::IDrop&) override;
    int getCoinsReward(Currency*) const override { return 0; }
};
inline const Ref<NoDisplayReward> NoDisplayReward::INSTANCE = make<NoDisplayReward>();

/// Stands for rewards that are replaced now and then. Every area that shows it follows.
class DisplayRewardsProxy final : public IDisplayRewards {
public:
    /// Null is none.
    void setRewards(const Ref<IDisplayRewards>& rewards);

    Ref<ISuspended> display(IDisplayRewardsContainer& container) override;
    Ref<IAsyncResult> give(const EventContext& context, drop::IDrop& drop) override {
        return rewards_->give(context, drop);
    }
    int getCoinsReward(Currency* currency) const override {
        return rewards_->getCoinsReward(currency);
    }

private:
    struct Shown {
        Weak<IDisplayRewardsContainer> container;
        Ref<ISuspended> handle;
    };

    void takeOut(const IDisplayRewardsContainer* container);

    Ref<IDisplayRewards> rewards_ = NoDisplayReward::INSTANCE;
    std::vector<Shown> shown_;
};

/// An area that writes down what is shown in it, so that a product can be shown before the store
/// has answered. Its `toString` is JSON: a row for each reward, with its type, its picture's
/// factory and source, and its amount.
class SerializableDisplayRewards final : public IDisplayRewardsContainer {
public:
    using Row = std::array<std::string, 4>;

    void clearDisplayRewards() override { rows_.clear(); }
    void appendDisplayReward(const Ref<IDisplayReward>& reward, bool big = false) override;
    std::string toString() const override;

private:
    std::vector<Row> rows_;
};

/// Rewards read back from such a text. They can be shown, but not given.
class DisplayRewardsFromString final : public IDisplayRewards {
public:
    /// An empty text has no rows.
    DisplayRewardsFromString(Injector& injector, const std::string& text);

    Ref<ISuspended> display(IDisplayRewardsContainer& container) override;
    Ref<IAsyncResult> give(const EventContext&, drop::IDrop&) override;
    int getCoinsReward(Currency*) const override;

private:
    Injector& injector_;
    std::vector<SerializableDisplayRewards::Row> rows_;
};

}  // namespace model::rewards
