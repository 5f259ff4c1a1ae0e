#pragma once

#include "platform/core/injector.h"
#include "platform/display/clock.h"
#include "platform/display/images.h"
#include "screens/utils/curves/curve.h"
#include "screens/view/application/application_view.h"

namespace model::tutorialHand {

/// A hand that shows a gesture: it travels its path, fades away at the end, rests, and begins anew.
/// It can't be seen while it has no path.
class HandHandle final : public ISuspended, public IActiveAnimatable {
public:
    HandHandle(const Ref<Texture>& texture, Container& container, Ref<Clock> clock);
    void init() override;

    bool enabled() const { return enabled_; }
    /// A disabled hand hides, and sets out from the beginning when it is enabled again.
    void setEnabled(bool enabled) { enabled_ = enabled; }

    /// In the space of the container that it was made for.
    HandHandle* curve(Ref<const ICurve> path);
    /// How many seconds a pass takes: 1 unless said otherwise.
    HandHandle* delay(double seconds);
    /// How many seconds it rests between two: 1.5 unless said otherwise.
    HandHandle* timeout(double seconds);

    /// Where an object lies in the hand's own space.
    Rectangle getBoundsOf(const DisplayObject& object) const;

    void release() override;
    /// Tells whether it moved.
    bool advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    const Ref<Image> picture_;
    const Ref<Container> container_;
    const Ref<Clock> clock_;
    Ref<const ICurve> path_;
    bool enabled_ = true;
    double passTime_ = 1;
    double pauseTime_ = 1.5;
    double progress_ = 0;
    double pauseLeft_ = 0;
};
using IHandHandle = HandHandle;

/// Shows hands. They live on the clock of the screen that is current by then.
class TutorialHand final : public virtual Object {
public:
    explicit TutorialHand(Inject in) : injector_(in.injector()), view_(in) {}

    /// Without a container it lies above the screen and below all windows.
    Ref<IHandHandle> display(Container* container = nullptr);

private:
    Injector& injector_;
    const Later<view::IApplicationView> view_;
};
using ITutorialHand = TutorialHand;

}  // namespace model::tutorialHand
