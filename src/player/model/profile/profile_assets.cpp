/*
 * Checks the scales of the profile when they are set up, and looks up start amounts and the
 * pictures of heaps.
 */
#include "player/model/profile/profile_assets.h"

#include <cmath>

#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayImage/no_image.h"

namespace model::profile {

void ProfilePropertyScaleAsset::init() {
    if (!hasName()) throw Error("A scale needs a name");
    // One sum tests five numbers at once, since a NaN or an infinity in any of them keeps the sum
    // from being finite.
    if (!std::isfinite(min + max + default_ + spendPerUnit + restPerUnit) || min > max) {
        throw Error("The limits and rates of a scale must be numbers, and min no more than max");
    }
    AssetItem::init();
}

int ProfileAssetsList::startAmount(const Currency* currency) const {
    const ProfileCoinsAssetsList& coins = *getProfile()->coins;
    return coins.hasAsset(currency->name()) ? coins.getAsset(currency->name())->value : 0;
}

Ref<displayImage::IImage> CurrencyImagesAssetsList::imageOf(
    const Currency* currency, int amount, const std::string CurrencyImageAsset::*picture) const {
    // Searches from the end, so the file should list heaps by growing amount: with 1, 100 and 500,
    // an amount of 250 takes the picture of 100.
    const auto heap = std::find_if(list().rbegin(), list().rend(), [&](const auto& each) {
        return each->currency == currency && each->amount <= amount;
    });
    if (heap == list().rend()) return displayImage::NoImage::INSTANCE;
    return make<displayImage::JustImage>(env().injector().get<IGameAssets>(),
                                         (**heap).*picture + ".png");
}

}  // namespace model::profile
