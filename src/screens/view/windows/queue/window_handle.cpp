/*
 * Follows one window from its opening until it may leave the stage. The result is stored and told
 * first, then the handle counts as closed, and what it holds is released when nobody suspends the
 * removal any more.
 */
#include "screens/view/windows/queue/window_handle.h"

#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace view {

void WindowHandle::addResultHandler(Object* owner, ResultHandler handler) {
    if (told_) {
        handler(*window_, result_);
    } else {
        resultSignal_.addOnce(owner, std::move(handler));
    }
}

Ref<ISuspended> WindowHandle::suspendForRemoveFromStage(Object* owner) {
    if (closed_) throw Error("Window already close");
    return kept_->suspend(owner);
}

void WindowHandle::complete(const Value& result) {
    const Ref<WindowHandle> self(this);
    // Locals are destroyed in reverse order: close runs before letGo, and both run even if a
    // handler throws. So a handler can still suspend the removal while it hears the result, and
    // the holds wait for it.
    const Finally letGo([this] { unsuspendOnTriggered(kept_, std::move(holds_)); });
    const Finally close([this] {
        closed_ = true;
        active_->setTriggerValue(false);
    });
    result_ = result;
    resultArrived_->release();
    // Set before the dispatch, so that a handler added by another handler is called at once
    // instead of waiting for a signal that is already going out.
    told_ = true;
    resultSignal_.dispatch(*window_, result_);
}

void WindowHandle::setPosition(int index, const Ref<IWindow>& bottom) {
    if (windowIndex_ != index) {
        windowIndex_ = index;
        notify("windowIndex", index);
    }
    if (bottomWindow_.get() != bottom.get()) {
        bottomWindow_ = bottom;
        notify("bottomWindow", bottom);
    }
}

const PropertyTable* WindowHandle::properties() const {
    static const PropertyTable table = PropertyTable(ObservableObject::properties())
                                           .add<&WindowHandle::windowIndex>("windowIndex")
                                           .add<&WindowHandle::bottomWindow>("bottomWindow");
    return &table;
}

}  // namespace view
