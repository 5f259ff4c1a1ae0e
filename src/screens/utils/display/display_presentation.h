#pragma once

#include "screens/utils/tween/smooth_value.h"
#include "screens/view/effects/presentation.h"

namespace utils {

/// Lets a tip come and go on top of its neighbours. Hidden at first; it follows the object wherever
/// that moves meanwhile.
class DisplayPresentation final : public ISuspended, public IActiveAnimatable {
public:
    DisplayPresentation(Ref<DisplayObject> target, Ref<Clock> clock);
    void init() override;

    bool visible() const { return share_->active(); }
    void setVisible(bool visible) { share_->setActive(visible); }
    SmoothValueState* state() const { return share_->state(); }
    /// Another way to come and go; null leaves everything as it is.
    DisplayPresentation* presentation(Ref<view::IPresentationEffect> effect);

    bool advanceTime(double seconds) override;
    void release() override;

private:
    const Ref<DisplayObject> target_;
    const Ref<Clock> clock_;
    const Ref<DisplayObjectShadow> shadow_;
    const Ref<SmoothValue> share_;
    Ref<view::IPresentationEffect> effect_;
};
using IDisplayPresentation = DisplayPresentation;

}  // namespace utils
