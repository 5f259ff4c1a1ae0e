#pragma once

#include "platform/display/display_object.h"

namespace model::locationGlider {

/// A scene in which butterflies roam.
class IGliderLayers : public virtual Object {
public:
    virtual Container* gliderContainer() const = 0;
};

}  // namespace model::locationGlider
