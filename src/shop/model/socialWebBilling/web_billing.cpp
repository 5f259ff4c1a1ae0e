/*
 * Asks the game server what a social network's page sells and turns each record of the answer into
 * a product that the bank can show. requestProducts() sends the query, and its handler builds one
 * WebBankProduct per record. A product reads all its fields once, in its constructor, and keeps
 * the purchaser it was given. Buying goes back out through that purchaser, with the product itself
 * as the argument.
 */
#include "shop/model/socialWebBilling/web_billing.h"

#include <algorithm>
#include <cctype>

#include "rewards/model/drop/drop_source.h"
#include "screens/model/displayImage/no_image.h"
#include "screens/view/windows/error_lines.h"
#include "shop/model/bank/bank_assets.h"
#include "social/model/social/social_proxy.h"
#include "utils/async/async_results.h"
#include "utils/functional/converters.h"

namespace model::socialWebBilling {
namespace {

using bank::BankItemCategory;
using bank::BankTag;
using bank::VirtualPrice;

std::string inLowerCase(std::string text) {
    // std::tolower() is undefined for negative values, which a plain char can have, hence the
    // unsigned parameter.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

/// "BANK,,SET"
std::vector<BankItemCategory*> readCategories(const std::string& text) {
    std::vector<BankItemCategory*> categories;
    for (const std::string& each : split(inLowerCase(text), ",", SIZE_MAX)) {
        // "BANK,,SET" is split into "bank", "" and "set". The empty part is left out, which gives
        // two categories; an empty text gives none.
        if (!each.empty()) categories.push_back(BankItemCategory::parse(each));
    }
    return categories;
}

/// The server sends the rewards as a data file would have them.
Ref<rewards::IDisplayRewards> readRewards(Injector& injector, const std::string& text) {
    // XML allows a single root, while the text may hold several rewards or none. An empty text
    // becomes an empty root and can still be parsed.
    const auto document = XmlElement::parse("<root>" + text + "</root>");
    return injector.get<assets::AssetEnvironmentRoot>()
        ->read<bank::WebBankProductAsset>("billing/products", *document)
        ->displayRewards;
}

/// A product as the server describes it.
class WebBankProduct final : public bank::IBankProduct, public drop::IDropRequestGroup {
public:
    // textOf() gives "" for a missing field, so a product without title, tag or category can still
    // be built from its record.
    WebBankProduct(Injector& injector, std::string network, Ref<IWebProductPurchaser> purchaser,
                   const ValueRecord& product)
        : network_(std::move(network)),
          purchaser_(std::move(purchaser)),
          id_(textOf(product, "productId")),
          title_(make<text::JustText>(textOf(product, "title"))),
          tag_(BankTag::parse(inLowerCase(textOf(product, "tag")), BankTag::BASIC)),
          categories_(readCategories(textOf(product, "category"))),
          virtualPrice_(textOf(product, "virtualPrice")),
          displayPrice_(textOf(product, "displayPrice")),
          rewards_(readRewards(injector, textOf(product, "rewards"))),
          subscriptionDuration_(product.get("subscriptionDuration").toInt()) {
        const std::string figure = textOf(product, "animatedImage");
        // Without a name the NoImage from the field's initialiser stays.
        if (!figure.empty()) image_ = bank::createProductIcon(injector, {}, figure);
    }

    std::string dropGroupName() const override { return id_; }

    std::string bankId() const override { return network_; }
    std::string productId() const override { return id_; }
    BankTag* tag() const override { return tag_; }
    bool inCategory(const BankItemCategory* category) const override {
        // Compares pointers, not names, so it relies on parse() handing out the shared category
        // objects.
        return std::ranges::find(categories_, category) != categories_.end();
    }
    Ref<text::ITextItem> title() const override { return title_; }
    // No description is read from the server's record, so the title serves for both.
    Ref<text::ITextItem> description() const override { return title_; }
    Ref<text::ITextItem> price() const override {
        // The player sees the network's price. The virtual price is kept apart from it and has its
        // own getter.
        return make<text::JustText>(Value(displayPrice_.price).toText());
    }
    Ref<text::ITextItem> currency() const override {
        return make<text::JustText>(displayPrice_.currency);
    }
    Ref<displayImage::IImage> image() const override { return image_; }
    VirtualPrice virtualPrice() const override { return virtualPrice_; }
    Ref<rewards::IDisplayRewards> displayRewards() const override { return rewards_; }
    Ref<ITrigger> available() const override { return StaticTrigger::TRUE; }
    int subscriptionDuration() const override { return subscriptionDuration_; }
    int subscriptionBonus() const override { return 0; }
    std::string filter() const override { return {}; }
    Ref<ISuspendable> forceToAvailable() const override { return NoSuspendable::INSTANCE; }

    Ref<IAsyncResult> requestPurchase(const Ref<ISuspendable>& waiting) override {
        // Passes itself on as a counted reference, so the product has to be held by a Ref already.
        return purchaser_->purchaseProduct(waiting, this);
    }

private:
    // Static, because the constructor calls it while the members are still being initialised.
    static std::string textOf(const ValueRecord& product, const char* key) {
        const Value found = product.get(key);
        return found.isNone() ? "" : found.toText();
    }

    const std::string network_;
    // Shared by all products of one request.
    const Ref<IWebProductPurchaser> purchaser_;
    const std::string id_;
    const Ref<text::ITextItem> title_;
    BankTag* const tag_;
    const std::vector<BankItemCategory*> categories_;
    const VirtualPrice virtualPrice_;
    /// What the network asks for, in its own currency.
    const VirtualPrice displayPrice_;
    const Ref<rewards::IDisplayRewards> rewards_;
    const int subscriptionDuration_;
    Ref<displayImage::IImage> image_ = displayImage::NoImage::INSTANCE;
};

}  // namespace

// The hosting page is optional and may be null, so its use has to be guarded.
WebBilling::WebBilling(Inject in) : injector_(in.injector()), service_(in), page_(in.optional()) {}

Ref<IAsyncResult> WebBilling::requestProducts(const Ref<social::ISocialProxy>& network,
                                              const Ref<IWebProductPurchaser>& purchaser) {
    // The network's key serves twice: as a segment of the query's path and as the bankId() of each
    // product.
    const std::string key = network->socialKey();
    const auto query = service_->resource("billing")->segment(key)->resource("products")->get();
    if (page_) query->param("locale", page_->call("tarnwickgame.getLocale"));
    const auto result = make<PromiseResult>();
    // The answer comes after this method has returned, so key and purchaser are captured by value.
    const auto read = [this, key, purchaser](const Ref<IPromise>& promise, const Value& error,
                                             const Value& reply) {
        const ValueRecord* answer = service::resultOf(reply);
        const Value list = answer ? answer->get("products") : Value();
        // Without a list the request fails, with the error of the service if there is one and a
        // plain "error" otherwise. An empty list is a success with no products.
        if (!list.list()) return promise->error(error.isNone() ? "error" : error);
        std::vector<Value> products;
        for (const Value& each : list.list()->items) {
            // The throw comes before complete(), so one bad entry spoils the whole answer and no
            // shortened list gets out.
            if (!each.record()) throw DataError("A product is no record");
            products.push_back(make<WebBankProduct>(injector_, key, purchaser, *each.record()));
        }
        promise->complete(Value::makeList(products));
    };
    make<service::ServiceAsyncResult>(query)->handle(this, promiseCall(result, read));
    return result;
}

}  // namespace model::socialWebBilling
