#include "screens/view/windows/window_behaviours.h"

#include "platform/core/time.h"
#include "platform/display/tween.h"
#include "screens/view/windows/window_mediator.h"
#include "utils/trigger/on_triggered.h"

namespace view {

void WindowBackButtonMediator::init() {
    const Ref<IWindowHandle> handle = view_->windowsQueue().getWindowHandle(window_.get());
    if (!handle) return;
    service_->registerReciever(this);
    onTriggered(this, handle->hasResultStatus(), [this] { service_->removeReciever(this); });
}

void WindowBackButtonMediator::backButtonClicked() {
    if (!tutorial_->currentTutorial() && !askWindow()) window_->close();
}

void WindowClosedOnTouchMediator::init() {
    window_->windowRoot()->on<TouchEvent>(this, [this](TouchEvent& event) {
        const Touch* touch = event.touch(window_->windowRoot(), Touch::Phase::Ended);
        if (!touch || touch->tapCount == 0) return;
        sounds_->play("button_clicked", "line");
        window_->close();
    });
}

void WindowWithAutoCloseMediator::init() {
    const int ms = window_->autoCloseTimeout();
    if (ms > 0) Timers::once(this, ms, [this] { window_->autoCloseApply(); });
}

void LineWindowWithPresentationEffectMediator::init() {
    DisplayObject* decor = line_->lineDecorImage();
    if (!decor) return;
    const double seconds = line_->getShowEffectDuration(WINDOW_SHOW_SECONDS);
    const auto jump = make<Tween>(decor, seconds / 1.5, easing::easeInOut);
    jump->scaleTo(1.7).animate(Tween::Y, decor->y() - 200);
    jump->setDelay(seconds / 4).setRepeatCount(2).setReverse(true);
    jump_ = jump;
    clock_->add(jump);
}

}  // namespace view
