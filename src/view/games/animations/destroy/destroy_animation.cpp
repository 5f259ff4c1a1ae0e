/*
 * Runs a destruction clip and, for films, reports before the last frame. execute() calls play(),
 * which starts a clip through playClip(); films are then watched on the clock by advanceTime(),
 * while other clips only tell their end. The hold on the queue's release lasts from holdRelease()
 * until endClip(), stop() or a failed play(), and release() gives the clip back.
 */
#include "view/games/animations/destroy/destroy_animation.h"

#include "utils/display/change_container.h"
#include "utils/finally.h"
#include "view/games/animations/animation_queue.h"
#include "view/games/field/game_cell_view.h"

namespace view::games {
namespace {

/// The share of a film's frames after which the queue goes on.
constexpr double REPORT_SHARE = 0.4;

}  // namespace

DestroyAnimation::DestroyAnimation(const DestroyNode& node, const DestroyTarget& target,
                                   GameCellView& cellView, IAnimationFactory& factory)
    : node_(node), target_(target), cellView_(&cellView), factory_(factory) {}

void DestroyAnimation::execute() {
    cellView_->addObjectToRelease(this);
    // If play() throws, no clip may ever tell its end, so the command completes and the hold goes
    // here.
    if (uncaught::guard([this] { play(); })) return;
    complete();
    liftHold();
}

void DestroyAnimation::holdRelease() {
    if (!hold_) hold_ = hold(factory_.animationQueue().suspendAnimationRelease(this));
}

void DestroyAnimation::liftHold() {
    if (const Ref<ISuspended> held = std::exchange(hold_, nullptr)) held->release();
}

void DestroyAnimation::place(DisplayObject& picture, const DisplayObject& view, Container& layer) {
    picture.setPosition(getTargetContainerPosition(layer, {picture.x(), picture.y()}, view));
    layer.addChild(&picture);
}

void DestroyAnimation::playClip(Ref<IAnimation> clip) {
    holdRelease();
    clip_ = std::move(clip);
    film_ = dynamic_cast<BaseFrameClip*>(clip_.get());
    if (!clip_) return endClip();
    // Weak, since the clip is a member: a strong reference in its callback would let the two keep
    // each other alive.
    clip_->start([self = Weak(this)](ICommand&) {
        if (self) self->endClip();
    });
    if (film_) factory_.clock().add(this);
}

void DestroyAnimation::advanceTime(double) {
    // Somebody else has stopped it: its end will never be told.
    if (!film_->playing()) return endClip();
    // A film of 20 frames reports from frame 8 on, less SAME_MOMENT.
    if (executing() && film_->currentFrame() >= REPORT_SHARE * film_->numFrames() - SAME_MOMENT) {
        report();
    }
}

void DestroyAnimation::endClip() {
    const Ref<DestroyAnimation> self = this;
    // Runs before `self` goes, as locals are destroyed in reverse order, and also when
    // onClipComplete() throws.
    const Finally lift([this] { liftHold(); });
    if (film_) {
        factory_.clock().remove(this);
        film_->setVisible(false);
    }
    if (executing()) report();
    onClipComplete();
}

void DestroyAnimation::sound(GameEventType event, std::string_view target) const {
    factory_.eventDispatcher().dispatchEvent(event, find<GameEventTargetType>(target));
}

void DestroyAnimation::stop() {
    CommandAnimation::stop();
    if (clip_) clip_->stop();
    factory_.clock().remove(this);
    liftHold();
}

void DestroyAnimation::release() {
    // film_ points to this same clip, so the local reference keeps it alive until the factory has
    // it back. Both fields are emptied, so a second call does nothing.
    const Ref<IAnimation> clip = std::exchange(clip_, nullptr);
    if (BaseFrameClip* film = std::exchange(film_, nullptr)) {
        factory_.clock().remove(this);
        factory_.releaseAnimation(*film);
    } else if (clip) {
        clip->release();
    }
}

}  // namespace view::games
