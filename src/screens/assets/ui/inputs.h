#pragma once

#include <string>

#include "platform/controls/input_field.h"
#include "platform/controls/toggle.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace assets {

/// Any line of a layout that the player writes.
using BindingTextInput = InputField;

/// A field for numbers, in the editor and in tools. It takes nothing but digits, and tidies them up
/// when the writing ends. Tells of "text".
class IntInputField final : public InputField, public ObservableObject {
public:
    explicit IntInputField(double width = 100, double height = 25, double fontSize = 30,
                           bool clearsFocusOnEnter = true);
    void init() override;

    /// Whether the number may begin with a minus.
    bool signedInt = false;
    /// Whether the number may have a point.
    bool numberValue = false;
    /// Whether the text is a list, "1,2,3", which stays as it was written.
    bool commaAllowed = false;
    bool clearFocusOnEnter;
    bool defaultValueIfEmpty = true;
    double defaultValue = 0;

    /// Writes the number in its shortest form: 007.50 is 7.5. What holds no digit is 0.
    void checkValue();

    /// The writing has ended, by Enter or because the focus has gone elsewhere.
    Signal<IntInputField&> enterPressedSignal;

protected:
    std::string filtered(std::string text) const override;

private:
    void endWriting();
};

/// A box to tick that tells of "isSelected".
class CheckBox final : public ::CheckBox, public ObservableObject {
public:
    using ::CheckBox::CheckBox;

    void setSelected(bool selected) override;
    const PropertyTable* properties() const override;
};

}  // namespace assets
