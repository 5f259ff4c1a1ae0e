/*
 * Turns the elements of two data files into typed, constant values. A profile holds lists of
 * coins, flags and scales, each read from the profile's own element, and only the profile
 * "default" is handed out by `getProfile`. A second storage maps a currency and an amount to the
 * picture of a heap. The fields are filled by their initializers, so they are read in the order in
 * which they are declared.
 */
#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "player/model/flags/flag_assets.h"
#include "player/model/profile/property_scale.h"
#include "services/model/profile/default_profile.h"

namespace model::displayImage {
class IImage;
}

namespace model::profile {

// ---- profile.xml

/// What a new player has of a currency: <coins name="common">100</coins>.
class ProfileCoinsAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    Currency* const currency = Currency::parse(name());
    // A negative number counts as 0: -5 gives 0, 100 stays 100.
    const int value = std::max(toInt32(textToNumber(getValue())), 0);
};

// The <coins> elements of one profile, looked up by the name of the currency.
class ProfileCoinsAssetsList final : public assets::AssetStorage<ProfileCoinsAsset> {
public:
    ProfileCoinsAssetsList(assets::IAssetsContainer& container, XmlElement& profile)
        : AssetStorage(container, profile, "coins") {}
};

// The limits, the start and the speed of one scale. The initializers only read the numbers; `init`
// checks them.
class ProfilePropertyScaleAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;
    // Throws for a scale without a name, with a number that isn't finite, or with min above max.
    void init() override;

    // A scale that names no mode is spent.
    PropertyScaleMode* const defaultMode =
        PropertyScaleMode::parse(getAttrubute("defaultMode", "spend"));
    const double min = getFirstNumber("min", 0);
    const double max = getFirstNumber("max");
    // Has to stay below `max`, which it falls back on: max="5" without a default gives 5.
    const double default_ = getFirstNumber("default", max);
    /// Per minute.
    const double spendPerUnit = getFirstNumber("spendPerUnit", 0);
    // With a rate of 0 the scale stands still in the mode that uses it.
    const double restPerUnit = getFirstNumber("restPerUnit", 0);
    /// While this flag is on, the scale runs the other way. May be empty.
    const std::string modeOppositeFlag = getFirst("modeOppositeFlag", "");
};

class ProfilePropertyScaleAssetsList final
    : public assets::AssetStorage<ProfilePropertyScaleAsset> {
public:
    ProfilePropertyScaleAssetsList(assets::IAssetsContainer& container, XmlElement& profile)
        : AssetStorage(container, profile, "propertyScale") {}
};

class ProfileAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    const Ref<ProfileCoinsAssetsList> coins = make<ProfileCoinsAssetsList>(*this, element());
    const Ref<flags::FlagAssetsList> flags = make<flags::FlagAssetsList>(*this, element());
    const Ref<ProfilePropertyScaleAssetsList> propertyScales =
        make<ProfilePropertyScaleAssetsList>(*this, element());
};

// Serves as the `IDefaultProfile` too, so start amounts can be asked for without knowing the
// assets.
class ProfileAssetsList final : public assets::AssetStorage<ProfileAsset>, public IDefaultProfile {
public:
    ProfileAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "profile") {}

    const Ref<ProfileAsset>& getProfile() const { return getAsset("default"); }
    // 0 for a currency that the default profile doesn't list.
    int startAmount(const Currency* currency) const override;
};

// ---- currencyImagesMap.xml

/// The pictures of a heap of coins, from an amount on.
class CurrencyImageAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;

    Currency* const currency = getFirstEnum<Currency>("currency");
    const int amount = getFirstInt("amount");
    const std::string inventoryImage = getFirst("inventoryImage");
    // A file name without its ending; ".png" is added when the picture is made.
    const std::string bankSetImage = getFirst("bankSetImage");
};

class CurrencyImagesAssetsList final : public assets::AssetStorage<CurrencyImageAsset> {
public:
    CurrencyImagesAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "CurrencyImage") {}

    /// The picture of the last heap in the file whose amount is reached; an empty one when there is
    /// none.
    Ref<displayImage::IImage> inventoryImageOf(const Currency* currency, int amount) const {
        return imageOf(currency, amount, &CurrencyImageAsset::inventoryImage);
    }
    Ref<displayImage::IImage> bankSetImageOf(const Currency* currency, int amount) const {
        return imageOf(currency, amount, &CurrencyImageAsset::bankSetImage);
    }

private:
    // `picture` chooses the field that holds the file name, so both kinds of picture share one
    // search.
    Ref<displayImage::IImage> imageOf(const Currency* currency, int amount,
                                      const std::string CurrencyImageAsset::*picture) const;
};

}  // namespace model::profile
