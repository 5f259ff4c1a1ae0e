/*
 * Decides which ways to get lives are listed and which card shows each. The window's mediator
 * filters the offer items by whether the lives are full, adds gifts where they belong, and hands
 * the window a new list; the window then names a card kind for each entry. The timer card has a
 * mediator of its own, which starts ticking when the card gets an item and stops when it loses it.
 */
#include "rewards/view/offers/health_offer_view.h"

#include <cmath>

#include "platform/core/time.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "screens/view/profile/profile_progress_view.h"
#include "social/view/gifts/gifts_window.h"
#include "utils/binding/binding_converter.h"
#include "utils/binding/value_handle.h"

namespace view::offers {
namespace {

using model::offers::OfferItemAsset;

constexpr const char* FREE_LIFE = "other_health_free";
constexpr const char* ENDLESS_LIVES = "other_health_unlimit2";

/// Whether it is a plain item that shows that inventory item.
bool displaysItem(const Value& item, std::string_view name) {
    const auto* plain = item.object<OfferItemAsset>();
    return plain && plain->displayItem()->name() == name;
}

}  // namespace

HealthOfferView::HealthOfferView(Inject in, bool withGifts)
    : OfferView(in), withGifts_(withGifts), flags_(make<Set>(classOf<IProfileProgressView>())) {}

void HealthOfferView::init() {
    OfferView::init();
    registerCard<HealthRecipeOfferView>("recipe");
    registerCard<HealthTimerView>("timer");
    registerCard<gifts::GiftItemView>("gift", CloseWindowWith(*this, WindowResult::SUCCESS));
}

std::string HealthOfferView::factoryIDFunction(const Value& item) const {
    // These tests come before the base class, which would claim any `IOfferItem` for the general
    // card.
    if (item.object<model::offers::IHealthRecipeOfferItem>()) return "recipe";
    if (displaysItem(item, FREE_LIFE)) return "timer";
    if (item.object<model::gifts::IGift>()) return "gift";
    return OfferView::factoryIDFunction(item);
}

void HealthOfferMediator::init() {
    fill();
    onValueHandled(
        this, health_, "value", [this](double lives) { return lives >= health_->max(); },
        [this] { fill(); });
    onValueHandled(
        this, enterPrice_, "value", [](double price) { return price == 0; },
        [this] { window_->close(); });
    gifts_->propertyChangedSignal().add(this, [this] { fill(); });
}

void HealthOfferMediator::fill() {
    // A part of a life does not count: with a maximum of 5, 4.9 lives are floored to 4 and are not
    // full.
    const bool full = std::floor(health_->value()) >= health_->max();
    std::vector<Ref<IOfferItem>> items =
        offers_->getOffer(data::Offers::health)->itemsView().items();
    // Disabled items go in either case. With full lives only the endless lives and the formula
    // items stay.
    std::erase_if(items, [&](const Ref<IOfferItem>& each) {
        const bool ofUseWhenFull =
            displaysItem(each, ENDLESS_LIVES) || cast<model::offers::IHealthFormulaOfferItem>(each);
        return !each->enabled() || (full && !ofUseWhenFull);
    });
    const auto cards = make<ViewedArrayList>(items);
    // Gifts follow the offers, and are left out while the lives are full.
    if (window_->withGifts() && !full) {
        for (const Value& each : gifts_->listView()->toArray()) cards->addItem(each);
    }
    window_->setListCollection(cards);
}

// ---- The countdown.

void HealthTimerMediator::subscribe(const Value& data) {
    // Relies on `factoryIDFunction`: this kind of card is chosen only for items that passed
    // `displaysItem`, and those are `OfferItemAsset`s.
    const auto life = data.object<OfferItemAsset>()->displayItem();
    ui::offer_item& card = card_->clipBinding();
    card.product_icon()->setSource(life->imageSource());
    card.product_text()->setLocalizableText(life->title());
    card.time_lock_panel()->setVisible(true);
    timer_ = Timers::every(this, 1000, [this] { tick(); });
    // Sets the text at once instead of leaving it to the timer's first interval.
    tick();
}

void HealthTimerMediator::unsubscribe(const Value&) {
    if (timer_) std::exchange(timer_, nullptr)->release();
}

void HealthTimerMediator::tick() {
    const double lives = health_->value();
    // Aims at the next whole life: both 3 and 3.4 lives give 4 as the value to reach.
    const double leftMs = health_->timeToReachValue(std::floor(lives) + 1)->timeLeft();
    // Full lives, or a wait that is not finite, leave the text empty.
    const bool coming = lives < health_->max() && std::isfinite(leftMs);
    card_->clipBinding().time_lock_text()->setText(
        coming ? Value(BindingConverter::MS_TO_MM_SS()(leftMs)).toText() : "");
}

}  // namespace view::offers
