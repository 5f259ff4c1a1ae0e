/*
 * Number fields and check boxes that tell bindings of their changes. While the player writes,
 * `filtered` decides which characters may stay; when the writing ends, `endWriting` puts in the
 * default or has `checkValue` tidy the number, and then dispatches its signal.
 */
#include "screens/assets/ui/inputs.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace assets {

IntInputField::IntInputField(double width, double height, double fontSize, bool clearsFocusOnEnter)
    : InputField(width, height), clearFocusOnEnter(clearsFocusOnEnter) {
    setFontSize(fontSize);
}

void IntInputField::init() {
    InputField::init();
    using Type = DisplayEvent::Type;
    changed.add(this, [this] { notify("text", text()); });
    on(Type::FocusIn, this, [this] {
        // A lone zero makes room for the new number. If nothing is written, `endWriting` puts the
        // default back, unless that is switched off.
        if (text() == "0") setText({});
    });
    on(Type::FocusOut, this, [this] { endWriting(); });
    on(Type::Enter, this, [this] {
        // Only one branch may end the writing: losing the focus does so already, and a second call
        // would dispatch the signal twice.
        if (clearFocusOnEnter && focused()) {
            clearFocus();  // which ends the writing
        } else {
            endWriting();
        }
    });
}

// Only a leading minus and the first point can stay. With both allowed, "-1.2.3" becomes "-1.23"
// and "1-2" becomes "12".
std::string IntInputField::filtered(std::string text) const {
    std::string kept = signedInt && text.starts_with('-') ? "-" : "";
    bool pointAllowed = numberValue;
    for (const char each : text) {
        const bool digit = each >= '0' && each <= '9';
        const bool point = each == '.' && std::exchange(pointAllowed, false);
        if (digit || point || (each == ',' && commaAllowed)) kept += each;
    }
    return kept;
}

void IntInputField::checkValue() {
    if (commaAllowed) return;
    double value = textToNumber(text());
    if (std::isnan(value)) value = 0;
    if (!numberValue) {
        using Limits = std::numeric_limits<int32_t>;
        // Whole numbers are cut towards zero and held within 32 bits: 7.9 is 7, and 3000000000 is
        // 2147483647.
        value = std::clamp<double>(std::trunc(value), Limits::min(), Limits::max());
    }
    const std::string shortest = numberToText(signedInt ? value : std::abs(value));
    // "1e-7" would lose its letter here, and be another number.
    if (filtered(shortest) == shortest) setText(shortest);
}

void IntInputField::endWriting() {
    if (text().empty() && defaultValueIfEmpty) {
        setText(numberToText(defaultValue));
    } else {
        checkValue();
    }
    // Comes last, so that listeners read the tidied text.
    enterPressedSignal.dispatch(*this);
}

// ---- Boxes.

void CheckBox::setSelected(bool selected) {
    // Writing the same value again tells nobody, which also keeps a binding in both directions
    // from going round in circles.
    if (selected == ::CheckBox::selected()) return;
    ::CheckBox::setSelected(selected);
    notify("isSelected", selected);
}

const PropertyTable* CheckBox::properties() const {
    // Names the setter of this class, so that a change by property name is told as well.
    static const PropertyTable table =
        PropertyTable(::CheckBox::properties())
            .add<&CheckBox::selected, &CheckBox::setSelected>("isSelected");
    return &table;
}

}  // namespace assets
