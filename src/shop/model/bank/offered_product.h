#pragma once

#include "datafiles/model/text/live_texts.h"
#include "screens/model/displayImage/image_proxy.h"
#include "services/model/settings/local_settings.h"
#include "shop/model/bank/bank.h"

namespace model::bank {

/// Remembers on this device how products looked, so that they can be shown before a store has
/// answered.
class BankProductCache final : public virtual Object {
public:
    explicit BankProductCache(Inject in) : injector_(in.injector()), settings_(in) {}

    void put(const IBankProductView& product);
    /// "title", "description", "price" or "currency"; "..." for what was never seen.
    Ref<text::ITextItem> text(const std::string& productId, const std::string& name) const;
    Ref<rewards::IDisplayRewards> rewards(const std::string& productId) const;

private:
    Injector& injector_;
    Ref<settings::ILocalSettings> settings_;
};

/// A product as the bank hands it out: it tells the bank of its purchases, and may be found later.
class OfferedProduct final : public IAsyncBankProduct {
public:
    OfferedProduct(Ref<Bank> bank, std::string productId)
        : bank_(std::move(bank)), productId_(std::move(productId)) {}

    /// The stores have answered: null when none has it.
    void setProduct(const Ref<IBankProduct>& product);
    /// Shows what the cache remembers of the product until the stores have answered.
    void standBy(const BankProductCache& cache);

    Ref<ITrigger> ready() const override { return ready_; }

    std::string bankId() const override { return product_ ? product_->bankId() : ""; }
    std::string productId() const override { return productId_; }
    BankTag* tag() const override { return product_ ? product_->tag() : BankTag::BASIC; }
    bool inCategory(const BankItemCategory* category) const override {
        return product_ && product_->inCategory(category);
    }
    Ref<text::ITextItem> title() const override { return title_; }
    Ref<text::ITextItem> description() const override { return description_; }
    Ref<text::ITextItem> price() const override { return price_; }
    Ref<text::ITextItem> currency() const override { return currency_; }
    Ref<displayImage::IImage> image() const override { return image_; }
    VirtualPrice virtualPrice() const override {
        return product_ ? product_->virtualPrice() : VirtualPrice();
    }
    Ref<rewards::IDisplayRewards> displayRewards() const override {
        return product_ ? product_->displayRewards() : standByRewards_;
    }
    Ref<ITrigger> available() const override { return available_; }
    int subscriptionDuration() const override {
        return product_ ? product_->subscriptionDuration() : 0;
    }
    int subscriptionBonus() const override { return product_ ? product_->subscriptionBonus() : 0; }
    std::string filter() const override { return product_ ? product_->filter() : ""; }

    Ref<ISuspendable> forceToAvailable() const override { return forceToAvailable_; }
    Ref<IAsyncResult> requestPurchase(const Ref<ISuspendable>& waiting) override;

private:
    const Ref<Bank> bank_;
    const std::string productId_;
    Ref<IBankProduct> product_;
    Ref<rewards::IDisplayRewards> standByRewards_ = rewards::NoDisplayReward::INSTANCE;
    const Ref<text::TextItemProxy> title_ = make<text::TextItemProxy>();
    const Ref<text::TextItemProxy> description_ = make<text::TextItemProxy>();
    const Ref<text::TextItemProxy> price_ = make<text::TextItemProxy>();
    const Ref<text::TextItemProxy> currency_ = make<text::TextItemProxy>();
    const Ref<displayImage::ImageProxy> image_ = make<displayImage::ImageProxy>();
    const Ref<Trigger> available_ = make<Trigger>();
    const Ref<Trigger> ready_ = make<Trigger>();
    const Ref<SuspendableProxy> forceToAvailable_ = make<SuspendableProxy>();
};

}  // namespace model::bank
