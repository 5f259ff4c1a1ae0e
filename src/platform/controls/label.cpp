/*
 * Copies font, size and colour from the current style when made, keeping them afterwards.
 */
#include "platform/controls/label.h"

#include "platform/controls/control_style.h"

Label::Label(const std::string& text)
    : TextField(0, 0, text, ControlStyle::current().font, ControlStyle::current().fontSize,
                ControlStyle::current().textColor) {
    setAutoSize(AutoSize::Both);
}
