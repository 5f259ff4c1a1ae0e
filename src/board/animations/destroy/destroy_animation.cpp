#include "board/animations/destroy/destroy_animation.h"

#include "board/animations/animation_queue.h"
#include "board/field/game_cell_view.h"
#include "screens/utils/display/change_container.h"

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
    later([this] { play(); })();
}

std::function<void()> DestroyAnimation::later(std::function<void()> step) {
    return [weak = Weak(this), step = std::move(step)] {
        const Ref<DestroyAnimation> self = weak.get();
        if (!self || uncaught::guard(step)) return;
        self->complete();
        self->liftHold();
    };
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
    clip_->start([end = later([this] { endClip(); })](ICommand&) { end(); });
    if (film_) factory_.clock().add(this);
}

void DestroyAnimation::advanceTime(double) {
    if (!film_->playing()) {
        // Somebody else has stopped the film, which won't report its end any more.
        later([this] { endClip(); })();
    } else if (executing() &&
               film_->currentFrame() >= REPORT_SHARE * film_->numFrames() - SAME_MOMENT) {
        later([this] { report(); })();
    }
}

void DestroyAnimation::endClip() {
    if (film_) {
        factory_.clock().remove(this);
        film_->setVisible(false);
    }
    if (executing()) report();
    onClipComplete();
    liftHold();
}

void DestroyAnimation::sound(GameEventType event, std::string_view target) const {
    uncaught::guard([&] {
        factory_.eventDispatcher().dispatchEvent(event, find<GameEventTargetType>(target));
    });
}

void DestroyAnimation::stop() {
    CommandAnimation::stop();
    if (clip_) clip_->stop();
    factory_.clock().remove(this);
    liftHold();
}

void DestroyAnimation::release() {
    const Ref<IAnimation> clip = std::exchange(clip_, nullptr);
    if (BaseFrameClip* film = std::exchange(film_, nullptr)) {
        factory_.clock().remove(this);
        factory_.releaseAnimation(*film);
    } else if (clip) {
        clip->release();
    }
}

}  // namespace view::games
