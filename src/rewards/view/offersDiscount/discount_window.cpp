/*
 * Shows one discount in a window and gives the caller a handle on it. `init` fills the clip from
 * the discount's description, starts the animations and connects the ways out: the close button,
 * the buy button, whose outcome becomes the window's result, and the end of the discount's timer.
 * The old price stays hidden until the description is ready and the two prices can be compared.
 */
#include "rewards/view/offersDiscount/discount_window.h"

#include "screens/utils/tween/act.h"
#include "screens/view/application/application_view.h"
#include "screens/view/effects/track_effects.h"
#include "services/model/timers/timer_views.h"
#include "shop/view/bank/bank_cards.h"
#include "ui/window_discount.h"
#include "utils/binding/value_handle.h"

namespace view::offersDiscount {
namespace {

using model::offersDiscount::IDiscount;

class OfferDiscountView final : public LayoutWindow {
public:
    // Makes the clip first and passes it to the private constructor, because the base class and
    // several members all need the same one.
    OfferDiscountView(Inject in, Ref<IDiscount> discount)
        : OfferDiscountView(in, ui::window_discount::create(in.injector()), std::move(discount)) {}

    void init() override {
        const auto description = discount_->getDescription();
        hold(description->discountPercentIcon()->display(clip_->discount_percent_icon_container()))
            ->withBounds();
        hold(description->mainItemIcon()->display(clip_->main_item_icon_container()))
            ->pivot(utils::PointByRatio::BOTTOM_CENTER);
        clip_->price()->setLocalizableText(description->price());
        clip_->price_currency()->setLocalizableText(description->currency());
        // Hidden from the start, so no old price is struck out before it is known to differ.
        strikeOldPrice(false);
        // Where more is given for the same price, nothing is struck out.
        onTriggered(this, description->ready(), [this, description = description.get()] {
            // Compares the prices as rendered text: 9.99 against 4.99 shows the old price, while
            // 4.99 against 4.99 keeps it hidden. The listener has a plain pointer, so the
            // description does not hold itself through its own trigger.
            strikeOldPrice(description->price()->render() !=
                           description->discountPrice()->render());
        });
        clip_->discount_price()->setLocalizableText(description->discountPrice());
        clip_->discount_currency()->setLocalizableText(description->currency());
        // An empty currency text takes its label out of the layout, so that no gap is left beside
        // the price.
        clip_->discount_currency()->setIncludeInLayout(!description->currency()->render().empty());
        clip_->timer()->setLocalizableText(
            make<model::timers::TimerText>(time_, discount_->timer(), toHHMMSS));
        description->displayRewards()->display(*rewards_);

        hold(make<SuspendedAnimatable>(clock_, clip_->timer_arrow()));
        const auto blinking = make<AlphaBlinkingAnimation>(clip_->sale_bg_2());
        hold(make<SuspendedAnimatable>(clock_, blinking));
        blinking->setEnabled(true);

        clip_->button_close()->clicked.add(this, CloseWindowWith(*this, WindowResult::CLOSE));
        // The window closes with the outcome at once and does not wait for the purchase to finish;
        // whoever reads the result has to follow it. Capturing the `Ref` keeps the description
        // alive until the press.
        clip_->button_buy()->clicked.add(this,
                                         [this, description] { close(description->apply()); });
        hold(make<ValueHandle>(discount_->timer(), "isRunning", [this](bool runs) {
            // A window that already has a result is left alone, so a timer that stops after a
            // purchase has set one does not close it again with an empty result.
            if (!runs && windowResult().value().isNone()) close();
        }));
    }
    void destroyWindow() override { destroy(); }

private:
    OfferDiscountView(const Inject& in, const Ref<ui::window_discount>& clip,
                      Ref<IDiscount> discount)
        : LayoutWindow(clip),
          clip_(clip),
          discount_(std::move(discount)),
          time_(in),
          clock_(in),
          rewards_(make<bank::BankDisplayRewardsContainer>(in.injector(), clip->rewards(),
                                                           clip->rewards(), true)) {}

    // The old price, its currency and the line through them appear and vanish together, so the
    // line is never left without a price.
    void strikeOldPrice(bool cheaper) {
        clip_->price()->setVisible(cheaper);
        clip_->price_currency()->setVisible(cheaper);
        clip_->sale_old_price_stroke_line()->setVisible(cheaper);
    }

    const Ref<ui::window_discount> clip_;
    const Ref<IDiscount> discount_;
    Ref<model::time::ITime> time_;
    Ref<Clock> clock_;
    const Ref<bank::BankDisplayRewardsContainer> rewards_;
};

}  // namespace

// The window is created with its injections plus this discount, then goes into the application's
// queue; the returned handle is the caller's way to its result.
Ref<IOfferHandle> showDiscount(Injector& injector, const Ref<IDiscount>& discount) {
    return offer(injector.get<IApplicationView>()->windowsQueue(),
                 injector.create<OfferDiscountView>(discount));
}

}  // namespace view::offersDiscount
