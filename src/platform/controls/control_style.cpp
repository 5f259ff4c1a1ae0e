/*
 * Keeps the one shared ControlStyle, built with its defaults at first use.
 */
#include "platform/controls/control_style.h"

ControlStyle& ControlStyle::current() {
    static ControlStyle style;
    return style;
}
