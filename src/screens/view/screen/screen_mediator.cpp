/*
 * Follows the windows queue for as long as a screen is shown. Each window that is added gets its
 * mediators, and each change of the queue or of a window's enabled status lays the effects anew.
 * The back button of the screen, if it has one, passes its clicks to the back button service and
 * is shown or hidden by that service's trigger.
 */
#include "screens/view/screen/screen_mediator.h"

#include "screens/view/effects/presentation_effects.h"

namespace view {

ScreenMediator::ScreenMediator(Inject in)
    : mediators_(in.get<Context>()->mediators()),
      logger_(in),
      screen_(in),
      queue_(&in.get<IApplicationView>()->windowsQueue()),
      backButton_(in),
      clock_(in) {}

void ScreenMediator::init() {
    queue_->windowAddedSignal.add(this, [this](IWindow& window) { windowAdded(window); });
    queue_->windowRemovedSignal.add(this, [this](IWindow& window) { windowRemoved(window); });
    // Some windows outlive a screen, others were opened between two.
    for (const Ref<IWindow>& each : queue_->windowsList()) {
        // A window whose mediators fail is dropped from the queue, and the rest still get theirs.
        if (!uncaught::guard([&] { windowAdded(*each); })) queue_->drop(*each);
    }
    if (Button* button = screen_->backButton()) driveBackButton(*button);
}

void ScreenMediator::driveBackButton(Button& button) {
    button.clicked.add(this, [this] { backButton_->backButtonClicked(); });
    IPresentation* presentation = hold(make<Presentation>(
        clock_, &button,
        make<SlideEffect>(SlideDirection::FROM_BOTTOM_RIGHT, easing::easeOutBack)));
    // The starting state is set before the trigger is followed, so a button that isn't wanted is
    // hidden from the start.
    if (!backButton_->visible()->triggerValue()) presentation->hide(true);
    hold(make<TriggerHandler>(backButton_->visible(), [presentation](bool visible) {
             presentation->setVisible(visible);
         })->keepValueOnRelease());
}

void ScreenMediator::windowAdded(IWindow& window) {
    try {
        mediators_.mediate(window);
    } catch (...) {
        // Takes back the mediators that were made before the failure, then lets the caller know of
        // it.
        mediators_.unmediate(window);
        throw;
    }
    // One of its mediators may have closed it right away.
    if (queue_->getWindowIndex(&window) < 0) return;
    if (auto* switched = dynamic_cast<IDisabledWindow*>(&window)) {
        enabledChanges_[&window] =
            switched->enabledStatus()->triggerSignal().add(this, [this] { updateEffects(); });
    }
    logger_->debug("Окно {0} зарегистрированно", {&window});
    updateEffects();
}

void ScreenMediator::windowRemoved(IWindow& window) {
    effects_.setEffect(*window.windowRoot(), nullptr);
    if (auto followed = enabledChanges_.extract(&window)) followed.mapped().remove();
    logger_->debug("Окно {0} удалено с результатом {1}", {&window, window.windowResult().value()});
    updateEffects();
}

// Each window's effect falls on what is directly below it. With windows A, B and C, the layers
// under the windows container get A's effect, A gets B's, B gets C's, and C gets none.
void ScreenMediator::updateEffects() {
    const std::vector<Ref<IWindow>> windows = queue_->windowsList();
    if (windows.empty()) {
        effects_.clear();
        return;
    }
    const Container* layer = screen_->windowsContainer();
    const Ref<IWindowBlurEffect> onScreen = effectOf(windows.front());
    // Stops short of the windows container itself, since the windows in it get their effects one
    // by one below.
    for (int i = 0; i < layer->parent()->childIndex(layer); ++i) {
        effects_.setEffect(*layer->parent()->childAt(i), onScreen);
    }
    for (size_t i = 0; i < windows.size(); ++i) {
        effects_.setEffect(*windows[i]->windowRoot(),
                           i + 1 < windows.size() ? effectOf(windows[i + 1]) : nullptr);
    }
}

Ref<IWindowBlurEffect> ScreenMediator::effectOf(const Ref<IWindow>& window) const {
    const auto switched = cast<IDisabledWindow>(window);
    // A disabled window leaves what is below it without an effect, even if it has one of its own.
    if (switched && !switched->enabledStatus()->triggerValue()) return nullptr;
    const auto custom = cast<IWindowWithCustomEffects>(window);
    return custom ? custom->windowBlurEffect() : defaultEffect_;
}

}  // namespace view
