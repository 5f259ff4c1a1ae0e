/*
 * Builds a card for each day of the bonus list and lets the player take the active one. Pressing
 * that card's button takes the bonus and closes the window with success. `canTake_` ties cards and
 * window together: adding an active card sets it, the press clears it, and the window's closing
 * condition reads it.
 */
#include "rewards/view/offersDaily/daily_window.h"

#include <numbers>

#include "data/ui.h"
#include "datafiles/model/text/live_texts.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/display/tween.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "ui/window_daily_item.h"
#include "utils/flags/conditional_object_value.h"

namespace view::offersDaily {

using model::offersDaily::DailyBonus;
using model::offersDaily::DailyBonusState;

// The condition reads `canTake_` whenever it is asked, not just now. Without an active day the
// flag stays false, and the window can be closed freely.
OfferDailyView::OfferDailyView(const Inject& in, const Ref<ui::window_daily>& clip)
    : LayoutWindow(clip, make<ConditionalObjectValue>(Value(), [this] { return !canTake_; })),
      injector_(in.injector()),
      clip_(clip),
      daily_(in),
      clock_(in) {}

void OfferDailyView::init() {
    for (const DailyBonus& each : daily_->list()) addCard(each);
}

void OfferDailyView::addCard(const DailyBonus& day) {
    const auto card = ui::window_daily_item::create(injector_);
    const bool today = day.state == DailyBonusState::ACTIVE;
    const auto title =
        make<model::text::SuperTextItem>(
            data::Ui::window_daily_item_title_text(*injector_.get<model::text::ITextStorage>()))
            ->envConst("day", day.dayIndex);
    // Both labels share one text, and the visibility set below leaves only one of them showing.
    card->title()->setLocalizableText(title);
    card->title_active()->setLocalizableText(title);
    day.item->image()->display(card->imagePlace())->withBounds();

    card->button()->setTouchable(today);
    for (DisplayObject* each :
         std::initializer_list<DisplayObject*>{card->active(), card->sun(), card->title_active()}) {
        each->setVisible(today);
    }
    for (DisplayObject* each :
         std::initializer_list<DisplayObject*>{card->not_active(), card->next(), card->title()}) {
        each->setVisible(!today);
    }
    // This mark comes on top of the look for other days, since a completed day is not the active
    // one.
    card->completed()->setVisible(day.state == DailyBonusState::COMPLETED);
    card->subscription_bonus()->setVisible(daily_->subscriptionBonus != nullptr);
    if (today) {
        canTake_ = true;
        card->button()->setName("#today");
        const auto turn = make<Tween>(card->sun(), 2);
        turn->animate(Tween::Rotation, std::numbers::pi);
        // A count of 0 repeats without end, so the sun turns for as long as the clock drives it.
        turn->setRepeatCount(0);
        clock_->add(turn);
        // Today's card asks to be touched: nothing else in the window does anything.
        const auto breathe = make<Tween>(card->button(), 0.7, easing::easeInOut);
        // Reversing makes the button shrink back from 1.07 instead of jumping to its first size at
        // each repeat.
        breathe->scaleTo(1.07).setRepeatCount(0).setReverse(true);
        clock_->add(breathe);
        // Copies `day`, since the parameter is a reference that need not last until the press.
        card->button()->clicked.add(this, [this, day] {
            // Must be cleared before `close`, as the window's condition would still hold it back.
            canTake_ = false;
            daily_->take(day);
            close(WindowResult::SUCCESS);
        });
    }
    clip_->itemsContainer()->addChild(card->clip());
}

Ref<IRectangleFitFromRatio> OfferDailyView::showEffect() {
    return ShiftRectangle::FromTopToBottom(easing::easeOutBack, easing::easeOut);
}

}  // namespace view::offersDaily
