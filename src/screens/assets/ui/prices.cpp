/*
 * Writes prices into views and widens the touch area of buy buttons. Both views find their icons
 * and text by child name, and a missing child is simply passed over. For touches, `hitTest` first
 * asks the usual way, then tries again for fingers below the button, and lets `isOnWindow` refuse
 * those that are off the window. `slips_` switches the wider area off while the window itself is
 * asked.
 */
#include "screens/assets/ui/prices.h"

#include "screens/assets/ui/text_fields.h"
#include "screens/view/windows/window_layout.h"
#include "utils/workflow/finally.h"

namespace assets {
namespace {

using model::profile::Currency;

/// How far below a button the finger may come down.
constexpr double SLIP = 100;
/// What a window's picture has of shadow below its frame.
constexpr double SHADOW = 24;

/// Of the icons inside, only that of the currency stays; null takes all away.
void showIcon(DisplayObject& icons, const Currency* currency) {
    for (const Currency* each : Currency::getList()) {
        DisplayObject* icon = icons.findByName(each->name() + "_background");
        if (icon) icon->setVisible(each == currency);
    }
}

void showText(DisplayObject& view, const std::string& name, const std::string& text) {
    // The cast gives null both for a missing child and for one that isn't a text field.
    if (auto* field = dynamic_cast<ITextField*>(view.findByName(name))) field->setText(text);
}

}  // namespace

// The same price is written out again too, so calling this refreshes an amount that has changed.
void CurrencyButton::setPrice(Ref<IPrice> price) {
    price_ = std::move(price);
    const bool sellable = price_ && price_->sellable();
    showIcon(*this, sellable ? price_->currency() : nullptr);
    showText(*this, "priceText", sellable ? std::to_string(price_->amount()) : "");
}

bool CurrencyButton::covers(const Point& point) const {
    Rectangle reach = ownBounds();
    // A button whose bounds are 80 high is covered down to 180.
    if (slips_) reach.height += SLIP;
    return reach.contains(point);
}

DisplayObject* CurrencyButton::hitTest(const Point& point) {
    DisplayObject* hit = BindingContainerButton::hitTest(point);
    // A locked or disabled button gets no second try, so the wider area never brings it a touch.
    if (hit || locked() || !enabled()) return hit;
    hit = DisplayObject::hitTest(point);
    return hit && isOnWindow(point) ? hit : nullptr;
}

/// True also without a window.
bool CurrencyButton::isOnWindow(const Point& point) {
    DisplayObject* window = this;
    // Climbs to the direct child of the `WindowLayout`, which is the window as a whole.
    while (window && !dynamic_cast<view::WindowLayout*>(window->parent()))
        window = window->parent();
    // The window's test can come back to this button. With `slips_` off its lower area doesn't
    // count as part of the window, and a nested call returns here instead of going round forever.
    if (!window || !std::exchange(slips_, false)) return true;
    const Finally again([this] { slips_ = true; });
    // Asks 24 lower, so that the shadow doesn't count. Unscaled, if the picture ends at 500, a
    // touch at 480 is tested at 504 and misses.
    return window->hitTest(window->globalToLocal(localToGlobal(point + Point{0, SHADOW})));
}

void PriceView::setPriceValue(const Ref<IPrice>& price) {
    if (price_ == price) return;
    price_ = price;
    const bool sellable = price && price->sellable();
    if (DisplayObject* icons = childByName("currency")) {
        showIcon(*icons, sellable ? price->currency() : nullptr);
    }
    showText(*this, "value", sellable ? std::to_string(price->amount()) : "");
}

}  // namespace assets
