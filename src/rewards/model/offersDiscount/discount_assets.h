#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/asset_storage.h"
#include "datafiles/assets/xml/interval_asset.h"
#include "screens/model/displayImage/assets/picture_asset.h"

namespace model::billing {
class BillingStatistic;
}

namespace model::offersDiscount {

/// A `Discount` of the platform's discount.xml: for a while, one product of the bank is sold in
/// place of a dearer one.
class DiscountAsset final : public assets::AssetItem {
public:
    DiscountAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element) {}

    // Products of the bank, by their ids.
    const std::string baseBankItemProductId = getFirst("baseBankItemProductId");
    const std::string discountBankItemProductId = getFirst("discountBankItemProductId");
    /// Shown as it is written.
    const std::string discountValue = getFirst("discountValue");

    Ref<displayImage::IImage> smallIcon() const { return smallIcon_->createImage(); }
    Ref<displayImage::IImage> mainItemIcon() const { return mainItemIcon_->createImage(); }
    Ref<displayImage::IImage> discountPercentIcon() const {
        return discountPercentIcon_->createImage();
    }
    Ref<displayImage::IImage> bankProductIcon() const { return bankProductIcon_->createImage(); }

    /// How long it lasts, and how long before its end the player is reminded.
    const Ref<assets::IntervalAsset> interval =
        getFirstAssetItem<assets::IntervalAsset>("interval");
    const Ref<assets::IntervalAsset> notifyInterval =
        getFirstAssetItem<assets::IntervalAsset>("notifyInterval");

private:
    using Picture = Ref<displayImage::PictureAsset>;
    Picture picture(const char* tag) { return getFirstAssetItem<displayImage::PictureAsset>(tag); }

    const Picture smallIcon_ = picture("smallIcon");
    const Picture mainItemIcon_ = picture("mainItemIcon");
    const Picture discountPercentIcon_ = picture("discountPercentIcon");
    const Picture bankProductIcon_ = picture("bankProductIcon");
};

class DiscountAssetsList final : public assets::AssetStorage<DiscountAsset> {
public:
    DiscountAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Discount") {}
    /// Null when the platform's file lacks it.
    Ref<DiscountAsset> find(const std::string& id) const {
        return hasAsset(id) ? getAsset(id) : nullptr;
    }
};

/// A discount for players whose last purchase was that product; an empty one is none.
class DiscountCaseAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;
    const std::string discountId = getFirst("discountId", "");
    const std::string lastPurchase = getFirst("lastPurchase", "");
};

/// A `DiscountOffer` of discount_offers.xml: which discount suits the player.
class DiscountOfferAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    const Ref<assets::IntervalAsset> offerInterval =
        getFirstAssetItem<assets::IntervalAsset>("offerInterval");
    /// The discount of the first case that fits; null for none.
    Ref<DiscountAsset> getDiscount(const billing::BillingStatistic& purchases) const;

private:
    const std::vector<Ref<DiscountCaseAsset>> cases_ = getAssetsList<DiscountCaseAsset>("Case");
};

class DiscountOfferAssetsList final : public assets::AssetStorage<DiscountOfferAsset> {
public:
    DiscountOfferAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "DiscountOffer") {}
};

}  // namespace model::offersDiscount
