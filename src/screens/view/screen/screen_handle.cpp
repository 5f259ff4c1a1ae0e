/*
 * Tells whoever showed a screen when it is taken off, and lets go of its resources after that. A
 * proxy collects handlers before the real handle exists, then passes on that handle's result.
 */
#include "screens/view/screen/screen_handle.h"

#include "utils/workflow/finally.h"

namespace view {

void ScreenHandle::addScreenResultHandler(Object* owner, Handler handler) {
    if (released_) {
        handler(nullptr);
    } else {
        result_.addOnce(owner, std::move(handler));
    }
}

void ScreenHandle::release() {
    if (std::exchange(released_, true)) return;
    // A handler may drop the last outside reference, so the handle keeps itself alive to the end.
    const Ref<ScreenHandle> self(this);
    // Runs on the way out, so handlers still see the screen with its resources held, even if one
    // throws.
    const Finally free([this] {
        if (resources_) resources_->release();
    });
    const Ref<IScreenView> screen = std::move(screen_);
    result_.dispatch(screen.get());
}

void ScreenHandleProxy::setOrigin(const Ref<ScreenHandle>& origin) {
    if (released_) {
        origin->release();
        return;
    }
    origin_ = origin;
    origin_->addScreenResultHandler(this,
                                    [this](IScreenView* screen) { result_.dispatch(screen); });
}

void ScreenHandleProxy::addScreenResultHandler(Object* owner, Handler handler) {
    if (released_) {
        handler(nullptr);
    } else {
        result_.addOnce(owner, std::move(handler));
    }
}

void ScreenHandleProxy::release() {
    if (std::exchange(released_, true)) return;
    const Ref<ScreenHandleProxy> self(this);
    // With an origin, the result comes back through the handler set in setOrigin. Without one,
    // those waiting get null here.
    if (origin_) {
        origin_->release();
    } else {
        result_.dispatch(nullptr);
    }
}

}  // namespace view
