#pragma once

#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "rewards/model/offers/offers.h"
#include "rewards/view/offers/offer_cards.h"
#include "rewards/view/offers/offer_view.h"
#include "social/model/gifts/gifts.h"

namespace view::offers {

/// Every way to get lives: waiting for the next one, goods, the potion and its recipe.
class HealthOfferView final : public OfferView, public IWindowWithFlags {
public:
    HealthOfferView(Inject in, bool withGifts);
    void init() override;

    /// Whether the lives that friends have sent belong into it.
    bool withGifts() const { return withGifts_; }
    Ref<ISet> windowFlags() override { return flags_; }

protected:
    std::string factoryIDFunction(const Value& item) const override;

private:
    const bool withGifts_;
    const Ref<ISet> flags_;
};

/// Lists what is of use to the player now, and closes the window when levels cost no lives.
class HealthOfferMediator final : public Mediator {
public:
    explicit HealthOfferMediator(Inject in)
        : window_(in), offers_(in), gifts_(in), health_(in.named("health")), enterPrice_(in) {}
    void init() override;

private:
    void fill();

    Ref<HealthOfferView> window_;
    Ref<model::offers::IOffers> offers_;
    Ref<model::gifts::IGifts> gifts_;
    Ref<model::profile::IProfilePropertyScale> health_;
    Ref<model::profile::IStatGameEnterPrice> enterPrice_;
};

/// The card of the next free life. It can't be pressed.
class HealthTimerView final : public OfferItemView {
public:
    using OfferItemView::OfferItemView;
    void init() override {
        OfferItemView::init();
        setTouchable(false);
    }
};

/// Counts down to that life.
class HealthTimerMediator final : public Mediator, public ISubscriptional {
public:
    explicit HealthTimerMediator(Inject in) : card_(in), health_(in.named("health")) {}
    void init() override { card_->registerDataSubscribtional(this); }

    void subscribe(const Value& data) override;
    void unsubscribe(const Value&) override;

protected:
    void onDestroy() override { card_->unregisterDataSubscribtional(this); }

private:
    void tick();

    Ref<HealthTimerView> card_;
    Ref<model::profile::IProfilePropertyScale> health_;
    Ref<ISuspended> timer_;
};

/// The card of the recipe. The window stays open under the cauldron.
class HealthRecipeOfferView final : public OfferItemCard {
public:
    using OfferItemCard::OfferItemCard;

protected:
    void follow(model::offers::IOfferItem& item, Object* following) override {
        OfferItemCard::follow(item, following);
        clip_->use_icon()->setVisible(true);
    }
};

}  // namespace view::offers
