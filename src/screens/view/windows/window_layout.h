#pragma once

#include <functional>

#include "platform/controls/layout_group.h"
#include "platform/display/easing.h"
#include "platform/display/images.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/utils/tween/smooth_value.h"
#include "screens/view/application/clocks.h"
#include "screens/view/windows/window_roles.h"

namespace view {

/// In seconds: what has just appeared is new to the player. His touches are still meant for what
/// was there before, and do nothing.
inline constexpr double NEW_SECONDS = 0.5;

/// The frame in which a window is shown: as large as the screen, and dark behind the window. It
/// takes all touches that the window leaves, and every touch while the window is new. A dialog that
/// is over keeps them until it has gone: who clicks twice at its end buys nothing that lies below.
class WindowLayout final : public LayoutGroup, public IActiveAnimatable {
public:
    WindowLayout(Ref<IWindow> window, std::function<void()> onDispose)
        : window_(std::move(window)), onDispose_(std::move(onDispose)) {}
    void init() override;

    /// Null once the frame is disposed of.
    IWindow* window() const { return window_.get(); }
    bool isNew() const { return new_; }
    /// By now the player has seen it, and means the window when he touches it.
    void setSeen() { new_ = false; }
    /// The window is always laid out for the whole frame, and only drawn into `place`.
    void setWindowPos(const Rectangle& place);
    /// The dark ground fades, and what is pressed from now on does nothing.
    void hide();

    bool advanceTime(double seconds) override;
    bool covers(const Point& point) const override;
    DisplayObject* hitTest(const Point& point) override;
    void dispose() override;

private:
    Ref<IWindow> window_;
    std::function<void()> onDispose_;
    const Ref<Container> content_ = make<Container>();
    /// Lines that fly by let touches through. A window that is busy for a while doesn't.
    bool takesTouches_ = true;
    bool new_ = true;
    double fullDim_ = 0.5;
    const Ref<SmoothValue> dim_ = make<SmoothValue>();
};

/// How most windows come: a little too small at first, then a little too large.
class DropWindowEffect final : public IRectangleFitFromRatio {
public:
    static const Ref<DropWindowEffect> INSTANCE;

    DropWindowEffect(double startScale, double endScale, Easing easing)
        : startScale_(startScale), endScale_(endScale), easing_(std::move(easing)) {}

    Rectangle apply(double width, double height, double ratio, bool showing) const override;

private:
    const double startScale_;
    const double endScale_;
    const Easing easing_;
};
inline const Ref<DropWindowEffect> DropWindowEffect::INSTANCE =
    make<DropWindowEffect>(0.8, 1, easing::easeOutBack);

/// Moves a window in, at once, and out again from wherever it stands.
class WindowPresentation final : public IResolutionReciever, public IActiveAnimatable {
public:
    WindowPresentation(Ref<IActiveClock> clock, Ref<WindowLayout> layout,
                       Ref<IRectangleFitFromRatio> effect, double seconds)
        : clock_(std::move(clock)),
          layout_(std::move(layout)),
          effect_(std::move(effect)),
          value_(make<SmoothValue>(false, seconds)) {}
    void init() override;

    /// Can be called once.
    void hide(std::function<void()> onHidden);

    void updateResolution(const Resolution& resolution) override;
    bool advanceTime(double seconds) override;

protected:
    void onDestroy() override { clock_->removeActive(this); }

private:
    void applyEffect();

    const Ref<IActiveClock> clock_;
    const Ref<WindowLayout> layout_;
    const Ref<IRectangleFitFromRatio> effect_;
    const Ref<SmoothValue> value_;
    std::function<void()> onHidden_;
};

}  // namespace view
