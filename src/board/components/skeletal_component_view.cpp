/*
 * Borrows a skeleton from the animation factory by the component's name, shows it in the middle of
 * the cell and returns it on release. Subclasses play clips on it through playOnce and playLoop,
 * which need a skeleton. Without a factory there is none, and the ordinary picture takes its
 * place.
 */
#include "board/components/skeletal_component_view.h"

#include "board/animations/animation_factory.h"
#include "screens/model/displayAnimation/display_animation.h"

namespace view::games {

SkeletalComponentView::~SkeletalComponentView() = default;

void SkeletalComponentView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    // The name is the key for both fetching and returning the skeleton, so it is set first and
    // must not change in between.
    setName(std::string(component().name()));
    skeleton_ = animationFactory()->getDisplayAnimation(name());
    DisplayObject* figure = skeleton_->displayObject();
    figure->setTouchable(false);
    figure->setPosition(cellCentre());
    addChild(figure);
    skeleton_->play();
}

DisplayObject* SkeletalComponentView::displayObject() const {
    return skeleton_ ? skeleton_->displayObject() : image();
}

void SkeletalComponentView::playOnce(const std::string& animation, Callback onComplete) {
    // The skeleton may serve another object by the time that its animation is cut off.
    skeleton_->playAnimation(animation, false)->onComplete(this, [this, onComplete] {
        if (skeleton_ && onComplete) onComplete();
    });
}

void SkeletalComponentView::playLoop(const std::string& animation) {
    skeleton_->playAnimation(animation, true);
}

void SkeletalComponentView::release() {
    // Keeps this view alive should the base release drop the last other reference.
    const Ref<SkeletalComponentView> self = this;
    TouchableGameComponentView::release();
    if (!skeleton_) return;
    animationFactory()->stopEffect(*skeleton_->displayObject());
    animationFactory()->releaseDisplayAnimation(name(), std::exchange(skeleton_, nullptr));
}

}  // namespace view::games
