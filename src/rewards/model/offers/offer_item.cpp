/*
 * Reads the record of a card and lets it act as a card itself, taking its texts and picture from
 * one inventory item and its price and purchase from another.
 */
#include "rewards/model/offers/offer_item.h"

#include "datafiles/model/text/live_texts.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "screens/model/displayImage/no_image.h"
#include "utils/async/async_results.h"

namespace model::offers {

using inventory::InventoryItemAsset;
using inventory::InventoryItemAssetsList;

// Only the item names are stored here, and the getters look them up in the inventory on each call.
// `purchaseItem` and `provider` may be missing and are then empty; `displayItem` is read without a
// default.
OfferItemAsset::OfferItemAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      config_(*this, element),
      displayItem_(getFirst("displayItem")),
      purchaseItem_(getFirst("purchaseItem", "")),
      provider_(getFirst("provider", "")) {}

Ref<InventoryItemAsset> OfferItemAsset::displayItem() const {
    return env().injector().get<InventoryItemAssetsList>()->getAsset(displayItem_);
}

// Callers must check for null, as price and apply do.
Ref<InventoryItemAsset> OfferItemAsset::purchaseItem() const {
    if (purchaseItem_.empty()) return nullptr;
    return env().injector().get<InventoryItemAssetsList>()->getAsset(purchaseItem_);
}

Ref<text::ITextItem> OfferItemAsset::title() const {
    return displayItem()->title();
}

Ref<text::ITextItem> OfferItemAsset::description() const {
    return displayItem()->description();
}

Ref<displayImage::IImage> OfferItemAsset::image() const {
    return displayItem()->image();
}

Ref<price::IPrice> OfferItemAsset::price() const {
    if (const auto goods = purchaseItem()) return goods->price();
    return price::NoSell::INSTANCE;
}

// Succeeds at once with an empty value, whatever becomes of the purchase and even if there is
// nothing to buy.
Ref<IAsyncResult> OfferItemAsset::apply() {
    if (const auto goods = purchaseItem()) {
        goods->itemInstance()->buy(*env().injector().get<inventoryExchange::IInventoryExchange>(),
                                   1);
    }
    return make<SuccessedAsyncResult>(Value());
}

Ref<text::ITextItem> DisabledOfferItem::title() const {
    return text::NoText::INSTANCE;
}

Ref<displayImage::IImage> DisabledOfferItem::image() const {
    return displayImage::NoImage::INSTANCE;
}

}  // namespace model::offers
