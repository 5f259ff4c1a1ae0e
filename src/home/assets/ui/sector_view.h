#pragma once

#include "screens/assets/ui/binding_buttons.h"
#include "services/assets/shapes/shapes_list.h"

namespace assets {

/// A place on the map of the planet. It takes touches where its shape is, also beside what is drawn
/// there.
class SectorView final : public BindingContainerButton {
public:
    void setHitTestShape(HitArea area) { area_ = std::move(area); }

    DisplayObject* hitTest(const Point& point) override {
        const bool open = visible() && touchable() && (!mask() || mask()->covers(point));
        return open && area_.contains(point) ? this : nullptr;
    }

private:
    HitArea area_;
};

}  // namespace assets
