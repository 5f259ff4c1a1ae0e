#pragma once

#include <vector>

#include "platform/display/display_object.h"

namespace ui {
class system_clouds;
}

namespace model::display {

/// The way of a picture between where the layout has it, which is when the clouds are closed, and
/// a place further out. It bobs slowly all the while, out of step with those above and below.
class CloudPatch {
public:
    /// `away` leads from the closed place to the open one; `height` is that of all clouds.
    CloudPatch(DisplayObject& picture, const Point& away, double height);

    /// `position` 0 is open, 1 closed.
    void place(double position, double waveSeconds) const;

private:
    DisplayObject* picture_;
    Point closed_;
    Point away_;
    double phase_;
    double amplitude_;
};

/// Clouds drift in from all sides while the pet rises and grows, and out again: a second each way.
class CloudsPresentation final : public virtual Object {
public:
    explicit CloudsPresentation(Ref<ui::system_clouds> layout) : layout_(std::move(layout)) {}
    void init() override;

    /// Whether the clouds are closed, or on their way there.
    bool visible() const { return visible_; }
    void setVisible(bool visible);
    /// 0 is open, 1 closed.
    double position() const { return position_; }

    void advanceTime(double seconds);

private:
    void coverLayer();
    void place();

    const Ref<ui::system_clouds> layout_;
    std::vector<CloudPatch> patches_;
    bool visible_ = false;
    double position_ = 0;
    double waveSeconds_ = 0;
    /// The clouds rest before they open: the first frames of what lies behind them are long ones.
    int framesToSkip_ = 0;
};

}  // namespace model::display
