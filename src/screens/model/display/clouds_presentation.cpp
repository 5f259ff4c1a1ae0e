#include "screens/model/display/clouds_presentation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/display/clock.h"
#include "platform/display/easing.h"
#include "ui/system_clouds.h"

namespace model::display {

using std::numbers::pi;

CloudPatch::CloudPatch(DisplayObject& picture, const Point& away, double height)
    : picture_(&picture),
      closed_{picture.x(), picture.y()},
      away_(away),
      phase_(picture.y() / height * pi / 2),
      amplitude_(height * 0.01) {}

void CloudPatch::place(double position, double waveSeconds) const {
    const Point bob{0, std::sin(waveSeconds * 0.3 * pi + phase_) * amplitude_};
    picture_->setPosition(closed_ + away_ * easing::easeInOut(1 - position) + bob);
}

void CloudsPresentation::init() {
    const double width = layout_->clouds()->width();
    const double height = layout_->clouds()->height();
    for (const Ref<DisplayObject>& each : layout_->clouds()->children()) {
        const double toCentre = std::atan2(height / 2 - each->y(), width / 2 - each->x());
        const Point away{-std::cos(toCentre) * width / 2, -std::sin(toCentre) * height / 2};
        patches_.emplace_back(*each, away, height);
    }
    patches_.emplace_back(*layout_->character(), Point{0, height / 2}, height);
    place();
}

void CloudsPresentation::setVisible(bool visible) {
    if (visible && !visible_) framesToSkip_ = 5;
    visible_ = visible;
}

void CloudsPresentation::advanceTime(double seconds) {
    if (!visible_ && framesToSkip_ > 0) {
        --framesToSkip_;
        return;
    }
    waveSeconds_ += seconds;
    if (!visible_ && position_ == 0) return;
    position_ += visible_ ? seconds : -seconds;
    if (position_ > 1 - SAME_MOMENT) position_ = 1;
    if (position_ < SAME_MOMENT) position_ = 0;
    if (position_ < 1) {
        layout_->shadow()->setAlpha(position_);
        layout_->character()->setScale(position_);
    }
    place();
}

/// Makes the clouds cover the whole window, which may have any shape, and change it at any time.
void CloudsPresentation::coverLayer() {
    LayoutGroup& clouds = *layout_->clouds();
    const Rectangle layer = layout_->clip()->ownBounds();
    clouds.setScale(std::max(
        {1.0, layer.width / clouds.explicitWidth(), layer.height / clouds.explicitHeight()}));
}

void CloudsPresentation::place() {
    coverLayer();
    layout_->clip()->setVisible(position_ > 0);
    layout_->clip()->setAlpha(std::min(1.0, 2 * position_));
    // The pet comes from below: the words wait until he has passed them.
    layout_->loadingText()->setAlpha(std::clamp(2.5 * position_ - 1.5, 0.0, 1.0));
    for (const CloudPatch& each : patches_) each.place(position_, waveSeconds_);
}

}  // namespace model::display
