#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/frame_clip.h"
#include "utils/package.h"

namespace utils {

/// Tells taps on an object from long presses. While the finger rests there, a ring beside it fills;
/// a finger that moves on scrolls the world and means neither.
class LongTouchHandle final : public ISuspended, public IAnimatable {
public:
    using Handler = std::function<void()>;

    /// `ring` is a film from empty to full.
    LongTouchHandle(DisplayObject* target, Ref<Clock> clock, std::vector<Ref<Texture>> ring,
                    Handler onTouch, Handler onLongTouch)
        : target_(target),
          clock_(std::move(clock)),
          ring_(make<FrameClip>(std::move(ring))),
          onTouch_(std::move(onTouch)),
          onLongTouch_(std::move(onLongTouch)) {}
    void init() override;

    /// While it is disabled, nothing is heard of touches.
    void setEnabled(bool enabled);

    void advanceTime(double seconds) override;
    void release() override { destroy(); }

protected:
    void onDestroy() override;

private:
    void touched(const Touch& touch);
    void begin(const Touch& touch);
    void end();

    const Weak<DisplayObject> target_;
    const Ref<Clock> clock_;
    const Ref<FrameClip> ring_;
    const Handler onTouch_;
    const Handler onLongTouch_;

    Slot touches_;
    bool enabled_ = true;
    bool resting_ = false;
    double seconds_ = 0;
    /// Where the finger and the object were at first, on the screen.
    Point finger_;
    Point place_;
};

}  // namespace utils
