#pragma once

#include "board/components/skeletal_component_view.h"

namespace view::games {

/// A spider, a duck or a frog: a skeleton that stirs every few seconds while it has nothing else to
/// do.
class SkeletalCreatureView : public SkeletalComponentView, public IAnimatable {
public:
    using SkeletalComponentView::SkeletalComponentView;

    void advanceTime(double seconds) override;
    void release() override;

protected:
    /// The name of the animation with which it stirs.
    virtual std::string idleAnimation() const = 0;

    /// Stirs once.
    void playIdle(Callback onComplete = {});
    /// Stirs from time to time: after so many seconds and up to half as many more, so that no two
    /// creatures keep in step.
    void startIdling(double seconds);
    void stopIdling();
    /// Calls as soon as it doesn't stir.
    void afterIdle(Callback call);

private:
    double idlePeriod_ = 0;
    double sinceIdle_ = 0;
    bool idlePlaying_ = false;
    Signal<> idleEnded_;
};

}  // namespace view::games
