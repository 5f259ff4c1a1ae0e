/*
 * Drops a countdown over a resting bush in half a second, and chains a second tween that waits two
 * seconds, lifts it and fades it out.
 */
#include "rewards/view/drop/bushDrop/bush_notification_view.h"

#include "platform/display/tween.h"
#include "services/model/timers/timer_views.h"

namespace view::drop {

void BushNotificationView::init() {
    addChild(Ref(clip_->clip()));
    setTouchable(false);
}

void BushNotificationMediator::init() {
    view_->clip().timerTf()->setLocalizableText(
        make<model::timers::TimerText>(time_, view_->bush()->readyTimer(), toHHMMorMMSS));
    view_->setY(-300);
    const auto comes = make<Tween>(view_.get(), 0.5, easing::easeOutBack);
    comes->animate(Tween::Y, 0).fadeTo(1);
    const auto goes = make<Tween>(view_.get(), 1.5);
    goes->setDelay(2).animate(Tween::Y, -500).fadeTo(0).onComplete(this, [this] {
        // Once it has no parent, the bush's mediator can add the same view again at the next tap.
        view_->removeFromParent();
    });
    comes->setNext(goes);
    clock_->add(comes);
}

}  // namespace view::drop
