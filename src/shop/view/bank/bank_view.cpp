/*
 * Arranges the bank's cards in columns, animates them in and out, and chooses a card for each
 * item. BankMediator joins the running discounts with a product list that is empty until the store
 * answers, and each layout pass places the cards and pops up those not yet recorded in `shown_`.
 * That record also decides which cards shrink when the window unfolds or closes. Taps that should
 * close the window go through `exitSignal`, so the cards shrink before it closes; a produced
 * transaction closes it at once.
 */
#include "shop/view/bank/bank_view.h"

#include <algorithm>
#include <cmath>

#include "data/ui.h"
#include "platform/core/time.h"
#include "screens/utils/tween/track.h"
#include "utils/collections/joined_array_list.h"

namespace view::bank {
namespace {

using model::bank::BankItemCategory;

// The places of the cards, which all are as wide.
constexpr double CARD_WIDTH = 470;
constexpr double SMALL_CARD_HEIGHT = 530;
// Just over the 1020 of FULL_COLUMN, so one tall card ends a column, while a small one leaves it
// at 530 and a second brings it to 1060.
constexpr double TALL_CARD_HEIGHT = 1040;
constexpr double COLUMN_GAP = 10;
constexpr double PADDING_BOTTOM = 40;
/// A column as high as this takes no further card.
constexpr double FULL_COLUMN = 2 * SMALL_CARD_HEIGHT - PADDING_BOTTOM;
constexpr int FOLDED_COLUMNS = 4;
constexpr double BUTTON_BOTTOM = 20;

constexpr int PRODUCTS_TIMEOUT_MS = 15'000;

/// A card that pops up or shrinks away. Each is a little later than the one before.
class CardMotion final : public IAnimatable {
public:
    static constexpr double STEP = 0.05;

    CardMotion(IBankAnimatedItem& card, Ref<const ITrackAnimation> scale,
               Ref<const ITrackAnimation> alpha, Clock& clock, Ref<ISuspended> done)
        : card_(&card),
          scale_(std::move(scale)),
          alpha_(std::move(alpha)),
          clock_(clock),
          done_(std::move(done)) {}
    void init() override { show(); }

    // The motion also ends when its card is destroyed halfway, so the handle is still released and
    // whoever waits for all the cards isn't left hanging.
    void advanceTime(double seconds) override {
        time_ += seconds;
        show();
        if (card_ && time_ < scale_->overallDuration()) return;
        clock_.remove(this);
        if (done_) std::exchange(done_, nullptr)->release();
    }

private:
    void show() {
        if (!card_) return;
        card_->itemView()->setScale(scale_->getRatio(time_));
        card_->itemView()->setAlpha(alpha_->getRatio(time_));
    }

    const Weak<IBankAnimatedItem> card_;
    const Ref<const ITrackAnimation> scale_;
    const Ref<const ITrackAnimation> alpha_;
    Clock& clock_;
    Ref<ISuspended> done_;
    double time_ = 0;
};

// For index 2 the card stays at zero for 0.35 s, overshoots to 1.04 at 0.65 s and settles at 1 at
// 1.05 s. It is opaque by 0.45 s, well before it stops growing.
void popUpCard(IBankAnimatedItem& card, int index, Clock& clock) {
    const double pause = 0.25 + CardMotion::STEP * index;
    clock.add(make<CardMotion>(
        card, track(0, {{pause, 0}, {0.3, 1.04, easing::easeOut}, {0.4, 1, easing::easeOutBack}}),
        track(0, {{pause, 0}, {0.1, 1}}), clock, nullptr));
}

// For index 2 the card holds until 0.2 s, swells to 1.04 at 0.3 s and is gone at 0.55 s. The fade
// ends at the same moment, so `done` can follow the scale alone.
void shrinkCard(IBankAnimatedItem& card, int index, Clock& clock, Ref<ISuspended> done) {
    const double later = CardMotion::STEP * index;
    clock.add(make<CardMotion>(
        card,
        track(1, {{0.1 + later, 1}, {0.1, 1.04, easing::easeOutBack}, {0.25, 0, easing::easeOut}}),
        track(1, {{0.25 + later, 1}, {0.2, 0.2}}), clock, std::move(done)));
}

}  // namespace

// ---- Columns of cards.

void BankWindowLayout::unfold() {
    // Only the first call goes on; later taps on the button find `folded_` already false.
    if (!std::exchange(folded_, false)) return;
    // The player may close the bank meanwhile.
    release(make<SuspendedWithCallback>([layout = Weak<BankWindowLayout>(this)] {
        if (!layout) return;
        // Has to come before the new layout: popUp() passes over whatever is still recorded here,
        // and the shrunken cards would stay at scale 0.
        layout->shown_.clear();
        layout->changed.dispatch();
    }));
}

void BankWindowLayout::release(const Ref<ISuspended>& handle) {
    // The handle goes when the last card lets go of it.
    const auto open = make<SuspendedTrigger>();
    // Held until the listener is attached, so the trigger can't fire too early. With no living
    // card it is the only suspension, and the handle is released right after the loop.
    const Ref<ISuspended> all = open->suspend(this);
    int index = 0;
    for (const Weak<IBankAnimatedItem>& each : shown_) {
        if (each) shrinkCard(*each, index++, *clock_, open->suspend(this));
    }
    onTriggered(nullptr, open, [handle] { handle->release(); });
    all->release();
}

// Fills each column downwards, then moves right: two small cards stand at y = -40 and 490, and the
// next column begins 480 further on. While folded, the fourth column takes a card only if it is
// still empty and the card is small; the others are hidden.
Layout::Result BankWindowLayout::layout(const Items& items, const ViewPort& port) {
    double x = 0, y = -PADDING_BOTTOM, filled = 0;
    int column = 1;
    for (DisplayObject* each : items) {
        const double height = each->height();
        const bool fits =
            !folded_ || column < FOLDED_COLUMNS || (filled == 0 && height < FULL_COLUMN);
        each->setVisible(fits);
        if (!fits) continue;
        placeAt(*each, x, y);
        filled += height;
        if (filled >= FULL_COLUMN) {
            x += each->width() + COLUMN_GAP;
            y = -PADDING_BOTTOM;
            filled = 0;
            ++column;
        } else {
            y += height;
        }
    }

    Result result;
    result.viewPortWidth = port.widthFor(x);
    result.viewPortHeight = port.heightFor(0);
    result.contentHeight = result.viewPortHeight;

    // The last column has the button, or cards that don't fill it.
    const double width = x + (folded_ || filled > 0 ? CARD_WIDTH : 0);
    // Centres columns narrower than the view port: 960 wide in 1200 gives a shift of 120. Wider
    // ones start at 0 and scroll.
    const double shift = std::max((result.viewPortWidth - width) / 2, 0.0);
    result.contentWidth = std::max(width, result.viewPortWidth);
    for (DisplayObject* each : items) each->setX(each->x() + shift);
    // Scales the container, while the pop-up scales the button inside it, so the two don't
    // overwrite each other.
    more_->setScale(folded_ && !items.empty() ? 1 : 0);
    more_->setPosition(x + shift, result.viewPortHeight - SMALL_CARD_HEIGHT - BUTTON_BOTTOM);

    const double pitch = CARD_WIDTH + COLUMN_GAP;
    // Counts in steps of 480. With a content width of 1910 and no shift this gives 3, and a card
    // at x = 960 gets 2 before it and 1 after.
    const int columns = static_cast<int>((result.contentWidth - shift) / pitch);
    for (DisplayObject* each : items) {
        const int before = static_cast<int>((each->x() - shift) / pitch);
        if (auto* card = dynamic_cast<BankCard*>(each))
            card->setGlossDelay(before, columns - before);
    }
    popUp(items);
    return result;
}

// Animates only newcomers, so a repeated layout leaves standing cards alone. The index counts just
// the cards started in this call, which keeps the stagger without gaps; the button comes last.
void BankWindowLayout::popUp(const Items& items) {
    int index = 0;
    const auto appear = [&](IBankAnimatedItem* card) {
        const auto isShown = [&](const Weak<IBankAnimatedItem>& each) {
            return each.get() == card;
        };
        if (!card || std::ranges::any_of(shown_, isShown)) return;
        shown_.emplace_back(card);
        popUpCard(*card, index++, *clock_);
    };
    for (DisplayObject* each : items) {
        if (each->visible()) appear(dynamic_cast<IBankAnimatedItem*>(each));
    }
    if (folded_ && !items.empty()) appear(more_.get());
}

// ---- The window.

void BankView::init() {
    OfferView::init();
    scrollContainer().setVerticalPolicy(Scroller::Policy::Off);
    scrollContainer().setWheelStep(CARD_WIDTH + COLUMN_GAP);
    decor().setVisible(false);
    contentGroup().setHeight(TALL_CARD_HEIGHT);
    // Cards report through the signal instead of closing the window, which gives BankMediator the
    // chance to shrink them first. The weak pointer lets a late report pass without effect.
    const BankCard::Done done = [self = Weak(this)] {
        if (self) self->exitSignal.dispatch(WindowResult::SUCCESS);
    };
    registerCard<BankItemView>("BankItem", done);
    registerCard<BankSetItemView>("BankItemSet", done);
    registerCard<BankSubscriptionItemView>("BankItemSubscription", done);
    registerCard<BankDiscountItemView>("Discount", done);
}

// The names must match those registered in init(). SET is tested first, so a product that is in
// both SET and a subscription category gets the set card.
std::string BankView::factoryIDFunction(const Value& item) const {
    if (const auto* product = item.object<IBankProduct>()) {
        if (product->inCategory(BankItemCategory::SET)) return "BankItemSet";
        const bool subscription = product->inCategory(BankItemCategory::SUBSCRIPTION) ||
                                  product->inCategory(BankItemCategory::SUBSCRIPTION_VK);
        return subscription ? "BankItemSubscription" : "BankItem";
    }
    return item.object<IDiscount>() ? "Discount" : OfferView::factoryIDFunction(item);
}

BankMediator::BankMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      bank_(in),
      discounts_(in),
      waiting_(in),
      errors_(in),
      texts_(in) {}

void BankMediator::init() {
    // Discounts come first. `products_` is still empty here and is filled later through the same
    // list.
    view_->setListCollection(make<JoinedArrayList>(discounts_->list(), products_));
    List& list = view_->scrollContainer();
    list.setVisible(false);

    more_ = make<BankUnfoldButton>(ui::bank_item_more::create(injector_));
    more_->setVisible(false);
    view_->contentGroup().addChild(more_);
    layout_ = make<BankWindowLayout>(more_, injector_.get<Clock>());
    more_->clicked().add(this, [this] { layout_->unfold(); });
    list.setLayout(layout_);

    view_->exitSignal.add(this, [this](const Value& result) { leave(result); });
    bank_->onTransactionProduced.add(this, [this](auto&&...) { view_->close(); });

    waiting_
        ->waitResultWithTimeout(bank_->getBankItems(BankItemCategory::BANK), PRODUCTS_TIMEOUT_MS)
        ->handle(this, [this](const Value& error, const Value& products) {
            // The products are read only once the error is ruled out. An empty list is reported as
            // nothing for sale, an error as missing internet, and the end of either message closes
            // the window.
            if (error.isNone() && !products.list()->items.empty()) return fill(products);
            const auto nothing = data::Ui::error_nothing_sold_message(*texts_);
            const auto message =
                error.isNone() ? errors_->request(nothing, true) : errors_->requestNoInternet(true);
            message->result()->handle(nullptr, CloseWindowWith(*view_, WindowResult::CLOSE));
        });
}

void BankMediator::fill(const Value& products) {
    view_->scrollContainer().setVisible(true);
    more_->setVisible(true);
    // All at once, so that the cards are placed once.
    Timers::once(this, 0, [this, products] {
        for (const Value& each : products.list()->items) products_->addItem(each);
    });
}

// The first result wins: a second request while the cards shrink is ignored, so they aren't shrunk
// twice.
void BankMediator::leave(const Value& result) {
    if (std::exchange(leaving_, true)) return;
    layout_->release(make<SuspendedWithCallback>([window = Weak(view_), result] {
        if (window) window->close(result);
    }));
}

}  // namespace view::bank
