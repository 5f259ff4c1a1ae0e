#pragma once

#include "screens/assets/ui/binding_buttons.h"
#include "services/model/price/price.h"

namespace assets {

using model::price::IPrice;

/// A button that says what it costs: the amount, in its text "priceText", beside the icon of the
/// currency, one of "common_background", "special_background" and so on. Without a price it is a
/// plain button. Fingers that slip off its lower edge still hit it, but not beside its window: who
/// taps there means to close that.
class CurrencyButton final : public BindingContainerButton {
public:
    const Ref<IPrice>& price() const { return price_; }
    /// The button shows the price as it is now.
    void setPrice(Ref<IPrice> price);

    DisplayObject* hitTest(const Point& point) override;
    bool covers(const Point& point) const override;

private:
    bool isOnWindow(const Point& point);

    Ref<IPrice> price_;
    bool slips_ = true;
};

/// Says what something costs, or nothing if it isn't for sale: the amount in its text "value", the
/// icons inside "currency".
class PriceView final : public LayoutGroup {
public:
    const Ref<IPrice>& priceValue() const { return price_; }
    void setPriceValue(const Ref<IPrice>& price);

private:
    Ref<IPrice> price_;
};

}  // namespace assets
