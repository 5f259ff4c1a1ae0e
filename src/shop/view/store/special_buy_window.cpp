/*
 * Shows a window that offers an item for its price, and a variant that sells the rest of a running
 * wait. The variant lets the base fill the clip, then swaps the plain description for one with a
 * countdown and watches the timer to close itself.
 */
#include "shop/view/store/special_buy_window.h"

#include "screens/model/displayImage/image.h"
#include "screens/view/profile/profile_progress_view.h"
#include "services/model/timers/timer_views.h"
#include "utils/binding/value_handle.h"

namespace view::store {

SpecialBuyWindowConfirmView::SpecialBuyWindowConfirmView(
    const Ref<ui::game_powerup_buy_confirm>& clip, Ref<IInventoryItem> item, Text description)
    : LayoutWindow(clip),
      clip_(clip),
      item_(std::move(item)),
      description_(std::move(description)),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void SpecialBuyWindowConfirmView::init() {
    const model::inventory::InventoryItemAsset& item = *item_->asset();
    clip_->title()->setLocalizableText(item.title());
    clip_->description()->setLocalizableText(description_);
    clip_->timingDescriptionContainer()->setVisible(false);
    hold(item.qualityImage()->display(clip_->itemImage()))->withBounds();
    clip_->plus3Image()->setVisible(false);
    // The clip has two confirm buttons; this window uses the special one, which carries the price.
    clip_->button_confirm()->setVisible(false);
    clip_->button_confirm_special()->setPrice(item.price());
    clip_->button_confirm_special()->clicked.add(this,
                                                 CloseWindowWith(*this, WindowResult::SUCCESS));
    clip_->button_close()->clicked.add(this, CloseWindowWith(*this, WindowResult::CLOSE));
}

BuyWaitWindowView::BuyWaitWindowView(Inject in, Ref<IInventoryItem> item, Text description,
                                     Ref<model::timers::ITimerView> wait)
    : SpecialBuyWindowConfirmView(ui::game_powerup_buy_confirm::create(in.injector()),
                                  std::move(item), std::move(description)),
      clock_(in),
      wait_(std::move(wait)) {}

// The base must run first: it sets the description whose text is taken over below for the timed
// line.
void BuyWaitWindowView::init() {
    SpecialBuyWindowConfirmView::init();
    clip().description()->setVisible(false);
    clip().timingDescriptionContainer()->setVisible(true);
    clip().timingDescription()->setLocalizableText(clip().description()->localizableText());
    clip().timing()->setLocalizableText(
        make<model::timers::TimerText>(clock_, wait_, toHHMMorMMSS));
    hold(make<ValueHandle>(wait_, "isRunning", [this](bool running) {
        // Closes only while no result is set, so a timer that stops just after the player has
        // answered doesn't close the window a second time.
        if (!running && windowResult().value().isNone()) close();
    }));
}

}  // namespace view::store
