/*
 * Turns the records of an offer into cards. While the assets load, a factory picks the type of
 * each record; on the first request for an offer, its records become cards, which are kept for
 * later requests. The provider's name steers both steps.
 */
#include "rewards/model/offers/offers.h"

namespace model::offers {
namespace {

/// Leaves an item to its provider, if that has a record of its own.
class OfferItemAssetFactory final : public assets::IItemsFabric<OfferItemAsset> {
public:
    Ref<OfferItemAsset> createAssetItem(assets::IAssetsContainer& container,
                                        XmlElement& element) const override {
        Injector& injector = container.env().injector();
        const XmlElement* provider = element.first("provider");
        // A provider without a reader of its own is normal: the record is then a plain one, and
        // the provider is used only for making the card.
        if (provider && injector.has<IOfferItemAssetProvider>(provider->text)) {
            return injector.get<IOfferItemAssetProvider>(provider->text)
                ->createOfferAsset(container, element);
        }
        return make<OfferItemAsset>(container, element);
    }
};

}  // namespace

OfferItemAssetsList::OfferItemAssetsList(assets::IAssetsContainer& container, XmlElement& element)
    : AssetStorage(container, element, "OfferItem", OfferItemAssetFactory()) {}

std::vector<std::string> Offers::offers() const {
    std::vector<std::string> names;
    for (const Ref<OfferAsset>& each : assets_->list()) names.push_back(each->name());
    return names;
}

// The cards are made once per name, so later callers share them and their state. An unknown name
// is kept too, as an offer without cards.
Ref<IOffer> Offers::getOffer(const std::string& name) {
    if (!offers_.contains(name)) offers_.emplace(name, make<Offer>(createItems(name)));
    return offers_.at(name);
}

std::vector<Ref<IOfferItem>> Offers::createItems(const std::string& offer) {
    if (!assets_->hasAsset(offer)) {
        logger_->warn("Значение {0} не найдено в хранилище {1}", {offer, assets_->toString()});
        return {};
    }
    std::vector<Ref<IOfferItem>> items;
    for (const Ref<OfferItemAsset>& each : assets_->getOfferAsset(offer)->items->list()) {
        if (each->provider().empty()) {
            // Without a provider the record itself is the card.
            items.push_back(each);
        } else {
            const auto provider = injector_.get<IOfferItemProvider>(each->provider());
            // The cards get this object as their journal by plain reference, so it must outlive
            // them.
            items.push_back(provider->createOfferItem(each, *this));
        }
    }
    return items;
}

}  // namespace model::offers
