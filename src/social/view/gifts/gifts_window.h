/*
 * Declares the gifts window, its cards and the mediators that feed them. The window's mediator
 * hands over the model's list, the window chooses a card for each item, and the card's mediator
 * fills it and handles the tap. The result goes back through the card: its mediator calls
 * dispatchSuccess, which runs the callback that the window supplied.
 */
#pragma once

#include <functional>

#include "rewards/view/offers/offer_cards.h"
#include "rewards/view/offers/offer_view.h"
#include "screens/view/screen/screen_working_status.h"
#include "social/model/gifts/gifts.h"
#include "ui/gift_offer_item.h"
#include "utils/binding/binding_group.h"

namespace view::gifts {

using model::gifts::IGift;

/// The card of a gift from a friend. A tap takes it.
class GiftItemView final : public offers::MediatedCard {
public:
    // The callback comes from the window, so the card can report a success without knowing what
    // follows from it.
    GiftItemView(Inject in, std::function<void()> onSuccess)
        : clip_(ui::gift_offer_item::create(in.injector())), onSuccess_(std::move(onSuccess)) {}
    void init() override;

    ui::gift_offer_item& clipBinding() const { return *clip_; }
    /// The player has got it.
    void dispatchSuccess() const { onSuccess_(); }

private:
    const Ref<ui::gift_offer_item> clip_;
    const std::function<void()> onSuccess_;
};

// Fills the card from its gift and takes the gift on a tap. It registers with the card in init and
// must unregister in onDestroy, so that the card doesn't call a mediator that is gone.
class GiftItemMediator final : public Mediator, public ISubscriptional {
public:
    explicit GiftItemMediator(Inject in) : card_(in), working_(in) {}
    void init() override;

    void subscribe(const Value& data) override;
    void unsubscribe(const Value&) override;

protected:
    void onDestroy() override { card_->unregisterDataSubscribtional(this); }

private:
    void take();

    Ref<GiftItemView> card_;
    // Suspended from the tap until the server has answered.
    Ref<IScreenWorkingStatus> working_;
    // Holds the bindings to the current sender. They are released in unsubscribe, before another
    // gift can come.
    BindingGroup* const bindings_ = hold(make<BindingGroup>());
};

/// All gifts that wait for the player.
class GiftsOfferView final : public offers::OfferView {
public:
    using OfferView::OfferView;
    void init() override;

protected:
    // The name for a gift must match the one registered in init. Other items are left to the base
    // class.
    std::string factoryIDFunction(const Value& item) const override {
        return item.object<IGift>() ? "gift" : OfferView::factoryIDFunction(item);
    }
};

class GiftsOfferMediator final : public Mediator {
public:
    explicit GiftsOfferMediator(Inject in) : window_(in), gifts_(in) {}
    // The model's own list is passed on, not a copy, so this mediator has nothing to release.
    void init() override { window_->setListCollection(gifts_->listView()); }

private:
    Ref<GiftsOfferView> window_;
    Ref<model::gifts::IGifts> gifts_;
};

class ShowGiftsWindow final : public offers::ShowOfferAbstract {
public:
    using ShowOfferAbstract::ShowOfferAbstract;

protected:
    Class offerViewClass() const override { return classOf<GiftsOfferView>(); }
    Ref<IWindow> createOffer() override { return injector().create<GiftsOfferView>(); }
};

}  // namespace view::gifts
