#pragma once

#include <map>
#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "rewards/model/drop/drop_source_info.h"
#include "shop/model/bank/bank_product.h"

namespace model::bank {

using rewards::EventContext;

/// A `Reward` of a data file: coins of a currency, or an inventory item, and how many.
class BankReward final : public assets::AssetItem, public rewards::IDisplayReward {
public:
    BankReward(assets::IAssetsContainer& container, XmlElement& element);

    rewards::DisplayRewardType* type() const override;
    /// Always the same object for a size.
    Ref<displayImage::IImage> getImage(rewards::RewardImageSize* size) const override;
    Ref<text::ITextItem> amount() const override;
    Ref<drop::IDropSourceInfo> toDropSourceInfo() const override;
    int getCoinsReward(const profile::Currency* currency) const {
        return currency == currency_ ? amount_ : 0;
    }

private:
    const Ref<profile::ICoins>& coins() const;
    Ref<displayImage::IImage> createImage(const rewards::RewardImageSize* size) const;

    /// Null for an item.
    profile::Currency* currency_ = nullptr;
    Ref<inventory::InventoryItemAsset> item_;
    const int amount_;
    mutable Ref<profile::ICoins> coins_;
    mutable std::map<rewards::RewardImageSize*, Ref<displayImage::IImage>> images_;
};

/// The `Reward` children of a record. They are paid through one drop window.
class DisplayRewardsFromBankRewardsList final : public rewards::IDisplayRewards {
public:
    explicit DisplayRewardsFromBankRewardsList(std::vector<Ref<BankReward>> list)
        : rewards_(std::move(list)) {}

    Ref<ISuspended> display(rewards::IDisplayRewardsContainer& container) override;
    Ref<IAsyncResult> give(const EventContext& context, drop::IDrop& drop) override;
    int getCoinsReward(profile::Currency* currency) const override;

private:
    const std::vector<Ref<BankReward>> rewards_;
};

/// A record that has only rewards: what a server or a level gives.
class WebBankProductAsset : public assets::AssetItem {
public:
    WebBankProductAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          displayRewards(make<DisplayRewardsFromBankRewardsList>(
              getAssetsList<BankReward>("Reward"))) {}

    const Ref<rewards::IDisplayRewards> displayRewards;
};

/// A `Product` of a bank file. Its name is the store's id of the product.
class BankProductAsset : public WebBankProductAsset {
public:
    BankProductAsset(assets::IAssetsContainer& container, XmlElement& element, std::string bank);

    bool inCategory(const BankItemCategory* category) const;

    /// The store that sells it.
    const std::string bankId;
    const Ref<displayImage::IImage> productImage;
    BankTag* const tag;
    const VirtualPrice virtualPrice;
    const int subscriptionDuration;
    const int subscriptionBonus;
    const std::string filter;

private:
    const std::vector<BankItemCategory*> categories_;
};
using GenericBankProductAsset = BankProductAsset;

/// The picture of a product: a figure that moves, if it has one.
Ref<displayImage::IImage> createProductIcon(Injector& injector, const std::string& productImage,
                                            const std::string& animatedImage);

/// The products of one store, in the order in which they are shown.
class BankProductAssetsList : public assets::AssetStorage<BankProductAsset> {
protected:
    BankProductAssetsList(assets::IAssetsContainer& container, XmlElement& document,
                          const std::string& bankId);
};
class GooglePlayBankProductAssetsList final : public BankProductAssetsList {
public:
    GooglePlayBankProductAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : BankProductAssetsList(container, document, "gps") {}
};
class ITunesBankProductAssetsList final : public BankProductAssetsList {
public:
    ITunesBankProductAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : BankProductAssetsList(container, document, "itunes") {}
};

}  // namespace model::bank
