/*
 * Builds a thunderbolt from an item's picture and a running light, both in one container that
 * stands for the whole figure. The show animation lets a wave and the growing figure run together,
 * and reports its end before they are done. A suspended release keeps it in use until both have
 * finished.
 */
#include "board/components/powerups/thunderbolt_view.h"

#include "board/animations/animation_queue.h"
#include "board/animations/blast_effects.h"
#include "board/components/glow_animations.h"
#include "screens/utils/display/change_container.h"

namespace view::games {
namespace {

constexpr double SHOW_TIME = 0.5;

}  // namespace

void ThunderboltView::createImage(bool centred) {
    container_ = addCentredContainer();
    // Without an animation factory the plain picture is enough, and no light is added.
    if (!animationFactory()) {
        TouchableGameComponentView::createImage(true);
        return putInto(*container_, image());
    }
    setImage(resources().getItemImage(component().params().itemType, centred));
    putInto(*container_, image());
    addDefaultAnimation();
    putInto(*container_, defaultAnimationAs<ThunderboltDefaultAnimation>());
}

void ThunderboltView::showHelpImage() {
    // The help picture is made at its first showing and kept until release().
    if (!helpImage_ && image()) helpImage_ = resources().getHelpImage(*image());
    if (!helpImage_) return;
    helpImage_->setAlpha(0);
    helpImage_->setPosition(0, 0);
    // Index 1 lies above the item's picture and below the light.
    container_->addChildAt(helpImage_, 1);
}

void ThunderboltView::hideHelpImage() {
    if (helpImage_) helpImage_->removeFromParent();
}

std::vector<Ref<Object>> ThunderboltView::onDestroyerApplied(DestroyerType, const DestroyTarget&) {
    // The light goes out at the hit, while the picture stays for the destroy animation.
    releaseDefaultAnimation();
    return {};
}

void ThunderboltView::release() {
    giveBack(helpImage_);
    TouchableGameComponentView::release();
}

void ThunderboltShowAnimation::execute() {
    view_->setVisible(true);
    const Ref<BoardImage> wave = BlowWaveAnimation::getWave(factory_);
    view_->addChild(wave);
    changeContainer(wave, *factory_.layers().top);
    // The wave is no longer a child of the view, so it is attached by hand and has to be detached
    // before its release.
    view_->attachDisplayObject(wave);

    // complete() comes before the wave ends. This hold puts off the release of the command until
    // the callback below lets go of it.
    const Ref<ISuspended> tail = hold(factory_.animationQueue().suspendAnimationRelease(this));
    factory_
        .getParallelAnimation({make<BlowWaveAnimation>(wave, 1, true, factory_, SHOW_TIME),
                               factory_.getShowAnimation(view_->displayObject(), SHOW_TIME, true)})
        ->start([self = Ref(this), wave, tail](ICommand&) {
            self->view_->dettachDisplayObject(wave.get());
            wave->release();
            tail->release();
        });
    // With 0.5 seconds in all, the command completes after 0.25, and the wave and the growth go on
    // for as long again.
    factory_.clock().delayCall(this, SHOW_TIME / 2, [this] { complete(); });
    factory_.eventDispatcher().dispatchEvent(GameEventType::CREATE,
                                             GameEventTargetType::THUNDERBOLT);
}

}  // namespace view::games
