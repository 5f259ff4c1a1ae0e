/*
 * Wires the catalogue of offers into the injector. When static data is requested, a command loads
 * offer.xml into an `OfferAssetsList`; the catalogue and the health offer become singletons, the
 * configs of the neighbouring rewards are run from here, and the mediators tie the views to their
 * models.
 */
#include "rewards/model/offers/offers_config.h"

#include "rewards/model/offers/ad_offers.h"
#include "rewards/model/offers/health_offer.h"
#include "rewards/model/offers/offers.h"
#include "rewards/model/offersDaily/daily.h"
#include "rewards/model/returnRewards/return_rewards.h"
#include "rewards/view/offers/health_offer_view.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/variables/variables.h"

namespace model::offers {
namespace {

class LoadOfferStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        // The daily bonus reads this storage too: its days are the items of the offer named
        // "daily", in their order there.
        appendXMLStorage<OfferAssetsList>(assets().xmlDataFile("offer.xml"));
    }
};

}  // namespace

void OffersConfig::configure() {
    command<NtfRequestStaticData, LoadOfferStaticData>();
    map<IOffers>().toSingleton();
    // Players' tables have the group under this spelling.
    map<variables::IVariables>("offers").toProvider(make<variables::VariablesProvider>("offerst"));
    map<IHealthOffer>().toSingleton();
    Config::configure<AdOffersConfig, offersDaily::OffersDailyConfig,
                      returnRewards::ReturnRewardConfig>();

    using namespace view::offers;
    mediator<IOfferDIsplayItem, OfferItemMediator>();
    mediator<HealthOfferView, HealthOfferMediator>();
    mediator<HealthTimerView, HealthTimerMediator>();
}

}  // namespace model::offers
