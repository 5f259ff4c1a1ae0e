#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "data/offers.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "platform/core/logger.h"
#include "rewards/model/offers/offer_item.h"
#include "utils/collections/viewed_array_list.h"

namespace model::offers {

class OfferItemAssetsList final : public assets::AssetStorage<OfferItemAsset> {
public:
    OfferItemAssetsList(assets::IAssetsContainer& container, XmlElement& element);
};

/// An `Offer` of offer.xml.
class OfferAsset final : public assets::AssetItem {
public:
    OfferAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), items(make<OfferItemAssetsList>(*this, element)) {}

    const Ref<OfferItemAssetsList> items;
};

class OfferAssetsList final : public assets::AssetStorage<OfferAsset> {
public:
    OfferAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Offer") {}

    const Ref<OfferAsset>& getOfferAsset(std::string_view name) const { return getAsset(name); }
};

/// The cards of one offer, in the order of the file; the disabled ones too.
class Offer final : public virtual Object {
public:
    explicit Offer(const std::vector<Ref<IOfferItem>>& items)
        : items_(make<ViewedArrayList>(items)) {}

    ListOf<IOfferItem> itemsView() const { return items_; }

private:
    const Ref<ViewedArrayList> items_;
};
using IOffer = Offer;

/// What an item has given.
struct OfferProduct {
    OfferType* type;
    std::string offerId;
    std::string offerProductId;
};
using IOfferProduct = OfferProduct;

/// The catalogue: the lists of things that windows show as cards.
class Offers final : public IOffersJournal {
public:
    explicit Offers(Inject in) : injector_(in.injector()), assets_(in), logger_(in) {}

    /// Their names, in the order of the file.
    std::vector<std::string> offers() const;
    /// Always the same object for a name. An unknown one is empty.
    Ref<IOffer> getOffer(const std::string& name);

    void log(OfferType* type, const std::string& offerId,
             const std::string& offerProductId) override {
        onOfferProduced.dispatch({type, offerId, offerProductId});
    }
    Signal<const IOfferProduct&> onOfferProduced;

private:
    std::vector<Ref<IOfferItem>> createItems(const std::string& offer);

    Injector& injector_;
    Later<OfferAssetsList> assets_;
    Ref<ILogger> logger_;
    std::map<std::string, Ref<Offer>> offers_;
};
using IOffers = Offers;

}  // namespace model::offers
