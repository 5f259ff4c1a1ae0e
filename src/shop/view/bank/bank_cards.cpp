/*
 * Draws the cards of the bank: crystals, sets, discounts and subscriptions. BankCard has the
 * common course: setData() clears the old contents and calls the card's show(), and a click on a
 * filled card calls its press(). Purchases, discounts and collected goods all end in finishWith(),
 * which reports an error and then calls done. A subscription card also waits for the server, and
 * its state decides which parts are seen and what a click does.
 */
#include "shop/view/bank/bank_cards.h"

#include "data/ui.h"
#include "screens/utils/tween/act.h"
#include "services/model/timers/timer_views.h"
#include "ui/bank_item_reward.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"

namespace view::bank {
namespace {

using model::bank::BankTag;
using model::rewards::DisplayRewardType;
using model::timers::TimerText;

constexpr double GLOSS_PAUSE = 2.5;
constexpr double GLOSS_STEP = 0.225;
/// The pauses of a gloss are frames without a picture: before it and after it.
constexpr int FIRST_PAUSE = 0;
// Counted with the first pause already in place, so frames 1 to 9 lie between the two.
constexpr int LAST_PAUSE = 10;

/// A form of a reward row, and the text field in it.
struct RewardForm {
    std::string name;
    assets::ITextField* amount;
};

// The name is that of the child to show, and the field is the one inside it, so the two must be
// chosen together. A big BASIC2 gives "basic_big" with amount_big(). A type without a form throws,
// so a new reward type needs its branch here.
RewardForm formOf(ui::bank_item_reward& row, const DisplayRewardType* type, bool big) {
    if (type == DisplayRewardType::BASIC || type == DisplayRewardType::BASIC2) {
        return big ? RewardForm{"basic_big", row.amount_big()} : RewardForm{"basic", row.amount()};
    }
    if (type == DisplayRewardType::COMMON || type == DisplayRewardType::EXTERNAL) {
        return big ? RewardForm{"common_big", row.common_amount_big()}
                   : RewardForm{"common", row.common_amount()};
    }
    if (type == DisplayRewardType::SPECIAL) {
        return big ? RewardForm{"special_big", row.special_amount_big()}
                   : RewardForm{"special", row.special_amount()};
    }
    throw NoMatchError(type->name());
}

/// A price without a currency has the button to itself.
template <class Card>
void showPrice(Card& card, const Ref<model::text::ITextItem>& price,
               const Ref<model::text::ITextItem>& currency) {
    card.billingPrice()->setLocalizableText(price);
    card.billingCurrency()->setLocalizableText(currency);
    // The currency is rendered here and so must not be null, even though the cards' clear() hands
    // null to the text field itself.
    card.billingCurrency()->setIncludeInLayout(!currency->render().empty());
}

}  // namespace

void BankDisplayRewardsContainer::clearDisplayRewards() {
    // A card may lack one of the two areas.
    for (LayoutGroup* each : {rewards_.get(), special_.get()}) {
        if (each) each->removeChildren(true);
    }
}

void BankDisplayRewardsContainer::appendDisplayReward(
    const Ref<model::rewards::IDisplayReward>& reward, bool big) {
    const auto row = ui::bank_item_reward::create(injector_);
    // The container can ask for big rows throughout; otherwise each reward decides for itself.
    const RewardForm form = formOf(*row, reward->type(), big || alwaysBig_);
    form.amount->setLocalizableText(reward->amount());
    reward->getImage(model::rewards::RewardImageSize::BANK_SET)
        ->display(row->productImage())
        ->withBounds();
    row->display()->showChild(form.name);
    for (const Ref<DisplayObject>& each : row->display()->children()) {
        // The other forms are scaled to 0 too, so that they have no size in the row. For
        // "common_big" that form gets 1 and "common" gets 0.
        each->setScale(each->name() == form.name ? 1 : 0);
    }
    const bool special = reward->type() == DisplayRewardType::SPECIAL;
    // Special rewards have an area of their own. Where the card lacks the area, the row isn't
    // added to it.
    if (LayoutGroup* area = special ? special_.get() : rewards_.get()) area->addChild(row->clip());
}

// ---- What all cards have in common.

BankCard::BankCard(Inject in, const Ref<ClipBinding>& clip, ContainerButton& button,
                   FrameClip& gloss, Done done)
    : injector_(in.injector()),
      clip_(clip),
      button_(button),
      gloss_(gloss),
      clock_(in),
      texts_(in),
      done_(std::move(done)) {}

void BankCard::init() {
    ListRow::init();
    button_.setScaleWhenDown(0.98);
    button_.clicked.add(this, [this] {
        // A row without data ignores the click. The press() of each card relies on this and uses
        // its data without a check.
        if (!data().isNone()) press();
    });
    const auto nothing = Texture::empty(1, 1);
    // The first pause goes in before the last one, because it moves all later frames up by one and
    // LAST_PAUSE counts on that.
    gloss_.insertFrame(FIRST_PAUSE, nothing);
    gloss_.insertFrame(LAST_PAUSE, nothing);
    hold(make<SuspendedAnimatable>(clock_, &gloss_));
    addChild(clip_->clip());
}

void BankCard::setData(const Value& data) {
    // shown_ is emptied before anything in it is released, so a release can't disturb the list
    // that is being walked.
    for (const Ref<ISuspended>& each : std::exchange(shown_, {})) each->release();
    // Comes before the new data is set, so a card is cleared while data() still gives the old
    // item. When the new data is none, it stops there and the card stays empty.
    clear();
    ListRow::setData(data);
    if (!data.isNone()) show(data);
}

void BankCard::setGlossDelay(int before, int after) {
    gloss_.stop();
    gloss_.setFrameDuration(FIRST_PAUSE, GLOSS_PAUSE + GLOSS_STEP * before);
    gloss_.setFrameDuration(LAST_PAUSE, GLOSS_PAUSE + GLOSS_STEP * after);
    gloss_.play();
}

void BankCard::showPicture(const model::displayImage::IImage& image, Container* place,
                           IRectangleAlignStrategy* align) {
    const auto picture = const_cast<model::displayImage::IImage&>(image).display(place);
    picture->withBounds(RectangleFitStragegy::FIT, align);
    keep(picture);
}

// The handler has no owner and takes copies of what it needs instead of the card, so it still
// works when the card is gone.
void BankCard::finishWith(const Ref<IAsyncResult>& result) {
    // The player may have left the window meanwhile, and is told all the same.
    result->handle(nullptr, [errors = injector_.get<model::display::IErrorMessage>(), done = done_](
                                const Value& error, const Value&) {
        // A SilentError gets no message, and other errors are shown as a lack of internet. done()
        // follows in either case, and after success too.
        if (!error.isNone() && !isError<SilentError>(error)) errors->requestNoInternet(true);
        done();
    });
}

// The waiting window goes along with the request instead of being opened here, so the purchase
// itself decides when to show it.
void BankCard::buy(IBankProduct& product, const Ref<model::text::ITextItem>& patience) {
    const auto waiting = injector_.get<model::display::IWaitingWindow>()->toSuspendable(patience);
    finishWith(product.requestPurchase(waiting));
}

// ---- Crystals.

BankItemView::BankItemView(Inject in, const Ref<ui::bank_item>& clip, Done done)
    : BankCard(in, clip, *clip->offer_button(), *clip->buttonGloss(), std::move(done)),
      clip_(*clip),
      pulse_(make<CycleZoomAnimation>(clip->priceButtonGroup())) {}

void BankItemView::init() {
    BankCard::init();
    // The pulse runs on the card's own clock, like the gloss. Whether it moves is set in show().
    hold(make<SuspendedAnimatable>(&clock(), pulse_));
}

void BankItemView::show(const Value& item) {
    const auto* product = item.object<IBankProduct>();
    showPicture(*product->image(), clip_.product_icon());
    // The child for the tag has the tag's name, so a new tag needs a child of that name in the
    // clip.
    clip_.bestPrice()->showChild(product->tag()->name());
    showPrice(clip_, product->price(), product->currency());
    const auto currency = model::profile::Currency::SPECIAL;
    // A price field is used here for what the player gets: the crystals among the product's
    // rewards, not what they cost.
    clip_.rewardPrice()->setPriceValue(make<model::price::SimplePrice>(
        currency, product->displayRewards()->getCoinsReward(currency)));
    // Set for each product, off as well as on, since the same card may have shown the best choice
    // before.
    pulse_->setEnabled(product->tag() == BankTag::BEST_CHOICE);
}

void BankItemView::clear() {
    clip_.billingPrice()->setLocalizableText(nullptr);
    clip_.billingCurrency()->setLocalizableText(nullptr);
    clip_.rewardPrice()->setPriceValue(nullptr);
}

void BankItemView::press() {
    // The data is surely there, because the click was checked in BankCard::init().
    buy(*data().object<IBankProduct>(), data::Ui::payment_checking_description_text(texts()));
}

// ---- Sets.

BankSetItemView::BankSetItemView(Inject in, const Ref<ui::bank_item_set>& clip, Done done)
    : BankCard(in, clip, *clip->offer_button(), *clip->buttonGloss(), std::move(done)),
      clip_(*clip),
      pulse_(make<CycleZoomAnimation>(clip->priceButtonGroup())),
      rewards_(make<BankDisplayRewardsContainer>(in.injector(), clip->reward(),
                                                 clip->specialReward())) {}

void BankSetItemView::init() {
    BankCard::init();
    hold(make<SuspendedAnimatable>(&clock(), pulse_));
}

void BankSetItemView::show(const Value& item) {
    const auto* product = item.object<IBankProduct>();
    showPicture(*product->image(), clip_.product_icon());
    // The product fills the container, which sorts the rows into the card's two areas by their
    // type.
    keep(product->displayRewards()->display(*rewards_));
    clip_.bestPrice()->showChild(product->tag()->name());
    showPrice(clip_, product->price(), product->currency());
    // As with the crystals, this also stops a pulse that the previous product had started.
    pulse_->setEnabled(product->tag() == BankTag::BEST_CHOICE);
}

void BankSetItemView::clear() {
    clip_.billingPrice()->setLocalizableText(nullptr);
    clip_.billingCurrency()->setLocalizableText(nullptr);
}

void BankSetItemView::press() {
    buy(*data().object<IBankProduct>(), data::Ui::payment_checking_description_text(texts()));
}

// ---- Discounts.

BankDiscountItemView::BankDiscountItemView(Inject in, const Ref<ui::bank_item_discount>& clip,
                                           Done done)
    : BankCard(in, clip, *clip->offer_button(), *clip->buttonGloss(), std::move(done)),
      clip_(*clip),
      time_(in),
      rewards_(make<BankDisplayRewardsContainer>(in.injector(), clip->rewards(),
                                                 clip->specialReward())) {}

void BankDiscountItemView::show(const Value& item) {
    auto* discount = item.object<IDiscount>();
    // Everything shown comes from this one description, except for the time left, which the
    // discount itself has.
    const auto description = discount->getDescription();
    showPicture(*description->bankItemIcon(), clip_.productIcon(), RectangleAlignStrategy::CENTER);
    keep(description->displayRewards()->display(*rewards_));
    clip_.discountValue()->setLocalizableText(description->discountPercent());
    showPrice(clip_, description->discountPrice(), description->currency());
    clip_.timer()->setLocalizableText(make<TimerText>(time_, discount->timer(), toHHMMSS));
}

void BankDiscountItemView::clear() {
    clip_.timer()->setLocalizableText(nullptr);
}

void BankDiscountItemView::press() {
    // A discount is applied and not bought through buy(), so no waiting window is handed over.
    // Errors and done() are treated as for the other cards.
    finishWith(data().object<IDiscount>()->getDescription()->apply());
}

// ---- Subscriptions.

BankSubscriptionItemView::BankSubscriptionItemView(Inject in,
                                                   const Ref<ui::bank_item_subscription>& clip,
                                                   Done done)
    : BankCard(in, clip, *clip->offer_button(), *clip->buttonGloss(), std::move(done)),
      clip_(*clip),
      time_(in),
      timers_(in),
      subscriptions_(in),
      rewards_(make<BankDisplayRewardsContainer>(in.injector(), clip->reward(),
                                                 clip->specialReward())) {}

void BankSubscriptionItemView::show(const Value& item) {
    const auto* product = item.object<IBankProduct>();
    // Found by the product's id. The text below is tied to this timer at once, although its time
    // is set only when the server's answer is in.
    const Ref<model::timers::ITimer> wait = timers_->getTimer(product->productId());
    showPicture(*product->image(), clip_.product_icon());
    keep(product->displayRewards()->display(*rewards_));
    clip_.everyday()->setLocalizableText(data::Ui::label_everyday_text(texts()));
    clip_.loading()->setLocalizableText(data::Ui::system_clouds_loading_text(texts()));
    clip_.timer_text()->setLocalizableText(make<TimerText>(time_, wait, toHHMMSS));
    // The price is filled in before the state is known. Until the answer comes, the empty state
    // from clear() keeps the card at "loading".
    showPrice(clip_, product->price(), product->currency());
    clip_.header_text()->setLocalizableText(
        make<model::text::SuperTextItem>(data::Ui::time_days_text(texts()))
            ->envConst("days", product->subscriptionDuration()));
    const std::string bonus = "bonus_text_" + std::to_string(product->subscriptionBonus());
    // The picture is chosen by the number: a bonus of 50 looks for "bonus_text_50". If showChild()
    // finds none, the background is hidden with it.
    clip_.bonus_background()->setVisible(clip_.bonus_text()->showChild(bonus));

    subscriptions_->getSubscription(*product)->handle(
        this, [this, item, wait](const Value& error, const Value& found) {
            // The answer may come after the row has got another product, and must not change that
            // one. After an error the card stays at "loading" and can't be pressed.
            if (data() != item || !error.isNone()) return;
            const auto* subscription = found.object<model::subscriptions::BankSubscription>();
            // Null means that the player doesn't have this subscription, so it is offered for
            // sale.
            if (!subscription) return setState("buy");
            // Started before the state is set, so that the time is right when "wait" brings the
            // timer into view.
            wait->restart(subscription->timer, IntervalUnits::SEC);
            setState(subscription->state);
        });
}

void BankSubscriptionItemView::clear() {
    // The empty state matches none of the three, so the card shows "loading" and takes no touch
    // until the next answer.
    setState({});
    clip_.billingPrice()->setLocalizableText(nullptr);
    clip_.billingCurrency()->setLocalizableText(nullptr);
}

// The one place that changes state_, so that it and the visible parts agree. "wait" shows the
// timer and turns touch off; "buy" and "get" can be touched. A state that isn't known here is
// treated like the empty one and shows "loading".
void BankSubscriptionItemView::setState(const std::string& state) {
    state_ = state;
    const bool buy = state == "buy", wait = state == "wait", get = state == "get";
    setTouchable(buy || get);
    clip_.amount()->setVisible(buy);
    clip_.timer()->setVisible(wait);
    clip_.get_button()->setVisible(get);
    clip_.loading()->setVisible(!buy && !wait && !get);
}

void BankSubscriptionItemView::press() {
    // Held by a Ref of its own, because the purchase or the collecting may go on after the row has
    // moved to other data.
    const Ref<IBankProduct> product = data().object<IBankProduct>();
    if (state_ == "buy") {
        buy(*product, data::Ui::waiting_notification_line_description_text(texts()));
    } else if (state_ == "get") {
        // The waiting window wraps the result of collect(), and finishWith() handles what comes
        // out of it, so a refusal reaches the player in the same way as a failed purchase.
        finishWith(injector().get<model::display::IWaitingWindow>()->wait(
            subscriptions_->collect(product)));
    }
}

}  // namespace view::bank
