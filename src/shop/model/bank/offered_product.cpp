/*
 * Lets a bank product be shown before the stores have answered, then puts the real one in its
 * place. The cache keeps a product's rendered texts and rewards in the local settings; standBy
 * reads them back into the same proxies that setProduct fills later, so whoever holds a title or a
 * price keeps the same object across the change. Purchases go on to the real product, and the bank
 * is told of each.
 */
#include "shop/model/bank/offered_product.h"

#include "utils/async/async_results.h"

namespace model::bank {

void BankProductCache::put(const IBankProductView& product) {
    const auto keep = [&](const char* name, const std::string& value) {
        // One key for each part: product "gems" has its title under "gems/title".
        settings_->writeString(product.productId() + "/" + name, value);
    };
    keep("title", product.title()->render());
    keep("description", product.description()->render());
    keep("price", product.price()->render());
    keep("currency", product.currency()->render());
    const auto area = make<rewards::SerializableDisplayRewards>();
    const auto drawn = product.displayRewards()->display(*area);
    // The text has to be taken while the rewards are still drawn; the next line releases them.
    keep("rewards", area->toString());
    drawn->release();
}

Ref<text::ITextItem> BankProductCache::text(const std::string& productId,
                                            const std::string& name) const {
    return make<text::JustText>(settings_->readStringDef(productId + "/" + name, "..."));
}

Ref<rewards::IDisplayRewards> BankProductCache::rewards(const std::string& productId) const {
    return make<rewards::DisplayRewardsFromString>(
        injector_, settings_->readStringDef(productId + "/rewards", ""));
}

void OfferedProduct::setProduct(const Ref<IBankProduct>& product) {
    product_ = product;
    if (product) {
        title_->setText(product->title());
        description_->setText(product->description());
        price_->setText(product->price());
        currency_->setText(product->currency());
        image_->setImage(product->image());
        available_->bind(product->available());
        forceToAvailable_->setSuspendable(product->forceToAvailable());
    }
    // Also set for a null product, since it only says that the stores have answered. It comes
    // last, so that whoever waits for it finds the proxies filled.
    ready_->setTriggerValue(true);
}

void OfferedProduct::standBy(const BankProductCache& cache) {
    title_->setText(cache.text(productId_, "title"));
    description_->setText(cache.text(productId_, "description"));
    price_->setText(cache.text(productId_, "price"));
    currency_->setText(cache.text(productId_, "currency"));
    standByRewards_ = cache.rewards(productId_);
}

Ref<IAsyncResult> OfferedProduct::requestPurchase(const Ref<ISuspendable>& waiting) {
    const Ref<IAsyncResult> result = product_
                                         ? product_->requestPurchase(waiting)
                                         : make<FaultedAsyncResult>("product not found");
    // Also sent without a product: the bank then gets null and a result that has already failed.
    bank_->onTransactionStarted.dispatch({product_, result});
    return result;
}

}  // namespace model::bank
