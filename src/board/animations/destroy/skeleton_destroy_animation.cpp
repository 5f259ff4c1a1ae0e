#include "board/animations/destroy/skeleton_destroy_animation.h"

#include "screens/model/displayAnimation/display_animation.h"
#include "screens/utils/display/change_container.h"

namespace view::games {

void SkeletonDestroyAnimation::explode(const std::string& animation) {
    holdRelease();
    applyHit();
    model::displayAnimation::IDisplayAnimation& skeleton = *componentView_->displayAnimation();
    // The object may be hit while it is still appearing.
    factory_.stopEffect(*skeleton.displayObject());
    skeleton.displayObject()->setAlpha(1);
    changeContainer(skeleton.displayObject(), *factory_.layers().top);
    skeleton.playAnimation(animation, false)
        ->onEvent("onDestroy", this, later([this] { report(); }))
        ->onComplete(this, later([this] {
                         if (DisplayObject* figure = componentView_->displayObject()) {
                             figure->setVisible(false);
                         }
                         liftHold();
                     }));
    skeleton.play();
}

}  // namespace view::games
