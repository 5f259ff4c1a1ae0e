/*
 * Turns the product and reward records of data files into objects that can be shown and paid out.
 * Each product builds its list of rewards while it is parsed, and the storage stamps it with the
 * id of its store. A reward is either coins or an item, and its methods branch on whether the item
 * is set. The list shows its rewards in a container, or gives them all through a single drop
 * window.
 */
#include "shop/model/bank/bank_assets.h"

#include <algorithm>
#include <numeric>

#include "datafiles/model/text/live_texts.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "player/model/profile/profile.h"
#include "screens/model/displayImage/animated_image.h"
#include "screens/model/displayImage/just_image.h"
#include "utils/async/async_results.h"

namespace model::bank {
namespace {

using rewards::DisplayRewardType;
using rewards::RewardImageSize;

class BankProductFabric final : public assets::IItemsFabric<BankProductAsset> {
public:
    explicit BankProductFabric(const std::string& bankId) : bankId_(bankId) {}
    Ref<BankProductAsset> createAssetItem(assets::IAssetsContainer& container,
                                          XmlElement& element) const override {
        return make<BankProductAsset>(container, element, bankId_);
    }

private:
    // A reference and not a copy, so the string has to outlive the fabric.
    const std::string& bankId_;
};

}  // namespace

// Splits a text at its first blank: "4.99 USD" gives the price 4.99 and the currency "USD". The
// number has to come first, without blanks before it. An empty text leaves both fields at their
// defaults.
VirtualPrice::VirtualPrice(std::string_view text) {
    const size_t space = text.find_first_of(" \t\n\r");
    if (!text.empty()) price = textToNumber(text.substr(0, space));
    const size_t code = text.find_first_not_of(" \t\n\r", space);
    // Without a blank, or with nothing but blanks after the number, the currency keeps its
    // default. Otherwise it is all the rest of the text.
    if (space < text.size() && code < text.size()) currency = text.substr(code);
}

// ---- Rewards.

BankReward::BankReward(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element), amount_(getFirstInt("amount")) {
    // Decides which one of currency_ and item_ is set; the other stays null, and the rest of the
    // class relies on that. An unknown type throws, so no reward exists with neither kind chosen.
    const std::string type = getAttrubute("type");
    if (type == "coins") {
        currency_ = getFirstEnum<profile::Currency>("item");
    } else if (type == "item") {
        item_ = assetFromStorage<inventory::InventoryItemAssetsList>("item");
    } else {
        throw NoMatchError(type);
    }
}

const Ref<profile::ICoins>& BankReward::coins() const {
    // Looked up at the first use, so parsing a reward doesn't need the profile. Call this only for
    // coins, because an item has no currency to ask for.
    if (!coins_) coins_ = env().injector().get<profile::IProfile>()->coins(currency_);
    return coins_;
}

DisplayRewardType* BankReward::type() const {
    // Has to come first: an item has no currency and would otherwise end up as BASIC.
    if (item_) return item_->bankSetCategory();
    if (currency_ == profile::Currency::COMMON) return DisplayRewardType::COMMON;
    if (currency_ == profile::Currency::SPECIAL) return DisplayRewardType::SPECIAL;
    return DisplayRewardType::BASIC;
}

Ref<displayImage::IImage> BankReward::getImage(RewardImageSize* size) const {
    // Creates an empty entry for a new size, which the next line fills through the reference. The
    // sizes are compared as pointers.
    auto& image = images_[size];
    if (!image) image = createImage(size);
    return image;
}

Ref<displayImage::IImage> BankReward::createImage(const RewardImageSize* size) const {
    // Coins choose their picture by the amount and ignore the size. An item has pictures for two
    // sizes and the empty image for others.
    if (!item_) return coins()->bankSetImageOf(amount_);
    if (size == RewardImageSize::BANK_SET) return item_->bankSetImage();
    if (size == RewardImageSize::INVENTORY_ITEM) return item_->image();
    return displayImage::NoImage::INSTANCE;
}

Ref<text::ITextItem> BankReward::amount() const {
    if (!item_) return make<text::JustText>(std::to_string(amount_));
    // An item brings its own text, into which the amount is put as a variable; coins show just the
    // number, such as "100".
    return make<text::SuperTextItem>(item_->bankSetText())->envConst("amount", amount_);
}

Ref<drop::IDropSourceInfo> BankReward::toDropSourceInfo() const {
    if (!item_) return make<drop::DropSourceInfoFromCurrency>(coins(), amount_);
    return make<drop::DropSourceInfoFromInventoryItem>(item_, amount_);
}

Ref<ISuspended> DisplayRewardsFromBankRewardsList::display(
    rewards::IDisplayRewardsContainer& container) {
    // Clears what an earlier list has left, so that rewards don't pile up.
    container.clearDisplayRewards();
    for (const Ref<BankReward>& each : rewards_) container.appendDisplayReward(each);
    // The container may be gone before the handle is released, hence the weak reference. The
    // callback empties the whole container, so release the handle before another list is shown
    // there, or that one vanishes too.
    return make<SuspendedWithCallback>([area = Weak(&container)] {
        if (area) area->clearDisplayRewards();
    });
}

Ref<IAsyncResult> DisplayRewardsFromBankRewardsList::give(const EventContext& context,
                                                          drop::IDrop& drop) {
    // With nothing to give no window opens, and the result has already succeeded.
    if (rewards_.empty()) return SuccessedAsyncResult::TRUE;
    drop::DropInfos infos;
    for (const Ref<BankReward>& each : rewards_) infos.push_back(each->toDropSourceInfo());
    // The result is that of the drop effect, so it comes later than this call returns.
    return drop.displayDropWindow(context, infos)->dropEffectComplete();
}

int DisplayRewardsFromBankRewardsList::getCoinsReward(profile::Currency* currency) const {
    return std::accumulate(rewards_.begin(), rewards_.end(), 0,
                           [&](int sum, const Ref<BankReward>& each) {
                               // Rewards in another currency add 0. With rewards of 100 and 50
                               // SPECIAL and 20 COMMON, the sum for SPECIAL is 150.
                               return sum + each->getCoinsReward(currency);
                           });
}

// ---- Products.

BankProductAsset::BankProductAsset(assets::IAssetsContainer& container, XmlElement& element,
                                   std::string bank)
    : WebBankProductAsset(container, element),
      bankId(std::move(bank)),
      productImage(createProductIcon(env().injector(), getFirst("productImage"),
                                     getFirst("animatedImage", ""))),
      tag(getFirstEnum("tag", BankTag::BASIC)),
      virtualPrice(getFirst("virtualPrice", "")),
      subscriptionDuration(getFirstInt("subscriptionDuration", 0)),
      subscriptionBonus(getFirstInt("subscriptionBonus", 0)),
      filter(getFirst("filter", "")),
      categories_(getEnumList<BankItemCategory>("category")) {}

bool BankProductAsset::inCategory(const BankItemCategory* category) const {
    // Compares pointers, as a category is a shared object. A null category is not a wildcard here:
    // callers that want all products must skip the check.
    return std::ranges::find(categories_, category) != categories_.end();
}

Ref<displayImage::IImage> createProductIcon(Injector& injector, const std::string& productImage,
                                            const std::string& animatedImage) {
    // The animated figure wins when both are named. Only the still picture gets a file ending; the
    // animation is passed on by its bare name.
    if (animatedImage.empty()) {
        return make<displayImage::JustImage>(injector.get<IGameAssets>(), productImage + ".png");
    }
    return make<displayImage::AnimatedImage>(
        injector.get<displayAnimation::IDisplayAnimationsFactory>(), injector.get<Clock>(),
        animatedImage);
}

// Each Product element goes through the fabric, which is how the products learn the store that the
// derived lists name.
BankProductAssetsList::BankProductAssetsList(assets::IAssetsContainer& container,
                                             XmlElement& document, const std::string& bankId)
    : AssetStorage(container, document, "Product", BankProductFabric(bankId)) {}

}  // namespace model::bank
