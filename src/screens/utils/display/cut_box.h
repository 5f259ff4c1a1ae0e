#pragma once

#include "platform/controls/layout_group.h"
#include "platform/display/clock.h"
#include "platform/display/images.h"
#include "utils/trigger/trigger.h"

namespace utils {

/// The black bars of a cut scene: they slide in from above and below, and out again.
class CutBox final : public LayoutGroup, public IAnimatable {
public:
    /// The heights of the bars, in design units. The clock moves them only when there is something
    /// to move.
    CutBox(double topSize, double bottomSize, double seconds, Ref<Clock> clock);
    void init() override;

    bool active() const { return active_; }
    void setActive(bool active);

    /// True once the bars have come to rest inside, or outside.
    Ref<ITrigger> ready() const { return ready_; }
    Ref<ITrigger> clear() const { return clear_; }

    void advanceTime(double seconds) override;
    void dispose() override;

protected:
    void arranged() override { place(); }

private:
    void place();

    const double topSize_;
    const double bottomSize_;
    const double seconds_;
    Ref<Clock> clock_;
    Ref<Quad> top_;
    Ref<Quad> bottom_;
    bool active_ = false;
    /// How far the bars are inside.
    double share_ = 0;
    const Ref<Trigger> ready_ = make<Trigger>();
    const Ref<Trigger> clear_ = make<Trigger>(true);
};

}  // namespace utils
