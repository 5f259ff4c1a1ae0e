#include "home/model/decor/begin_movable_delay.h"

#include <algorithm>
#include <cmath>

#include "home/view/decor/decor_view.h"
#include "platform/display/tween.h"
#include "ui/system_delay_status.h"

namespace model::decor {

BeginMovableDelay::BeginMovableDelay(Inject in)
    : injector_(in.injector()),
      move_(in),
      clock_(in),
      view_(cast<view::decor::DecorView>(Ref(&move_->movableView()))) {}

void BeginMovableDelay::execute() {
    if (!view_) return;
    held_ = move_->suspend(this);
    start_ = view_->localToGlobal({});
    clock_->add(this);
}

void BeginMovableDelay::advanceTime(double seconds) {
    if (!move_->avaliable()->triggerValue()) return finish();
    if (started_) return;
    if (slidAway()) {
        move_->cancel();
        return finish();
    }
    if (first_ > 0) {
        first_ -= seconds;
        if (first_ <= 0) showRing();
        return;
    }
    second_ -= seconds;
    if (second_ <= 0) return begin();
    FrameClip& film = *ring_->delay_status();
    film.setCurrentFrame(static_cast<int>((1 - second_ / SECOND_DELAY) * film.numFrames()));
}

bool BeginMovableDelay::slidAway() const {
    const Point way = view_->localToGlobal({}) - start_;
    return std::abs(way.x) > MAX_OFFSET || std::abs(way.y) > MAX_OFFSET;
}

void BeginMovableDelay::showRing() {
    ring_ = ui::system_delay_status::create(injector_);
    FrameClip& film = *ring_->delay_status();
    film.alignPivot();
    film.setY(-view_->rise() - film.height() / 2);
    view_->addChild(ring_->clip());
}

void BeginMovableDelay::begin() {
    started_ = true;
    FrameClip& film = *ring_->delay_status();
    film.setCurrentFrame(film.numFrames() - 1);
    const auto shrink = make<Tween>(&film, 0.3, easing::easeOutBack);
    shrink->scaleTo(0.75);
    clock_->add(shrink);
    held_->release();
}

void BeginMovableDelay::finish() {
    // The clock may be the last that holds this command.
    const Ref<BeginMovableDelay> self(this);
    clock_->remove(this);
    held_->release();
    if (ring_) ring_->clip()->removeFromParent(true);
}

}  // namespace model::decor
