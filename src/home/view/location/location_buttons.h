#pragma once

#include "platform/controls/button.h"

namespace view::location {

/// A screen with the button that leads to the map of the planet.
class ILocationsButtonView : public virtual Object {
public:
    virtual Button* locationsButton() const = 0;
    /// Its badge.
    virtual DisplayObject* locationsNotifyIcon() const = 0;
};

}  // namespace view::location
