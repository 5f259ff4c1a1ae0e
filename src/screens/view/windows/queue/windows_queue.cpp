/*
 * Takes windows in, stacks them and passes on their results. An appended window gets an entry and
 * waits in pending_ until update() moves it to its place in shown_, one window at a time. Its
 * result leads to take(), which removes it everywhere and completes its handle. The entry lasts
 * from the append until then, so entries_ tells which windows are still open, shown or not.
 */
#include "screens/view/windows/queue/windows_queue.h"

#include <algorithm>

#include "screens/view/windows/window_roles.h"
#include "utils/workflow/finally.h"

namespace view {
namespace {

/// Whether the screen must stay while the window is there.
bool coversScreen(const Ref<IWindow>& window) {
    // Without a custom layout a window belongs to the screen and covers it. One with the layout
    // "application" doesn't.
    const auto layer = cast<IWindowFromCustomLayout>(window);
    return !layer || layer->customLayoutName() == "screen";
}

bool isTopMost(const Ref<IWindow>& window) {
    return cast<ITopMostWindow>(window) != nullptr;
}

/// Whether the new window has to stay below the one that is shown.
bool staysBelow(const Ref<IWindow>& window, const Ref<IWindow>& shown) {
    const auto shownTopMost = cast<ITopMostWindow>(shown);
    if (!shownTopMost) return false;
    const auto topMost = cast<ITopMostWindow>(window);
    // A plain window stays below each top-most one. Between two top-most ones, the one that is
    // shown decides.
    return !topMost || !shownTopMost->canShowWindowOwer(*topMost);
}

}  // namespace

Ref<IWindowHandle> WindowsQueue::appendWindow(const Ref<IWindow>& window) {
    pending_.push_back(window);
    const Ref<ISuspended> open = opened_->suspend(window.get());
    const Ref<ISuspended> cover =
        coversScreen(window) ? screenSuspender_->suspend(window.get()) : NoSuspended::INSTANCE;
    const auto handle = make<WindowHandle>(window, make<SuspendedCollection>(open, cover));
    const Slot result = window->windowResult().connect(
        this,
        [this, closed = window.get()](const Value& value, const Value&) { take(*closed, value); });
    // Must be there before an early result is looked at, since take() counts on finding the entry.
    entries_[window.get()] = {handle, result};
    // A window can have its result before it comes here, and the connection above hears only of
    // changes. Such a window is taken out of pending_ again without being shown.
    const Value early = window->windowResult().value();
    if (!early.isNone()) take(*window, early);
    update();
    return handle;
}

void WindowsQueue::update() {
    // Listeners that hear of a window may open and close others. The update that runs already shows
    // those, too.
    if (updating_) return;
    updating_ = true;
    // Resets the flag on every way out. Left set, it would keep all later windows from being
    // shown.
    const Finally finish([this] { updating_ = false; });
    while (!pending_.empty()) uncaught::guard([this] { showNext(); });
}

void WindowsQueue::showNext() {
    // A waiting top-most window goes ahead of plain ones that came earlier. Otherwise the order of
    // arrival counts.
    auto next = std::ranges::find_if(pending_, isTopMost);
    if (next == pending_.end()) next = pending_.begin();
    const Ref<IWindow> window = std::move(*next);
    pending_.erase(next);
    // With A and a top-most T shown, a plain B has to stay below T and goes in at its place: A, B,
    // T. When nothing has to stay above, the search ends at the end and the window becomes the
    // highest.
    const auto above = std::ranges::find_if(
        shown_, [&](const Ref<IWindow>& shown) { return staysBelow(window, shown); });
    // In the list before the signal goes out, so that a listener can already find the window there
    // or close it.
    shown_.insert(above, window);

    try {
        windowAddedSignal.dispatch(*window);
    } catch (...) {
        // Nobody could close a window that failed to open.
        uncaught::report(std::current_exception());
        drop(*window);
        return;
    }
    notifyChanged();
    updatePositions();
}

void WindowsQueue::updatePositions() {
    // A copy, because setPosition() notifies and a listener may close windows during the loop.
    // Those have no handle any more and are skipped.
    const std::vector<Ref<IWindow>> shown = shown_;
    for (size_t i = 0; i < shown.size(); ++i) {
        const Ref<WindowHandle> handle = getWindowHandle(shown[i].get());
        if (handle) handle->setPosition(static_cast<int>(i), i > 0 ? shown[i - 1] : nullptr);
    }
}

void WindowsQueue::take(IWindow& window, Value result) {
    const auto found = entries_.find(&window);
    // The moved entry keeps the handle, and with it the window, alive after all the lists have let
    // go.
    Entry entry = std::move(found->second);
    // Removed before anybody is told, so that a listener who looks the window up, or drops it,
    // finds it finished already.
    entries_.erase(found);
    entry.result.remove();
    // A window that ends while it still waits was never announced as added, so its removal isn't
    // announced either.
    const bool wasShown = std::erase(shown_, &window) > 0;
    std::erase(pending_, &window);

    // Whatever goes wrong on its way out, who opened it hears the result.
    const Finally tell([&] { entry.handle->complete(result); });
    if (!wasShown) return;
    windowRemovedSignal.dispatch(window);
    notifyChanged();
}

void WindowsQueue::removeTopWindow() {
    if (shown_.empty()) throw Error("Windows queue is empty");
    shown_.back()->close();
}

void WindowsQueue::clear() {
    // Goes over a copy, as each close() can take a window out of shown_. Waiting windows aren't
    // touched.
    for (const Ref<IWindow>& each : windowsList()) each->close();
}

void WindowsQueue::drop(IWindow& window) {
    if (!entries_.contains(&window)) return;
    // Closes it in the usual way first, so that those who watch its result hear of it. It may
    // refuse.
    window.close();
    // An entry that is still there means that the window refused, so its result is taken here in
    // its place.
    if (entries_.contains(&window)) take(window, WindowResult::CLOSE);
}

void WindowsQueue::onDestroy() {
    entries_.clear();
    pending_.clear();
    shown_.clear();
}

int WindowsQueue::getWindowIndex(const IWindow* window) const {
    const auto found = std::ranges::find(shown_, window, &Ref<IWindow>::get);
    // With A below B, B gives 1. A window that still waits gives -1, although it has a handle.
    return found == shown_.end() ? -1 : static_cast<int>(found - shown_.begin());
}

Ref<IWindowHandle> WindowsQueue::getWindowHandle(const IWindow* window) const {
    const auto found = entries_.find(window);
    return found == entries_.end() ? nullptr : found->second.handle;
}

// Both values come from shown_, so whoever changes that list calls this afterwards.
void WindowsQueue::notifyChanged() {
    notify("topWindow", topWindow());
    notify("windowsList", windowsValue());
}

Value WindowsQueue::windowsValue() const {
    return Value::makeList({shown_.begin(), shown_.end()});
}

const PropertyTable* WindowsQueue::properties() const {
    static const PropertyTable table = PropertyTable(ObservableObject::properties())
                                           .add<&WindowsQueue::topWindow>("topWindow")
                                           .add<&WindowsQueue::windowsValue>("windowsList");
    return &table;
}

}  // namespace view
