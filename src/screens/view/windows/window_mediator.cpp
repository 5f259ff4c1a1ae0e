/*
 * Carries one window from the queue onto the stage and off again. `init()` fetches the window's
 * handle, builds layout and effect, and puts the layout into a layer at the height that its place
 * in the queue asks for. A result on the handle starts `hide()`, which holds up the removal until
 * the effect has run; the handle's second trigger then leads to `tearDown()`. A disposed layout
 * and the end of the mediator lead there too, so `tornDown_` lets it run just once.
 */
#include "screens/view/windows/window_mediator.h"

#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace view {

WindowMediator::WindowMediator(Inject in)
    : mediators_(in),
      window_(in),
      view_(in),
      tutorial_(in),
      resolution_(in),
      sounds_(in),
      added_(in),
      removed_(in) {}

void WindowMediator::init() {
    handle_ = view_->windowsQueue().getWindowHandle(window_.get());
    if (!handle_) {
        // A mediator that began earlier has closed it.
        tearDown();
        return;
    }
    onTriggered(this, handle_->hasResultStatus(), [this] { hide(); });
    present();
    layout_->on<TouchEvent>(this, [this](TouchEvent& event) { touched(event); });
    Container& parent = layer();
    parent.addChildAt(layout_, placeIn(parent));
    if (!cast<IWindowWithPresentationSound>(window_)) {
        sounds_->play("default_window_sound", "window");
    }
    added_->call(*window_);
}

Container& WindowMediator::layer() const {
    const auto custom = cast<IWindowFromCustomLayout>(window_);
    const std::string name = custom ? custom->customLayoutName() : "screen";
    if (name == "system") return view_->systemWindowsContainer();
    if (name == "application") return view_->windowsContainer();
    if (name == "screen") return *view_->activeScreen()->windowsContainer();
    throw NoMatchError(name);
}

int WindowMediator::placeIn(const Container& layer) const {
    const int index = view_->windowsQueue().getWindowIndex(window_.get());
    if (index <= 0) return 0;
    const Ref<IWindow> below = view_->windowsQueue().windowsList()[static_cast<size_t>(index) - 1];
    // The queue holds the windows of all layers, and a layer can have other children, so a queue
    // index is no child index. The next lower window is searched from the top, and `i` is one more
    // than its child index: found at child 2, it puts the new one at 3. If it lies in another
    // layer, the new one goes to the bottom.
    for (int i = layer.numChildren(); i > 0; --i) {
        const auto* frame = dynamic_cast<WindowLayout*>(layer.childAt(i - 1));
        if (frame && below == frame->window()) return i;
    }
    return 0;
}

void WindowMediator::present() {
    // Windows may outlive the screen, so even their dark ground doesn't go by its clock.
    const Ref<Clock>& clock = view_->clock();
    layout_ = make<WindowLayout>(window_, [this] { layoutDisposed(); });
    clock->addActive(layout_);
    clock->delayCall(layout_.get(), NEW_SECONDS, [layout = layout_.get()] { layout->setSeen(); });
    if (const auto own = cast<IWindowWithPresentationEffect>(window_)) {
        presentation_ = make<WindowPresentation>(clock, layout_, own->showEffect(),
                                                 own->getShowEffectDuration(WINDOW_SHOW_SECONDS));
    } else {
        presentation_ = make<WindowPresentation>(clock, layout_, DropWindowEffect::INSTANCE,
                                                 WINDOW_SHOW_SECONDS);
    }
    hold(resolution_->handle(presentation_.get()));
}

void WindowMediator::touched(const TouchEvent& event) {
    const auto own = cast<IWindowWithTouchOut>(window_);
    // While a lesson runs, a touch counts only for a window that allows it; any other gives a null
    // `own` and stays open.
    if (tutorial_->currentTutorial() && !(own && own->touchOutInTutorial())) return;
    const DisplayObject& root = *window_->windowRoot();
    if (!root.visible() || !root.touchable() || handle_->hasResultStatus()->triggerValue()) return;
    if (layout_->isNew() || layout_.get() != event.target) return;
    if (!event.touch(layout_.get(), Touch::Phase::Began)) return;
    if (own) {
        own->touchOutOfWindow();
    } else {
        window_->close();
    }
}

void WindowMediator::hide() {
    if (tornDown_) return;
    // Taken before the effect starts and released by its end, so the removal waits for the whole
    // effect.
    leaving_ = handle_->suspendForRemoveFromStage(this);
    // This listener comes before all who hear of the result: the window must end before they free
    // what it shows.
    onTriggered(this, handle_->readyToRemoveFromStage(), [this] { tearDown(); });
    presentation_->hide([this] { leaving_->release(); });
    layout_->hide();
}

void WindowMediator::layoutDisposed() {
    if (tornDown_) return;
    // The window's screen has gone. Left in the queue, the window would keep every other screen
    // away.
    const Ref<WindowMediator> self(this);
    // Runs even if `drop()` throws, and does nothing if that has already torn the window down.
    // `self` is declared first and so destroyed last: the mediator lives until this is through.
    const Finally end([this] { tearDown(); });
    view_->windowsQueue().drop(*window_);
}

void WindowMediator::tearDown() {
    // Set before the steps below, since they can lead back here, as `unmediate()` can through
    // `onDestroy()`.
    if (std::exchange(tornDown_, true)) return;
    const Ref<WindowMediator> self(this);
    uncaught::guard([this] { removed_->call(*window_); });
    uncaught::guard([this] { window_->destroyWindow(); });
    mediators_->unmediate(*window_);
    if (presentation_) presentation_->destroy();
    if (layout_) {
        view_->clock()->removeActive(layout_.get());
        layout_->removeFromParent();
        layout_->dispose();
    }
    leaving_->release();
}

}  // namespace view
