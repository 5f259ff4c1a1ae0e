/*
 * Shows the figure once it is ready, and changes state by looping the animation of that name.
 */
#include "screens/model/displayImage/animated_image.h"

#include <algorithm>

namespace model::displayImage {

void AnimatedImageHandle::init() {
    ImageHandle::init();
    onTriggered(this, hold(animation_)->ready(), [this] { show(animation_->displayObject()); });
}

bool AnimatedImageHandle::setState(const std::string& name) {
    // Until a figure on bones is ready its list is empty, so this refuses every name.
    if (std::ranges::count(animation_->animationsList(), name) == 0) return false;
    animation_->playAnimation(name, true);
    return true;
}

}  // namespace model::displayImage
