#pragma once

#include "platform/controls/button.h"
#include "platform/controls/progress_view.h"
#include "screens/assets/ui/text_fields.h"

namespace view::location {

/// What shows how near the next place is.
struct LocationEnergyPanel {
    /// Takes the controls out of a layout that has them under their usual names.
    template <class Layout>
    static LocationEnergyPanel of(const Layout& layout) {
        return {layout.location_power_button(),
                layout.energyContainer(),
                layout.locationProgress(),
                layout.energy(),
                layout.energyBar(),
                layout.nextLocationButton(),
                layout.energyIcon()};
    }

    Button* locationPowerButton;
    DisplayObject* energyContainer;
    ProgressView* locationProgress;
    assets::ITextField* energy;
    /// Power that was won flies there.
    DisplayObject* energyBar;
    Button* nextLocationButton;
    /// The next place's small picture.
    Container* energyIcon;
};

/// A screen with a `LocationEnergyPanel`.
class ILocationEnergyView : public virtual Object {
public:
    virtual LocationEnergyPanel locationEnergy() const = 0;
    /// Whether its buttons lead anywhere.
    virtual bool energyTouchable() const = 0;
};

}  // namespace view::location
