#include "board/components/barriers/boards_destroy_animation.h"

#include <algorithm>

namespace view::games {
namespace {

/// The point of the leaves' film that lies on the middle of the cell.
constexpr Point LEAVES_PIVOT = {110, 90};

}  // namespace

Ref<IAnimation> BoardsDestroyAnimation::createDestroyAnimation() {
    // A third board breaks like the second.
    return factory_.getComponentDestroyFrameClipAnimation(
        component().type(), std::min(target_.targetComponentLevel, 2));
}

void BoardsDestroyAnimation::play() {
    leaves_ = factory_.getComponentDestroyFrameClipAnimationByComponentID(
        "additional_boards" + std::to_string(target_.targetComponentLevel));
    leaves_->setPivot(LEAVES_PIVOT.x, LEAVES_PIVOT.y);
    place(*leaves_, *componentView_, animationContainer());
    leaves_->start([leaves = leaves_.get()](ICommand&) { leaves->setVisible(false); });
    ComponentDestroyAnimation::play();
}

void BoardsDestroyAnimation::stop() {
    if (leaves_) leaves_->stop();
    ComponentDestroyAnimation::stop();
}

void BoardsDestroyAnimation::release() {
    if (leaves_) factory_.releaseAnimation(*std::exchange(leaves_, nullptr));
    ComponentDestroyAnimation::release();
}

}  // namespace view::games
