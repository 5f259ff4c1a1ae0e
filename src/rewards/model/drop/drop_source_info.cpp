/*
 * Tells how each ready-made reward looks, where it flies and how it is paid. The currency and item
 * rewards keep no picture or name of their own: they ask the coins or the item at each call, and
 * nothing is given before `apply`.
 */
#include "rewards/model/drop/drop_source_info.h"

#include "player/model/inventory/inventory_item.h"
#include "player/model/profile/coins.h"

namespace model::drop {

std::string DropSourceInfo::toString() const {
    return "DropSourceInfo(dropTarget=" + target_ + " image=" + image_->toString() +
           " dropName=" + name_ + ")";
}

// ---- Coins.

Ref<IImage> DropSourceInfoFromCurrency::image() const {
    return coins_->inventoryImageOf(amount_);
}

// Also the name in the saved claim, so whoever pays that claim after a restart has to find the
// coins by it.
std::string DropSourceInfoFromCurrency::dropName() const {
    return coins_->currency()->name();
}

std::string DropSourceInfoFromCurrency::dropTarget() const {
    return coins_->currency()->flyAwayTarget();
}

void DropSourceInfoFromCurrency::apply(const EventContext& context) {
    coins_->give(amount_, context);
}

// ---- Items.

DropInfos DropSourceInfoFromInventoryItem::MAP_WITH_CONTEXT(const std::vector<Item>& items,
                                                            const EventContext& context) {
    // One reward of amount 1 for each entry, in the same order: an item listed twice gives two
    // rewards, not one of 2.
    DropInfos infos;
    for (const Item& each : items) {
        infos.push_back(make<DropSourceInfoFromInventoryItem>(each, 1, context));
    }
    return infos;
}

Ref<IImage> DropSourceInfoFromInventoryItem::image() const {
    return item_->image();
}

std::string DropSourceInfoFromInventoryItem::dropName() const {
    return item_->name();
}

std::string DropSourceInfoFromInventoryItem::dropTarget() const {
    return item_->flyAwayTarget();
}

void DropSourceInfoFromInventoryItem::apply(const EventContext& context) {
    item_->itemInstance()->give(amount_, context_ ? context_ : context);
}

}  // namespace model::drop
