#pragma once

#include "screens/view/effects/track_effects.h"
#include "utils/workflow/async_queue.h"

namespace view::panelNotifies {

/// An icon comes into its column or leaves it, as a task of the screen. Nothing else can be touched
/// meanwhile, and whatever ends it gives the touches back.
class ScaleZoom : public RewardZoom, public IAsyncQueueTask {
public:
    void start(const Ref<ISuspended>& done) override;
    int priority() const override { return priority_; }

protected:
    ScaleZoom(DisplayObject* root, Ref<const ITrackAnimation> room, DisplayObject* face,
              Ref<const ITrackAnimation> growth, int priority, Ref<ISuspendable> input)
        : RewardZoom(root, std::move(room)),
          face_(face),
          growth_(std::move(growth)),
          priority_(priority),
          input_(std::move(input)) {}
    void onDestroy() override { release(); }

private:
    void show(DisplayObject& root, double scale) override;

    const Weak<DisplayObject> face_;
    const Ref<const ITrackAnimation> growth_;
    const int priority_;
    const Ref<ISuspendable> input_;
};

/// First its neighbours make room, then the icon springs out.
class ScaleZoomOnAnimation final : public ScaleZoom {
public:
    ScaleZoomOnAnimation(DisplayObject* root, DisplayObject* face, Ref<ISuspendable> input);
};

/// First the icon shrinks, then its neighbours close the gap.
class ScaleZoomOffAnimation final : public ScaleZoom {
public:
    ScaleZoomOffAnimation(DisplayObject* root, DisplayObject* face, Ref<ISuspendable> input);
};

}  // namespace view::panelNotifies
