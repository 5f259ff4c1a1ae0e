#pragma once

#include <string>

#include "platform/controls/layout_group.h"
#include "screens/utils/geom/point_in_rect.h"
#include "screens/view/application/clocks.h"
#include "screens/view/effects/presentation.h"

namespace assets {

/// Shows one of its children at a time: the icon of a difficulty, the face of a counter.
class LabeledLayoutGroup final : public LayoutGroup {
public:
    /// Shows the children of that name and hides all others. Tells whether there are any.
    bool showChild(const std::string& name);
};

/// Slides what lies in it in and out of the screen: side panels, the player's coins.
class PresentationGroup final : public LayoutGroup {
public:
    /// Presents the first child, which is hidden at first. `clock` is mostly that of the screen.
    /// Can be called once.
    Ref<view::IPresentation> initPresentation(const Ref<view::IActiveClock>& clock,
                                              const Ref<IPointInRectByRatio>& way, double seconds);
    void dispose() override;

private:
    Ref<view::IPresentation> presentation_;
};

}  // namespace assets
