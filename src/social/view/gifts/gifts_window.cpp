/*
 * Shows gifts as cards and lets the player take one with a tap. Subscribe fills a card from its
 * gift and binds the sender's photo and name, and unsubscribe undoes both. Taking a gift suspends
 * the screen's working status until the reply, and a success closes the window through the
 * callback given at registration.
 */
#include "social/view/gifts/gifts_window.h"

#include "screens/utils/display/sprites.h"

namespace view::gifts {

void GiftItemView::init() {
    MediatedCard::init();
    clip_->friendPhoto()->setFit(RectangleFitStragegy::FIT_ALL);
    clip_->friendPhoto()->setMask(make<EllipticMask>(clip_->friendPhoto()));
    enabled()->triggerSignal().add(
        this, [this] { clip_->offer_button()->setTouchable(enabled()->triggerValue()); });
    addChild(clip_->clip());
}

void GiftItemMediator::init() {
    card_->clipBinding().offer_button()->clicked.add(this, [this] { take(); });
    card_->registerDataSubscribtional(this);
}

void GiftItemMediator::subscribe(const Value& data) {
    const IGift& gift = *data.object<IGift>();
    ui::gift_offer_item& card = card_->clipBinding();
    card.giftImage()->setSource(gift.data().imageSource());
    card.giftTitle()->setLocalizableText(gift.data().title());
    const Ref<model::friends::IFriend> sender = gift.sender();
    bindings_->connect(card.friendPhoto(), &assets::AtlasImageLoader::setSource)
        .to(sender, "photo");
    bindings_->connect([&card](const std::string& name) { card.profile_name()->setText(name); })
        .to(sender, "fullName");
}

void GiftItemMediator::unsubscribe(const Value&) {
    // The bindings go first, so the sender's changes no longer reach a card that is being emptied.
    bindings_->release();
    card_->clipBinding().giftImage()->setSource({});
    card_->clipBinding().giftTitle()->setLocalizableText(nullptr);
}

void GiftItemMediator::take() {
    auto* gift = card_->data().object<IGift>();
    if (!gift) return;
    const Ref<ISuspended> working = working_->suspend(this);
    gift->recieve()->handle(nullptr,
                            [card = Weak(card_.get()), working](const Value& error, const Value&) {
                                // The status is released before the error is looked at, so a
                                // failed request gives it back too. The card is held weakly
                                // because it may be gone by then.
                                working->release();
                                if (error.isNone() && card) card->dispatchSuccess();
                            });
}

void GiftsOfferView::init() {
    OfferView::init();
    // The extra argument becomes the card's onSuccess, so one gift taken closes the whole window.
    registerCard<GiftItemView>("gift", CloseWindowWith(*this, WindowResult::SUCCESS));
}

}  // namespace view::gifts
