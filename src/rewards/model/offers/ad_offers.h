#pragma once

#include <string>
#include <vector>

#include "datafiles/assets/xml/random_items.h"
#include "player/model/profile/property_scale.h"
#include "rewards/model/drop/drop.h"
#include "rewards/model/offers/offer_item.h"
#include "screens/model/displayImage/image_proxy.h"
#include "services/model/timers/timer.h"
#include "shop/model/bank/bank.h"
#include "shop/model/billing/billing_statistic.h"

namespace model::offers {

/// Gives something for watching an advertisement, which is a product of the bank. So many count
/// within a while; each moves the picture of the card on. Without an advertising service the bank
/// has no such product, and the card isn't offered.
class AdOfferItem : public IOfferItem, public ObservableObject {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "offers";

    void init() override { showPart(); }

    bool enabled() const override;
    Ref<text::ITextItem> title() const override { return asset_->title(); }
    Ref<text::ITextItem> description() const override { return asset_->description(); }
    Ref<displayImage::IImage> image() const override { return image_; }
    OfferState* state() const override { return OfferState::SIMPLE; }
    Ref<price::IPrice> price() const override { return price::NoSell::INSTANCE; }
    bool waitForApply() const override { return true; }
    Ref<IAsyncResult> apply() override;

protected:
    AdOfferItem(Inject in, Ref<OfferItemAsset> asset, IOffersJournal& journal);

    /// Whether the player has a use for it.
    virtual bool wanted() const = 0;
    /// The advertisement was watched: gives the prize, and completes the promise.
    virtual void reward(const Value& result, const Ref<IPromise>& promise) = 0;
    /// The player sees the item fly. `landed` is called when it is his.
    void give(const Ref<inventory::InventoryItemAsset>& item, std::function<void()> landed = {});

    const OfferItemAsset& asset() const { return *asset_; }
    IOffersJournal& journal() const { return journal_; }
    Injector& injector() const { return injector_; }
    bank::IAsyncBankProduct& film() const { return *film_; }
    bool countsMore() const;

private:
    int setting(const char* name) const { return Value(asset_->config().firs(name)).toInt(); }
    std::string key(const char* name) const { return asset_->name() + "." + name; }
    void count();
    void showPart();

    Injector& injector_;
    const Ref<OfferItemAsset> asset_;
    IOffersJournal& journal_;
    Ref<settings::ISettingsIO> state_;
    Ref<timers::ITimer> cooldown_;
    Ref<bank::IAsyncBankProduct> film_;
    const Ref<displayImage::ImageProxy> image_ = make<displayImage::ImageProxy>();
};

/// A life, for a player who has none.
class HealthAdOffer final : public AdOfferItem {
public:
    HealthAdOffer(Inject in, const Ref<OfferItemAsset>& asset, IOffersJournal& journal)
        : AdOfferItem(in, asset, journal), health_(in.named("health")) {}

protected:
    bool wanted() const override { return health_->value() < 1; }
    void reward(const Value& result, const Ref<IPromise>& promise) override;

private:
    Ref<profile::IProfilePropertyScale> health_;
};

class PowerupOfferItemAsset final : public OfferItemAsset {
public:
    PowerupOfferItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : OfferItemAsset(container, element),
          randomItems(make<assets::RandomItems>(*this, element)) {}

    /// The prizes, and how likely each one is.
    const Ref<assets::RandomItems> randomItems;
};

/// A booster before a level, for a player who buys little. There is one for beginners, which also
/// makes the level kinder, and one for all others.
class PowerupAdOffer final : public AdOfferItem {
public:
    static constexpr const char* BEGINNERS = "other_powerup_ad_B";
    static constexpr const char* OTHERS = "other_powerup_ad_C";

    PowerupAdOffer(Inject in, const Ref<OfferItemAsset>& asset, IOffersJournal& journal);

    bool enabled() const override;

protected:
    bool wanted() const override;
    void reward(const Value& result, const Ref<IPromise>& promise) override;

private:
    bool forBeginners() const { return asset().name() == BEGINNERS; }
    void forceRank();

    Ref<profile::IProfilePropertyScale> level_;
    Ref<billing::IBillingStatistic> purchases_;
    Ref<settings::ILocalSettings> settings_;
    /// Held while the card could be used, so that there is a film to show.
    mutable Ref<ISuspended> loading_;
};

/// The cards by the names that offer.xml gives their providers.
class AdOffersConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::offers
