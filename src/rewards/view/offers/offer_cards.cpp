/*
 * Implements two families of offer cards. Mediated cards publish their item to subscribers, which
 * fill them, and one such mediator locks the button by the running lesson. The other cards fill
 * themselves in `follow` and hand a press to the item. Cards of both families can be given one
 * item after another, so `setData` first clears what the previous one left and only then shows the
 * next.
 */
#include "rewards/view/offers/offer_cards.h"

#include "platform/core/random.h"

namespace view::offers {
namespace {

using model::offers::OfferState;

/// Leaves nothing but the frame and its ornaments.
void blankOfferCard(ui::offer_item& card) {
    const std::initializer_list<DisplayObject*> parts = {
        card.use_icon(), card.used_icon(), card.lock_panel(), card.time_lock_panel(),
        card.price(),    card.amount(),    card.notify_icon()};
    for (DisplayObject* each : parts) each->setVisible(false);
    for (auto* each : {card.product_text(), card.amountValue()}) {
        each->setLocalizableText(nullptr);
        each->setText({});
    }
    card.product_icon()->setSource({});
}

/// Shows some of a card's ornaments: no two cards look quite alike.
void varyOrnaments(Container& ornaments) {
    // With 4 ornaments each has a chance of 1 in 4, so one is shown on average, but none or
    // several may be.
    for (int i = 0; i < ornaments.numChildren(); ++i) {
        ornaments.childAt(i)->setVisible(Random::shared().below(ornaments.numChildren()) == 0);
    }
}

/// The time for which a card shows one item, as the owner of listeners.
class CardFollowing final : public virtual Object {};

}  // namespace

// ---- Cards that mediators fill.

void MediatedCard::setData(const Value& data) {
    // The order matters: the old item is withdrawn first, then the card is blanked, and the new
    // item is published last. Blanking after that would wipe what the subscribers have just
    // written.
    current_->setValue({});
    blank();
    ListRow::setData(data);
    current_->setValue(data);
}

void OfferItemView::init() {
    ListRow::init();
    clip_->infoIcon()->setVisible(false);
    varyOrnaments(*clip_->decor());
    enabled()->triggerSignal().add(
        this, [this] { clip_->offer_button()->setTouchable(enabled()->triggerValue()); });
    blank();
    addChild(clip_->clip());
}

void OfferItemView::blank() {
    blankOfferCard(*clip_);
}

void OfferItemView::setData(const Value& data) {
    MediatedCard::setData(data);
    // For the tutorial, which may mean just this item.
    clip_->offer_button()->dispatch(DisplayEvent::Type::Change);
}

void OfferItemMediator::init() {
    // The lesson can change while the card keeps its item, so the current item is tested again.
    tutorial_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property == "currentTutorial") test(card_->data());
        });
    // The trigger starts as true, so connecting it locks nothing until a test says so.
    card_->enabledTriggerSlot().connect(enabled_);
    card_->registerDataSubscribtional(this);
}

void OfferItemMediator::test(const Value& data) {
    const model::tutorial::ITutorialLock* lock = tutorial_->currentTutorial();
    const Object* item = data.object<Object>();
    // Without a lesson or without an item the card is enabled. `unsubscribe` relies on this when
    // it passes an empty value.
    enabled_->setTriggerValue(!lock || !item || lock->test(*item)->enabled);
}

void OfferItemMediator::onDestroy() {
    card_->unregisterDataSubscribtional(this);
    // Takes this mediator's trigger out of the card's combined one, so a lock it had set does not
    // outlast it.
    card_->enabledTriggerSlot().remove(enabled_);
}

// ---- Cards of offer items.

void OfferItemCard::init() {
    ListRow::init();
    clip_->infoIcon()->setVisible(false);
    blankOfferCard(*clip_);
    // The item is looked up at the press, since the card may have changed items since `init`. The
    // `Ref` keeps it alive even if applying it gives the card other data.
    clip_->offer_button()->clicked.add(this, [this] {
        if (const Ref<IOfferItem> item = data().object<IOfferItem>()) press(*item);
    });
    addChild(clip_->clip());
}

void OfferItemCard::setData(const Value& data) {
    // Dropping the owner ends the listeners on the previous item, whose changes would otherwise
    // redraw a card that now shows another.
    following_ = nullptr;
    if (picture_) std::exchange(picture_, nullptr)->release();
    blankOfferCard(*clip_);
    ListRow::setData(data);
    if (auto* item = data.object<IOfferItem>()) {
        following_ = make<CardFollowing>();
        follow(*item, following_.get());
    }
}

void OfferItemCard::follow(IOfferItem& item, Object*) {
    clip_->product_text()->setLocalizableText(item.title());
    picture_ = item.image()
                   ->display(clip_->picturePlace())
                   ->withBounds(RectangleFitStragegy::FIT, RectangleAlignStrategy::BOTTOM);
}

void JustOfferItemView::follow(IOfferItem& item, Object* following) {
    OfferItemCard::follow(item, following);
    clip_->amountValue()->setLocalizableText(item.description());
    clip_->price()->setPriceValue(item.price());
    // Drawn once by hand, because the signal below only tells of later changes.
    showState(item.state());
    item.propertyChangedSignal().add(following, [this, &item] { showState(item.state()); });
    item.onSuccess.add(following, onSuccess_);
}

// Shows at most one of these five parts: `CAN_BUY` brings up the price and hides the other four,
// and a state not named here hides them all.
void JustOfferItemView::showState(const OfferState* state) {
    clip_->amount()->setVisible(state == OfferState::SIMPLE);
    clip_->price()->setVisible(state == OfferState::CAN_BUY);
    clip_->use_icon()->setVisible(state == OfferState::CAN_USE);
    clip_->used_icon()->setVisible(state == OfferState::USED);
    clip_->lock_panel()->setVisible(state == OfferState::LOCKED);
}

void JustOfferItemView::press(IOfferItem& item) {
    const Ref<IAsyncResult> outcome = item.apply();
    // The item is already being applied here; the waiting window only covers the time until the
    // outcome, for items that ask for it.
    if (item.waitForApply()) waiting_->waitResultWithTimeout(outcome);
}

}  // namespace view::offers
