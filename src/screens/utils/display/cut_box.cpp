/*
 * Moves two bars by one share, 0 outside and 1 inside. A change of direction puts the box on the
 * clock, and each tick shifts the share and places the bars from it. At either end the box leaves
 * the clock and sets both triggers.
 */
#include "screens/utils/display/cut_box.h"

#include <algorithm>

namespace utils {

CutBox::CutBox(double topSize, double bottomSize, double seconds, Ref<Clock> clock)
    : topSize_(topSize), bottomSize_(bottomSize), seconds_(seconds), clock_(std::move(clock)) {}

void CutBox::init() {
    changeLayoutData() = {.left = 0, .right = 0, .top = 0, .bottom = 0};
    top_ = make<Quad>(100, topSize_, 0);
    bottom_ = make<Quad>(100, bottomSize_, 0);
    for (const Ref<Quad>& each : {top_, bottom_}) {
        each->setIncludeInLayout(false);
        addChild(each);
    }
}

void CutBox::setActive(bool active) {
    if (active == active_) return;
    active_ = active;
    clock_->add(this);
}

void CutBox::advanceTime(double seconds) {
    const double step = seconds / seconds_;
    share_ = active_ ? std::min(share_ + step, 1.0) : std::max(share_ - step, 0.0);
    place();
    // The clamping ends on exactly 0 or 1, so equality is enough.
    if (share_ != (active_ ? 1 : 0)) return;
    clock_->remove(this);
    clear_->setTriggerValue(!active_);
    ready_->setTriggerValue(active_);
}

void CutBox::place() {
    top_->setWidth(width());
    // At a share of 0.25 a top bar of 80 stands at -60.
    top_->setY((share_ - 1) * topSize_);
    bottom_->setWidth(width());
    bottom_->setY(height() - share_ * bottomSize_);
}

void CutBox::dispose() {
    clock_->remove(this);
    LayoutGroup::dispose();
}

}  // namespace utils
